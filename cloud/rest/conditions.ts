/*
 * Turns the filter parameters of a request into a tree of conditions. A parameter named "and" or
 * "or", with or without "not." before it, becomes a group, whose members are parsed one by one and
 * may be groups again; other parameters become a single comparison. Column names are passed on
 * unchecked, and text that doesn't fit the grammar throws. The recursion between groups and
 * members is bounded by the nesting limit of splitList.
 */
import { insideBrackets, splitList, unquote } from './lists';
import { badRequest } from './restError';

export type Condition =
  | { kind: 'compare'; column: string; operator: Operator; value: string; negated: boolean }
  | { kind: 'in'; column: string; values: string[]; negated: boolean }
  | { kind: 'is'; column: string; state: string; negated: boolean }
  | { kind: 'group'; join: 'and' | 'or'; conditions: Condition[]; negated: boolean };

/** The SQL of each comparison operator. */
export const operators = {
  eq: '=',
  neq: '<>',
  gt: '>',
  gte: '>=',
  lt: '<',
  lte: '<=',
  like: 'like',
  ilike: 'ilike',
  cs: '@>',
  cd: '<@',
  ov: '&&',
} as const;
type Operator = keyof typeof operators;

const states = new Set(['null', 'true', 'false', 'unknown']);

/** Parses a query parameter such as "age=gte.18" or "or=(a.eq.1,b.is.null)" into a condition. */
export function parseCondition(name: string, text: string): Condition {
  if (name === 'and' || name === 'or') return groupOf(name, text, false);
  if (name === 'not.and' || name === 'not.or') return groupOf(name === 'not.or' ? 'or' : 'and', text, true);
  // The value of a plain parameter is taken literally, quotes included. Only members of a group
  // are unquoted, because there a comma or bracket in a value would otherwise end it.
  return comparisonOf(name, text, (value) => value);
}

function groupOf(join: 'and' | 'or', text: string, negated: boolean): Condition {
  const conditions = splitList(insideBrackets(text)).map(parseMember);
  // "or=()" gives an empty list, which has no meaning as a condition.
  if (!conditions.length) throw badRequest(`"${join}" has no conditions`);
  return { kind: 'group', join, conditions, negated };
}

/** Parses a member of a group: "age.gte.18" or a nested group, "and(…)". Values may be quoted. */
function parseMember(text: string): Condition {
  const group = /^(not\.)?(and|or)(\(.*\))$/s.exec(text);
  // The third match keeps its brackets, since groupOf strips them itself.
  if (group) return groupOf(group[2] as 'and' | 'or', group[3]!, Boolean(group[1]));
  const dot = text.indexOf('.');
  // Refuses a missing dot (-1) as well as an empty column name (0).
  if (dot < 1) throw badRequest(`Can't read the condition "${text}"`);
  return comparisonOf(text.slice(0, dot), text.slice(dot + 1), unquote);
}

function comparisonOf(column: string, text: string, read: (value: string) => string): Condition {
  // "not.in.(1,2)" gives "not.", "in" and "(1,2)". Without a match the name is empty, which the
  // lookup of operators refuses below.
  const [, not, name = '', rest = ''] = /^(not\.)?([a-z]+)\.(.*)$/s.exec(text) ?? [];
  const negated = Boolean(not);
  if (name === 'in') {
    return { kind: 'in', column, values: splitList(insideBrackets(rest)).map(unquote), negated };
  }
  if (name === 'is') {
    const state = rest.toLowerCase();
    if (!states.has(state)) throw badRequest(`"is" knows null, true, false and unknown, not "${rest}"`);
    return { kind: 'is', column, state, negated };
  }
  // An inherited name such as "constructor" matches the pattern above, so only own keys count.
  if (!Object.hasOwn(operators, name)) throw badRequest(`Can't read the condition "${column}=${text}"`);
  const value = read(rest);
  const isPattern = name === 'like' || name === 'ilike';
  // Patterns use * as the wildcard: "like.*s" compares with "%s".
  return {
    kind: 'compare',
    column,
    operator: name as Operator,
    value: isPattern ? value.replaceAll('*', '%') : value,
    negated,
  };
}
