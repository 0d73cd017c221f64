/*
 * Carries an invitation code from a link or an input field to the server, which binds it to the
 * account. The code waits in session storage, so it outlasts page changes and failed attempts
 * within a tab, and is cleared once the binding succeeds. Redeeming a typed code runs validation,
 * saving and binding in that order. Each binding also sends an installation id, which is kept in
 * local storage and so outlives the tab.
 */
import { randomUuid } from '@/lib/crypto/randomUuid';
import { readText, storedRecord, writeText } from '@/lib/storage/storedRecord';
import { asRecord, asText, finiteNumber, type JsonRecord, trimmedText } from '@/lib/values';
import { apiRequest } from '@/services/api/apiRequest';
import { bffFetch } from '@/services/api/bffFetch';
import { repeatIfCut } from '@/services/api/failures';
import { errorFromReply } from '@/services/api/replies';

export interface PendingInvitation {
  code: string;
  shareId?: string;
  /** From the opening link, or typed in. */
  sourceType: 'open_parameter' | 'manual';
  /**
   * In milliseconds since the epoch; `readPendingInvitation` measures the age from it.
   */
  savedAt: number;
}

export interface InvitationValidation {
  /** The code in the server's spelling. */
  code: string;
  inviter: { display_name: string };
}

export interface InvitationBindResult {
  /** "qualified" if the invitation counts already; any other value means that it is under review. */
  status: string;
}

export interface InvitationRecord {
  invitations: {
    id: string;
    registered_at: string;
    display_name?: string;
    avatar_url?: string | null;
    status?: string;
  }[];
  rewards: {
    id: string;
    granted_at: string;
    reward_type?: string;
    reward_value?: number;
    reward_key?: string;
    node_key?: string;
    node_snapshot?: { reward_display_name?: string; display_name?: string };
    status?: string;
  }[];
}

const PENDING_LIFETIME_MS = 24 * 3_600_000;
const INSTALLATION_KEY = 'vesaro_installation_id_v1';

/**
 * Stored data is read as a loose record, because it may be damaged or have another shape.
 * `readPendingInvitation` checks each field before use.
 */
const pendingInvitation = storedRecord<JsonRecord>(
  'vesaro_pending_invitation_v1',
  asRecord,
  () => sessionStorage,
);

function keepPending(pending: PendingInvitation): PendingInvitation {
  pendingInvitation.write({ ...pending });
  return pending;
}

/** The invitation in the page's URL, else the one that was stored in this tab within the last day. */
export function readPendingInvitation(query = window.location.search): PendingInvitation | null {
  const link = new URLSearchParams(query);
  const linkCode = trimmedText(link.get('invite'));
  // A code in the link replaces the stored one and is saved with the current time, so each read
  // with the link still in the URL starts the day anew.
  if (linkCode) {
    return keepPending({
      code: linkCode,
      shareId: trimmedText(link.get('share')) ?? undefined,
      sourceType: 'open_parameter',
      savedAt: Date.now(),
    });
  }
  const kept = pendingInvitation.read();
  if (!kept) return null;
  // A missing or unusable time counts as 0, which makes the entry expired instead of valid for
  // ever.
  const savedAt = finiteNumber(kept.savedAt) ?? 0;
  const code = asText(kept.code);
  // The entry is removed as well as ignored. At exactly 24 hours it is already too old.
  if (!code || Date.now() - savedAt >= PENDING_LIFETIME_MS) {
    pendingInvitation.remove();
    return null;
  }
  const sourceType = kept.sourceType === 'open_parameter' ? 'open_parameter' : 'manual';
  return { code, shareId: asText(kept.shareId) || undefined, sourceType, savedAt };
}

export const savePendingInvitation = (
  code: string,
  context?: Pick<PendingInvitation, 'shareId' | 'sourceType'> | null,
): PendingInvitation =>
  keepPending({
    code: code.trim(),
    shareId: context?.shareId,
    sourceType: context?.sourceType === 'open_parameter' ? 'open_parameter' : 'manual',
    savedAt: Date.now(),
  });

/** Takes back what was stored elsewhere, unless this tab has another. */
export function restorePendingInvitation(earlier: JsonRecord): void {
  // The empty query keeps the page's URL out of this check, and the read also removes an expired
  // entry, which then doesn't block the restore. `earlier` is written unchecked with its own
  // `savedAt`, so its age isn't reset and the next read may still reject it.
  if (!readPendingInvitation('')) pendingInvitation.write(earlier);
}

export const clearPendingInvitation = (): void => {
  pendingInvitation.remove();
};

/** Can be called without a sign-in. */
export async function validateInvitationCode(code: string): Promise<InvitationValidation> {
  const json = { code: code.trim() };
  const response = await apiRequest('/api/invitations/validate-code', { json }, { token: null });
  if (!response.ok) throw await errorFromReply(response, '邀请码校验失败');
  return response.json();
}

export async function bindInvitation(pending: PendingInvitation): Promise<InvitationBindResult> {
  // Built once, outside the repeated call, so that each attempt sends the same installation id. A
  // fallback id would otherwise differ from one attempt to the next.
  const json = {
    code: pending.code,
    source_type: pending.sourceType,
    share_id: pending.shareId,
    installation_id: getInstallationId(),
  };
  const response = await repeatIfCut(() => bffFetch('/api/invitations/bind', { json }));
  if (!response.ok) throw await errorFromReply(response, '');
  // Reached only after the server accepted the binding; a refusal or lost connection leaves the
  // invitation stored for another try.
  clearPendingInvitation();
  return response.json();
}

interface RedeemSteps {
  validate: (code: string) => Promise<InvitationValidation>;
  save: (code: string) => PendingInvitation;
  bind: (pending: PendingInvitation) => Promise<InvitationBindResult>;
}

const REDEEM_STEPS: RedeemSteps = {
  validate: validateInvitationCode,
  save: savePendingInvitation,
  bind: bindInvitation,
};

export const INVITATION_CODE_MAX_LENGTH = 12;

/** For accounts that enter a code after they registered. */
export async function redeemInvitationCode(
  code: string,
  steps = REDEEM_STEPS,
): Promise<{ validation: InvitationValidation; result: InvitationBindResult }> {
  const typed = code.trim();
  if (!typed) throw new Error('请输入邀请码');
  const validation = await steps.validate(typed);
  // The argument is evaluated first, so the code is saved before the binding starts and survives
  // its failure. It is saved in the server's spelling, not as typed.
  return { validation, result: await steps.bind(steps.save(validation.code)) };
}

/** Identifies this installation, so that a phone can't be invited repeatedly. */
export function getInstallationId(): string {
  const kept = trimmedText(readText(INSTALLATION_KEY));
  if (kept) return kept;
  try {
    const made = randomUuid();
    // An id that couldn't be stored isn't returned, since the next call would make a different
    // one; the marked fallback is used instead.
    if (writeText(INSTALLATION_KEY, made)) return made;
  } catch {
    // Without secure random numbers, the fallback id below is used; its prefix tells the server so.
  }
  // Isn't stored, so each call gives a new value. Callers that need the same id twice must keep it
  // themselves.
  return `fallback-${Date.now()}-${Math.random().toString(36).slice(2, 14)}`;
}

/**
 * Asks for at most 50 entries and doesn't page further.
 */
export async function fetchMyInvitations(): Promise<InvitationRecord> {
  const response = await bffFetch('/api/invitations/me?limit=50');
  if (!response.ok) throw await errorFromReply(response, '邀请明细加载失败');
  return response.json();
}
