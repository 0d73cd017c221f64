import { localSwrEntry } from '@/lib/storage/localSwrEntry';
import { parseJson } from '@/lib/values';
import { anonBackendClient } from '@/platform/backendClient';
import { currentLanguage } from '@/services/time/dateFormats';
import { uiLanguage } from '@/texts/languages';

/** A short editorial text. The functions below return it with `text` in the user's language. */
export interface QuoteItem {
  text: string;
  text_tw?: string;
  text_en?: string;
  category?: string;
}

const KEPT_MS = 24 * 60 * 60 * 1000;

/** Cached with all languages, so that a change of language needs no new request. */
const cachedList = (title: string, version?: string) =>
  localSwrEntry(`swr:quotes:${title}${version ? `:${version}` : ''}`, (data) =>
    Array.isArray(data) && data.length > 0 ? (data as QuoteItem[]) : null,
  );

function localizeQuote(quote: QuoteItem, language: string): QuoteItem {
  const texts = { 'zh-CN': quote.text, 'zh-TW': quote.text_tw, en: quote.text_en };
  return { ...quote, text: texts[uiLanguage(language)] || quote.text };
}

/** A published list in this language; empty if it can't be loaded. */
async function fetchQuoteList(
  title: string,
  version?: string,
  language = currentLanguage(),
): Promise<QuoteItem[]> {
  try {
    const list = await readQuoteList(title, version);
    return list.map((quote) => localizeQuote(quote, language));
  } catch {
    return [];
  }
}

async function readQuoteList(title: string, version?: string): Promise<QuoteItem[]> {
  const cache = cachedList(title, version);
  const kept = cache.read();
  if (kept && Date.now() - kept.timestamp < KEPT_MS) return kept.data;

  const { data: row } = await anonBackendClient
    .from('content')
    .select('body')
    .eq('category', '其他')
    .eq('title', title)
    .eq('status', 'published')
    .single()
    .throwOnError();
  const body: unknown = typeof row.body === 'string' ? parseJson(row.body) : row.body;
  if (!Array.isArray(body) || body.length === 0) return [];
  cache.write({ data: body, timestamp: Date.now() });
  return body;
}

export const fetchDiscoverQuotes = (): Promise<QuoteItem[]> => fetchQuoteList('发现页语录');
export const fetchCircleQuotes = (): Promise<QuoteItem[]> => fetchQuoteList('圈子页语录');

/** The questions that the guardian chat can suggest; `guardianQuestions.ts` selects some of them. */
export async function fetchGuardianQuestions(language: string): Promise<QuoteItem[]> {
  const questions = await fetchQuoteList('守护页问题', 'v6', language);
  return questions.filter((question) => question.text);
}

/** The quote changes at 00:00 and 12:00 UTC, for all users at the same time. */
const ROTATION_MS = 12 * 60 * 60 * 1000;

export function pickRotatingQuote(list: readonly QuoteItem[], now = Date.now()): QuoteItem | undefined {
  return list[Math.floor(now / ROTATION_MS) % list.length];
}

export const msUntilNextQuoteRotation = (now: number): number => ROTATION_MS - (now % ROTATION_MS);
