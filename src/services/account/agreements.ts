import { succeeds } from '@/lib/async/succeeds';
import { within, withTimeout } from '@/lib/async/timeLimit';
import { asRecord, asText } from '@/lib/values';
import { bffUrl, isProductionWebHost } from '@/platform/urls';
import { replyBody } from '@/services/api/replies';

export interface AppAgreement {
  slug: string;
  title: string;
  version: string;
  /** Markdown. */
  content: string;
  is_active: boolean;
}

export type AcceptedAgreement = Pick<AppAgreement, 'slug' | 'version'>;

export interface LegalQualifications {
  qualifications: { items: { id: string; name: string; number: string; image_url: string }[] };
}

/** The first screens wait for these texts, so after this they say that the connection is slow or lost. */
const PATIENCE_MS = 10_000;
const ANSWER_LIMIT_MS = 60_000;

const firstAnswer = <Answer>(requests: Promise<Answer>[]): Promise<Answer> =>
  Promise.any(requests).catch(({ errors }: AggregateError) => {
    throw errors.at(-1);
  });

async function fetchPublicJson(url: string, fallback: string): Promise<Record<string, unknown>> {
  const [response, reply] = await withTimeout(ANSWER_LIMIT_MS, null, async (signal) => {
    const answer = await fetch(url, { signal });
    return [answer, await replyBody(answer)] as const;
  });
  if (!response.ok) throw new Error(asText(reply.detail) || fallback);
  return reply;
}

/** Public texts of the own API; a public page can also reach them on its own host. */
async function fetchAppPublicJson(path: string, fallback: string): Promise<Record<string, unknown>> {
  const first = bffUrl(path);
  const urls = isProductionWebHost() && first !== path ? [first, path] : [first];
  const requests: Promise<Record<string, unknown>>[] = [];
  for (const url of urls) {
    const request = fetchPublicJson(url, fallback);
    requests.push(request);
    if (await within(PATIENCE_MS, succeeds(request), () => false)) break;
  }
  return firstAnswer(requests);
}

async function requestAgreements(): Promise<AppAgreement[]> {
  const { data } = await fetchAppPublicJson('/api/app/agreements', 'APP 协议加载失败');
  if (!Array.isArray(data)) throw new Error('APP 协议加载失败');
  return data;
}

const unanswered = new Set<Promise<AppAgreement[]>>();

/**
 * `onSlow` is called if there is no answer after ten seconds; the request goes on. A repeated call also takes the
 * answer to an earlier one.
 */
export async function fetchAppAgreements(onSlow?: (error: unknown) => void): Promise<AppAgreement[]> {
  const request = requestAgreements();
  unanswered.add(request);
  const forget = () => unanswered.delete(request);
  request.then(forget, forget);
  const timer = setTimeout(() => onSlow?.(new DOMException('', 'TimeoutError')), PATIENCE_MS);
  try {
    return await firstAnswer([...unanswered]);
  } finally {
    clearTimeout(timer);
  }
}

export async function fetchLegalQualifications(): Promise<LegalQualifications> {
  const { data } = await fetchAppPublicJson('/api/app/legal-qualifications', 'APP 资质证号加载失败');
  if (!Array.isArray(asRecord(asRecord(data).qualifications).items)) throw new Error('APP 资质证号加载失败');
  return data as LegalQualifications;
}
