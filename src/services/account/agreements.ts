import { withTimeout } from '@/lib/async/timeLimit';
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

/** The first screens wait for these texts. */
const ANSWER_LIMIT_MS = 10_000;

/** Public texts of the own API; a public page can also reach them on its own host. */
async function fetchAppPublicJson(path: string, fallback: string): Promise<Record<string, unknown>> {
  const first = bffUrl(path);
  const urls = isProductionWebHost() && first !== path ? [first, path] : [first];
  let failure: unknown = new Error(fallback);
  for (const url of urls) {
    try {
      const [response, reply] = await withTimeout(ANSWER_LIMIT_MS, null, async (signal) => {
        const answer = await fetch(url, { signal });
        return [answer, await replyBody(answer)] as const;
      });
      if (response.ok) return reply;
      failure = new Error(asText(reply.detail) || fallback);
    } catch (error) {
      failure = error;
    }
  }
  throw failure;
}

export async function fetchAppAgreements(): Promise<AppAgreement[]> {
  const { data } = await fetchAppPublicJson('/api/app/agreements', 'APP 协议加载失败');
  if (!Array.isArray(data)) throw new Error('APP 协议加载失败');
  return data;
}

export async function fetchLegalQualifications(): Promise<LegalQualifications> {
  const { data } = await fetchAppPublicJson('/api/app/legal-qualifications', 'APP 资质证号加载失败');
  if (!Array.isArray(asRecord(asRecord(data).qualifications).items)) throw new Error('APP 资质证号加载失败');
  return data as LegalQualifications;
}
