import { posix } from 'node:path';
import { type SourceFile, withoutComments } from './sourceFile';

/** Classes of the root element: a rule below them is as global as a rule without them. */
const ROOT_CLASS = /^(?:theme-(?:dark|light|aurora)|sun-mode|native-app)$/;
const STATE_CLASS = /^(?:is-|has-|(?:active|selected|disabled|open|visible|hidden|loading|error)$)/;

/** Class name → owner → one of the owner's style sheets. */
type Claims = Map<string, Map<string, string>>;

/** All sheets in a component's folder have the same owner, and so do the global ones. */
function ownerOf(path: string): string {
  const folder = posix.dirname(path);
  return /\/(?:[A-Z]\w*|styles)$/.test(folder) ? folder : path;
}

const classesIn = (selector: string): string[] =>
  [...selector.matchAll(/\.(-?[a-z_][\w-]*)/gi)]
    .map((match) => match[1]!)
    .filter((name) => !ROOT_CLASS.test(name));

/** The classes of each selector, except for selectors that a class of the body scopes. */
function selectorsOf(css: string): string[][] {
  return [...css.matchAll(/([^{};]+)\{/g)]
    .map((match) => match[1]!.trim())
    .filter((prelude) => !prelude.startsWith('@'))
    .map((prelude) => prelude.replace(/\[[^\]]*\]|:not\([^)]*\)/g, ''))
    .flatMap((prelude) => prelude.split(/,(?![^(]*\))/))
    .filter(
      (selector) => classesIn(/(?:^|\s)(?:body|html|:root)[.:]\S*/.exec(selector)?.[0] ?? '').length === 0,
    )
    .map(classesIn)
    .filter((classes) => classes.length > 0);
}

/**
 * Style sheets are global and stay loaded. If a class name had two owners, a page's look would depend on the
 * pages visited before.
 */
export function checkStyleOwners(files: SourceFile[]): string[] {
  const sheets = files
    .filter(({ path }) => path.startsWith('src/') && path.endsWith('.css'))
    .map(({ path, text }) => ({ path, css: withoutComments(text) }));
  const rules = sheets.flatMap(({ path, css }) => selectorsOf(css).map((classes) => ({ path, classes })));

  const claims: Claims = new Map();
  const claim = (name: string, path: string) =>
    claims.set(name, (claims.get(name) ?? new Map()).set(ownerOf(path), path));

  for (const { path, css } of sheets) {
    for (const [, name] of css.matchAll(/@keyframes\s+([\w-]+)/g)) claim(`@keyframes ${name}`, path);
  }
  for (const { path, classes } of rules) if (classes.length === 1) claim(`.${classes[0]}`, path);
  // A selector with several classes is harmless if one of them belongs to the sheet's owner.
  for (const { path, classes } of rules) {
    if (classes.some((name) => claims.get(`.${name}`)?.has(ownerOf(path)))) continue;
    const unclaimed = classes.find((name) => !claims.has(`.${name}`) && !STATE_CLASS.test(name));
    claim(`.${unclaimed ?? classes[0]}`, path);
  }

  return [...claims]
    .filter(([, owners]) => owners.size > 1)
    .map(([name, owners]) => {
      const advice = name.startsWith('.')
        ? `Keep its rules in one of them; in the other rename it, or scope it under a class of its own (".my-page ${name}") or of the body ("body.my-state ${name}").`
        : 'Define it once, or rename one.';
      return `${name} is defined in ${[...owners.values()].join(' and ')}\n  ${advice}`;
    });
}
