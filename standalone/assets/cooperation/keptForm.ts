import { randomUuid } from '@/lib/crypto/randomUuid';
import { reportStorageFull } from '@/lib/storage/storageFull';
import { asList, asRecord, asText } from '@/lib/values';
import { localWorkRecord } from '@/services/account/model/localWorkStorage';
import { byId, collectFlows } from './plan';

interface KeptForm {
  /** The same for every attempt, so that the server can recognise a retry. */
  submissionKey: string;
  texts: Record<string, unknown>;
  checked: unknown[];
  flow: string[];
}

/** The unfinished form survives a reload, until it is sent. */
const stored = localWorkRecord<KeptForm>('vesaro_cooperation_form', (parsed) => {
  const { submissionKey, texts, checked, flow } = asRecord(parsed);
  return {
    submissionKey: asText(submissionKey) || randomUuid(),
    texts: asRecord(texts),
    checked: asList(checked),
    flow: asList(flow).map(asText),
  };
});

let submissionKey = stored.read()?.submissionKey ?? randomUuid();
export const applicationSubmissionKey = (): string => submissionKey;

const fields = (selector: string) => [
  ...byId('application-form').querySelectorAll<HTMLInputElement>(selector),
];
const textFields = () => fields('input[id], textarea');
const choices = () => fields('[type="radio"], [type="checkbox"]');

export function keepForm(): void {
  const isKept = stored.write({
    submissionKey,
    texts: Object.fromEntries(textFields().map(({ id, value }) => [id, value])),
    checked: choices().flatMap(({ checked, value }) => (checked ? value : [])),
    flow: collectFlows(),
  });
  if (!isKept) reportStorageFull();
}

/** Fills in the stored form. Returns the steps of the flow, whose rows the caller has to create. */
export function restoreForm(): string[] {
  const kept = stored.read();
  if (!kept) return [];
  for (const field of textFields()) field.value = asText(kept.texts[field.id]);
  for (const choice of choices()) choice.checked = kept.checked.includes(choice.value);
  return kept.flow;
}

export function forgetForm(): void {
  stored.remove();
  submissionKey = randomUuid();
}
