import { expect, test } from 'vitest';
import { namedNamespaces } from './texts';

test.each([
  ['const { t } = useTranslation("music");', ['music']],
  ["useTranslation(['memo', 'music'])", ['memo', 'music']],
  ['i18next.t(key, { count, ns: "memo" })', ['memo']],
  ['i18next.getFixedT(null, "music")', ['music']],
  ["const TEXT_NAMESPACE = 'memo';", ['memo']],
  ['const tab = { kind: "music", columns: ["memo"], ns: "musicJourney" };', []],
])('finds the namespaces of %s: %j', (code, expected) => {
  expect(namedNamespaces(code, ['memo', 'music'])).toEqual(expected);
});
