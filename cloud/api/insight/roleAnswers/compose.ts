/*
 * Composes a role's answer from fixed texts, in the language of the question. Words of crisis come
 * before everything else, then the follow-ups to an earlier crisis, and only then the usual
 * opening, advice and closing. The opening is filled with facts from the user's profile, and the
 * texts rotate with the turn.
 */
import { luckCycles } from '@/services/insight/model/baziChart/rules';
import { type BaziData, text as shown } from '@/services/insight/model/baziData';
import { TYPE_DESCRIPTIONS } from '@/services/insight/model/mbtiTypeDescriptions';
import { isMbtiType } from '@/services/insight/model/mbtiTypes';
import { CRISIS_ANSWER, CRISIS_FOLLOW_UPS, speaksOfCrisis } from './crisis';
import {
  CLOSINGS,
  GENERAL_ADVICE,
  type Language,
  OPENINGS,
  REASONING,
  TOPICS,
  type Wording,
} from './wording';

/** What the roles know about the user. */
export interface Seeker {
  mbti_type: string | null;
  bazi_data: Partial<BaziData> | null;
}

/**
 * Common characters that differ from their simplified forms. One is enough for zh_tw; a question
 * that has none of them counts as zh.
 */
const TRADITIONAL_CHARACTERS = /[麼這個們嗎為說裡對關係業運會樣覺問題盤帶從與時過還總讓幫點幾該卻]/;

function languageOf(query: string): Language {
  if (!/\p{Script=Han}/u.test(query)) return 'en';
  return TRADITIONAL_CHARACTERS.test(query) ? 'zh_tw' : 'zh';
}

function typeFacts({ mbti_type }: Seeker, language: Language) {
  const type = mbti_type ?? '';
  if (!isMbtiType(type)) return null;
  const { title, summary } = TYPE_DESCRIPTIONS[type][language];
  return { type, title, summary };
}

function chartFacts({ bazi_data: chart }: Seeker) {
  if (!chart) return null;
  // The current cycle depends on today's year, so the same chart can give another answer later.
  const cycle = luckCycles(chart, new Date().getFullYear()).find(({ isCurrent }) => isCurrent);
  return {
    characters: shown(chart.八字),
    dayMaster: shown(chart.日柱?.天干?.天干) + shown(chart.日柱?.天干?.五行),
    month: shown(chart.月柱?.地支?.地支),
    monthElement: shown(chart.月柱?.地支?.五行),
    palace: shown(chart.日柱?.地支?.地支),
    cycle: shown(cycle && cycle.stem + cycle.branch),
  };
}

/**
 * Null means that the profile lacks what the role needs, while an empty object means that the role
 * needs nothing.
 */
function factsFor(roleId: string, seeker: Seeker, language: Language): Record<string, string> | null {
  if (roleId === 'mbti') return typeFacts(seeker, language);
  return roleId.startsWith('bazi-') ? chartFacts(seeker) : {};
}

/** Falls back to the guardian's texts if the role has none, or if the profile lacks its facts. */
function opening(roleId: string, seeker: Seeker, language: Language, turn: number): string {
  const facts = factsFor(roleId, seeker, language);
  // An empty object is truthy, so roles without facts still get their own texts.
  const variants = (facts && OPENINGS.get(roleId)) ?? OPENINGS.get('guardian')!;
  return inTurn(variants, turn)[language].replace(/\{(\w+)\}/g, (_, name) => facts?.[name] ?? '');
}

/**
 * Turns count from 1; a turn of 0 would give the index -1 and no text.
 */
const inTurn = (variants: Wording[], turn: number): Wording => variants[(turn - 1) % variants.length]!;

/**
 * An opening in the role's voice, advice on the question's topic, and a question back. After words of
 * suicide, `turns` counts from them.
 */
export function composeAnswer(
  roleId: string,
  query: string,
  { turns: turn, isAtRisk }: { turns: number; isAtRisk: boolean },
  seeker: Seeker,
) {
  const language = languageOf(query);
  const reasoning = REASONING[language];
  if (speaksOfCrisis(query)) return { reasoning, text: CRISIS_ANSWER[language] };
  // Turns 1 to 3 get the three follow-ups in order. From turn 4 on there is none left, and the
  // usual answer returns.
  const followUp = isAtRisk && CRISIS_FOLLOW_UPS[turn - 1];
  if (followUp) return { reasoning, text: followUp[language] };
  // The first matching topic wins, so the order of TOPICS matters.
  const advice = TOPICS.find(({ pattern }) => pattern.test(query))?.advice ?? inTurn(GENERAL_ADVICE, turn);
  // Adding the length of the question varies the closing between different questions on the same
  // turn.
  const closing = inTurn(CLOSINGS, turn + query.length);
  return {
    reasoning,
    text: [opening(roleId, seeker, language, turn), advice[language], closing[language]].join('\n\n'),
  };
}
