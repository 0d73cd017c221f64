import { isTimeout, withTimeout } from '@/lib/async/timeLimit';
import { createElement } from '@/lib/dom/createElement';
import { asRecord, asText, parseJson } from '@/lib/values';
import { API_BASE_URL } from '@/platform/settings';
import { applicationSubmissionKey, forgetForm } from './keptForm';
import { byId, type CooperationApplication, collectPlan } from './plan';

const REQUEST_LIMIT_MS = 12_000;
const FAILURE_TEXT = '申请提交失败，请稍后重试。';

const REQUIRED_ENTRIES = [
  { field: 'account', control: '#creator-account', message: '请先填写账号名称。' },
  { field: 'contact', control: '#creator-contact', message: '请先填写联系方式，方便 VESARO 与您联系。' },
  { field: 'note', control: '#plan-note', message: '请先填写方案详细描述。' },
  { field: 'channels', control: '[name="channel"]', message: '请至少选择一个计划发布的平台。' },
  { field: 'supports', control: '[name="support"]', message: '请至少选择一项希望 VESARO 提供的支持。' },
] as const;

const fieldError = createElement('p', 'coop-field-error');

/** Resolves to the application's number, which may be empty. */
const send = (application: CooperationApplication): Promise<string> =>
  withTimeout(REQUEST_LIMIT_MS, null, async (signal) => {
    const response = await fetch(`${API_BASE_URL.replace(/\/$/, '')}/api/public/cooperation-applications`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', 'Idempotency-Key': applicationSubmissionKey() },
      body: JSON.stringify(application),
      signal,
    });
    const reply = asRecord(parseJson(await response.text()));
    if (!response.ok) throw new Error(asText(reply.detail));
    return String(reply.application_no ?? '');
  });

function showStatus(text: string, { isError = false } = {}): void {
  const status = byId('submit-status');
  status.textContent = text;
  status.classList.toggle('is-error', isError);
  status.scrollIntoView({ block: 'center' });
}

/** The status stands far below the form, so a field that lacks its entry gets the message, too. */
function showAtField(control: HTMLElement | null, message: string): void {
  control?.focus();
  const row = control?.closest('.coop-choices') ?? control?.closest('label');
  row?.after(fieldError);
  fieldError.textContent = message;
  byId('application-form').addEventListener('input', () => fieldError.remove(), { once: true });
  row?.scrollIntoView({ block: 'center' });
}

function showButton(textContent: string, { disabled = true } = {}): void {
  Object.assign(byId('submit-application'), { textContent, disabled });
}

function failureText(error: unknown): string {
  if (isTimeout(error)) return '提交超时，请检查网络后重试。';
  // Browsers report a lost connection as a `TypeError`, each with its own English message.
  if (error instanceof TypeError) return '网络连接已断开，请检查网络后重试。';
  return (error as Error).message || FAILURE_TEXT;
}

export async function submitApplication(): Promise<void> {
  const application = collectPlan();
  fieldError.remove();
  const missing = REQUIRED_ENTRIES.find(({ field }) => application[field].length === 0);
  if (missing) {
    showStatus(missing.message, { isError: true });
    showAtField(document.querySelector<HTMLElement>(missing.control), missing.message);
    return;
  }

  showButton('提交中...');
  showStatus('正在提交申请...');
  try {
    const number = await send(application);
    forgetForm();
    showStatus(`申请已提交，${number && `编号：${number}。`}VESARO 将与您联系确认合作方向。`);
    showButton('已提交');
  } catch (error) {
    showStatus(failureText(error), { isError: true });
    showButton('提交申请', { disabled: false });
  }
}
