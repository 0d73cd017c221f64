/*
 * Joins the four memo text groups into one flat object, so that callers find any memo key in a
 * single lookup.
 */
import type { TextGroup } from './dictionary';
import { create } from './memo/create';
import { home } from './memo/home';
import { panel } from './memo/panel';
import { vault } from './memo/vault';

/**
 * Spread order decides clashes: a key present in two groups takes its value from the later one,
 * with no error between spreads. If vault defined coming_soon, for example, it would replace the
 * text from home. The dotted prefixes in create, such as create.save, keep its keys apart from the
 * bare names in home, so new keys should stay just as distinct.
 */
export const memo = { ...home, ...create, ...panel, ...vault } satisfies TextGroup;
