import { classNames } from '@/lib/dom/classNames';
import { createButton, createElement } from '@/lib/dom/createElement';
import type { PresetId } from '../engine/presets';
import type { Texts } from '../shared/texts';
import type { TestRun } from './testRun';
import './introScreen.css';

const PRESET_TABS: PresetId[] = ['full', 'short'];
/** Badge texts of this length need two columns, and then a smaller font. */
const TIGHT_BADGE_LENGTH = 14;
const COMPACT_BADGE_LENGTH = 12;

export function createVersionTabs(run: TestRun) {
  const tabs = PRESET_TABS.map((size) => ({
    size,
    button: createButton('version-tab', () => run.choosePreset(size)),
  }));
  return {
    element: createElement('div', 'version-tabs', ...tabs.map(({ button }) => button)),
    render(t: Texts): void {
      for (const { size, button } of tabs) {
        button.textContent = t[`version.${size}`];
        button.setAttribute('aria-pressed', String(size === run.state().size));
      }
    },
  };
}

function createBadges(t: Texts): HTMLElement {
  const texts = [t['intro.badge1'], t['intro.badge2'], t['intro.badge3'], t['intro.badge4']];
  const longest = Math.max(...texts.map((text) => text.length));
  return createElement(
    'ul',
    classNames(
      'intro-badges',
      longest >= TIGHT_BADGE_LENGTH && 'is-tight',
      longest >= COMPACT_BADGE_LENGTH && 'is-compact',
    ),
    ...texts.map((text) => createElement('li', 'intro-badge', text)),
  );
}

export function createIntroCard(run: TestRun, t: Texts): HTMLElement {
  const hasSnapshot = run.hasSnapshot();
  const resume = createButton('mbti-btn', run.resume, t['intro.btnResume']);
  resume.disabled = !hasSnapshot;
  const status = createElement(
    'p',
    'intro-status',
    hasSnapshot ? t['intro.hasProgress'] : t['intro.noProgress'](t[`version.${run.state().size}`]),
  );
  const start = createButton(
    'mbti-btn is-primary',
    hasSnapshot ? askFirst : run.startNew,
    t['intro.btnStart'],
  );

  /**
   * Asks before a restart, since an unfinished run can contain a hundred answers. A second tap at the same place
   * resumes it, or hits the question where the screen is so low that it must scroll.
   */
  function askFirst(): void {
    status.textContent = t['intro.askRestart'];
    status.setAttribute('role', 'alert');
    start.replaceWith(resume);
    resume.classList.add('is-primary');
    resume.after(status, createButton('mbti-btn', run.startNew, t['intro.btnRestart']));
    status.scrollIntoView({ block: 'nearest' });
    resume.focus({ preventScroll: true });
  }

  return createElement(
    'section',
    'card result-hero intro',
    createElement('div', 'result-hero-glow'),
    createElement('p', 'intro-type', createElement('span', 'intro-number', 16), t['intro.typeSuffix']),
    createElement('h1', 'intro-title', t['intro.title']),
    createElement('p', 'intro-subtitle', t['intro.subtitle']),
    createBadges(t),
    createElement('div', 'mbti-actions', start, resume),
    status,
  );
}
