import { expect, test, vi } from 'vitest';
import { i18next, loadTexts, requireTexts, withTexts } from './setup';

test('a language becomes current only with all texts in use; a failed fetch keeps the old one', async () => {
  requireTexts(['splash']);
  await loadTexts();
  const enter = () => i18next.t('enter', { ns: 'splash' });
  expect(enter()).toBe('开 始 探 索');

  vi.spyOn(i18next, 'addResourceBundle').mockImplementationOnce(() => {
    throw new Error('unusable');
  });
  await i18next.changeLanguage('en');
  expect([i18next.language, localStorage.getItem('i18n_lang'), enter()]).toEqual([
    'zh-CN',
    'zh-CN',
    '开 始 探 索',
  ]);

  await i18next.changeLanguage('en');
  expect(enter()).toBe('ENTER');
  expect(i18next.hasResourceBundle('en', 'music')).toBe(false);

  await Promise.all([i18next.changeLanguage('zh-TW'), i18next.changeLanguage('fr')]);
  expect([i18next.language, enter()]).toEqual(['fr', '开 始 探 索']);
});

test('a missing dictionary fails a new module, but none that was imported before', async () => {
  const [known, unknown] = [{ name: 'known' }, { name: 'new' }];
  await withTexts(known);
  requireTexts(['grow']);
  vi.spyOn(i18next, 'addResourceBundle').mockImplementationOnce(() => {
    throw new Error('unusable');
  });
  expect(await withTexts(known)).toBe(known);
  await expect(withTexts(unknown)).rejects.toThrow('unusable');
  expect(await withTexts(unknown)).toBe(unknown);
});
