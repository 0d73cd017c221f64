import { createButton } from '@/lib/dom/createElement';
import { LIFE_ICONS, type LifeIconName } from '@/services/insight/model/lifeChart/icons';

const SVG = 'http://www.w3.org/2000/svg';

export function createIcon(name: LifeIconName): SVGElement {
  const icon = document.createElementNS(SVG, 'svg');
  const attributes = { class: 'life-icon', 'data-icon': name, viewBox: '0 0 24 24', 'aria-hidden': 'true' };
  for (const [attribute, value] of Object.entries(attributes)) icon.setAttribute(attribute, value);
  icon.appendChild(document.createElementNS(SVG, 'path')).setAttribute('d', LIFE_ICONS[name]);
  return icon;
}

export function iconButton(icon: LifeIconName, title: string, onClick = () => {}): HTMLButtonElement {
  const button = createButton('life-icon-button', onClick, createIcon(icon));
  button.title = title;
  button.setAttribute('aria-label', title);
  return button;
}

export const textButton = (icon: LifeIconName, text: string | Text, onClick: () => void): HTMLButtonElement =>
  createButton('life-button', onClick, createIcon(icon), text);
