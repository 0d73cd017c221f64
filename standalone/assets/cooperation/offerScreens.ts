import { createElement } from '@/lib/dom/createElement';
import { CREATOR_OFFERS, HOME, type Offer, type OfferBlock, type OfferCard } from './offers';

const PRODUCT_IMAGES = [
  { file: 'app-music-workbench.png', alt: 'VESARO APP 与音乐创作台' },
  { file: 'desktop-pet-promo.png', alt: 'VESARO 桌宠' },
];

export const listItems = (texts: readonly string[]) => texts.map((text) => createElement('li', '', text));

const card = ([tag, title, text, items]: OfferCard) =>
  createElement(
    'article',
    'coop-card',
    createElement('small', '', tag),
    createElement('h3', '', title),
    createElement('p', '', text),
    items && createElement('ul', '', ...listItems(items)),
  );

const block = ({ heading, cards, isFigures, note }: OfferBlock) =>
  createElement(
    'section',
    'coop-block',
    createElement('h2', '', heading),
    createElement('div', isFigures ? 'coop-grid coop-figures' : 'coop-grid', ...cards.map(card)),
    note && createElement('p', 'coop-note', note),
  );

function offerScreen({ screen, eyebrow, headline, lead, blocks }: Offer, ...headExtras: Node[]): HTMLElement {
  const head = createElement(
    'header',
    'coop-head',
    createElement('small', '', eyebrow),
    createElement('h1', '', headline),
    createElement('p', '', lead),
    ...headExtras,
  );
  const section = createElement('section', 'coop-screen', head, ...blocks.map(block));
  section.dataset.screen = screen;
  return section;
}

function homeScreen(): HTMLElement {
  const screen = offerScreen(
    HOME,
    createElement('ul', 'coop-chips', ...listItems(['手机端', '桌面端', '桌宠'])),
    createElement('p', 'coop-note', '音乐、MBTI、AI 创作与二次元博主均可申请，也欢迎自我推荐。'),
    createElement('div', 'coop-record'),
  );
  const images = PRODUCT_IMAGES.map(({ file, alt }) =>
    Object.assign(createElement('img', ''), {
      loading: 'lazy',
      src: `/assets/cooperation/assets/${file}`,
      alt,
      width: 1200,
      height: 750,
    }),
  );
  screen.append(createElement('div', 'coop-products', ...images));
  return screen;
}

export const offerScreens = (): HTMLElement[] => [
  homeScreen(),
  ...CREATOR_OFFERS.map((offer) => offerScreen(offer)),
];
