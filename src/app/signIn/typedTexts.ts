import { storedRecord } from '@/lib/storage/storedRecord';
import { asRecord, asText } from '@/lib/values';
import type { PendingInvitation } from '@/services/tasks/invitations';

const FIELDS = ['identifier', 'displayName', 'email', 'forgotEmail', 'invitationCode'] as const;

/** Passwords and mailed codes are never stored. */
type TypedTexts = Record<(typeof FIELDS)[number], string>;

interface StoredTexts extends TypedTexts {
  /** The invitation code that was known when the texts were stored. A newer one replaces the typed code. */
  knownCode: string;
}

const stored = storedRecord<StoredTexts>(
  'vesaro-sign-in-texts',
  (parsed) => {
    const record = asRecord(parsed);
    const texts = Object.fromEntries(FIELDS.map((field) => [field, asText(record[field])])) as TypedTexts;
    return { ...texts, knownCode: asText(record.knownCode) };
  },
  () => sessionStorage,
);

/** The texts that were typed before a reload. */
export function readTypedTexts(pendingInvitation: PendingInvitation | null): Partial<TypedTexts> {
  const { knownCode, ...texts } = stored.read() ?? {};
  const code = pendingInvitation?.code ?? '';
  return knownCode === code ? texts : { ...texts, invitationCode: code };
}

export function keepTypedTexts(state: TypedTexts & { pendingInvitation: PendingInvitation | null }): void {
  const texts = Object.fromEntries(FIELDS.map((field) => [field, state[field]])) as TypedTexts;
  stored.write({ ...texts, knownCode: state.pendingInvitation?.code ?? '' });
}

export const forgetTypedTexts = (): void => void stored.remove();
