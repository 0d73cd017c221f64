import { createButton, createElement } from '@/lib/dom/createElement';
import type { MbtiQuestion } from '../engine/questions';
import { type Answer, LIKERT_OPTIONS } from '../engine/scoring';
import { getT, shownLanguage, type Texts } from '../shared/texts';
import { countUnanswered, type TestRun } from './testRun';
import './questionScreen.css';
import './answerScale.css';

function questionTexts(question: MbtiQuestion, lang: string) {
  if (shownLanguage(lang) === 'en') {
    const subtitle = lang === 'en' ? question.text_zh : '';
    return { tag: `${question.domain_name} · ${question.facet_name}`, text: question.text, subtitle };
  }
  return {
    tag: `${question.domain_name_zh} · ${question.facet_name_zh}`,
    text: lang === 'zh_tw' ? question.text_zh_tw : question.text_zh,
    subtitle: question.text,
  };
}

function createAnswerScale(run: TestRun) {
  const options = LIKERT_OPTIONS.map((value) => {
    const label = createElement('span', 'likert-label');
    const mark = createElement('span', 'likert-mark', createElement('span', 'likert-number', value));
    const button = createButton('likert-option', () => run.answerByTap(value), mark, label);
    button.dataset.value = String(value);
    return { value, label, button };
  });
  const disagree = createElement('span', '');
  const agree = createElement('span', '');
  return {
    element: createElement(
      'div',
      'likert',
      createElement('div', 'likert-ends', disagree, agree),
      createElement('div', 'likert-options', ...options.map(({ button }) => button)),
    ),
    render(t: Texts, answer: Answer | undefined): void {
      disagree.textContent = t['q.disagree'];
      agree.textContent = t['q.agree'];
      for (const { value, label, button } of options) {
        label.textContent = t[`likert.${value}`];
        button.setAttribute('aria-label', t[`likert.${value}`]);
        button.setAttribute('aria-pressed', String(value === answer));
      }
    },
  };
}

/** A row in the card on wide screens, a bar at the bottom on narrow ones. */
function createNavigation(run: TestRun, onFinish: () => void) {
  const previous = createButton('mbti-btn', () => run.move(-1));
  const next = createButton('mbti-btn', () => run.move(1));
  const answerState = createElement('span', 'answer-state');
  const finishLong = createElement('span', 'finish-long');
  const finishShort = createElement('span', 'finish-short');
  const badge = createElement('span', 'unanswered-badge');
  const finish = createButton('mbti-btn is-primary', onFinish, finishLong, finishShort, badge);
  return {
    element: createElement('nav', 'question-nav', previous, next, answerState, finish),
    render(t: Texts, answer: Answer | undefined): void {
      const state = run.state();
      const unanswered = countUnanswered(state);
      previous.textContent = t['q.prev'];
      previous.disabled = state.currentIndex === 0;
      next.textContent = t['q.next'];
      next.disabled = state.currentIndex === state.questions.length - 1;
      answerState.textContent = answer ? t['q.selected'](answer) : t['q.empty'];
      answerState.classList.toggle('done', answer !== undefined);
      finishLong.textContent = t['q.finish'];
      finishShort.textContent = t['q.finishShort'];
      badge.textContent = String(unanswered);
      badge.hidden = unanswered === 0;
    },
  };
}

/** Its controls are reused for every question, so that they keep the focus. */
export function createQuestionScreen(run: TestRun, onFinish: () => void) {
  const tag = createElement('span', 'question-tag');
  const position = createElement('p', 'eyebrow');
  const text = createElement('h1', 'question-text');
  const subtitle = createElement('p', 'question-subtitle');
  const wording = createElement('div', 'question-wording', text, subtitle);
  wording.setAttribute('aria-live', 'polite');
  const scale = createAnswerScale(run);
  const navigation = createNavigation(run, onFinish);
  const card = createElement('section', 'card question-card', tag, position, wording, scale.element);

  return {
    element: createElement('div', 'question-screen', card, navigation.element),
    render(lang: string): void {
      const { questions, currentIndex, answers } = run.state();
      const question = questions[currentIndex]!;
      const texts = questionTexts(question, lang);
      tag.textContent = texts.tag;
      position.textContent = `QUESTION ${currentIndex + 1} / ${questions.length}`;
      text.textContent = texts.text;
      subtitle.textContent = texts.subtitle;
      scale.render(getT(lang), answers[question.id]);
      navigation.render(getT(lang), answers[question.id]);
    },
  };
}
