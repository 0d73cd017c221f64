import { type Child, createButton, createElement } from '@/lib/dom/createElement';
import '@/pages/LifeSimulator/styles/dialog.css';

const FOCUS_DELAY_MS = 100;

interface ModalOptions {
  title: string;
  hint?: string;
  content: Child[];
  cancelLabel?: string;
  confirmLabel: string;
  focus?: HTMLElement;
  /** Returns whether the dialog can close. */
  onConfirm(): boolean;
}

/** Returns the confirm button. */
export function openModal({
  title,
  hint,
  content,
  cancelLabel = '取消',
  confirmLabel,
  focus,
  onConfirm,
}: ModalOptions): HTMLButtonElement {
  const close = () => dialog.close();
  const confirm = createElement('button', 'life-button life-button--primary', confirmLabel);
  const form = createElement(
    'form',
    '',
    createElement('h2', '', title),
    hint && createElement('p', 'life-dialog-hint', hint),
    ...content,
    createElement('footer', '', createButton('life-button', close, cancelLabel), confirm),
  );
  form.noValidate = true;
  // Otherwise the first field would take the focus, and bring up the keyboard, in every dialog.
  form.tabIndex = -1;
  form.addEventListener('submit', (event) => {
    event.preventDefault();
    if (onConfirm()) close();
  });

  const dialog = createElement('dialog', 'life-dialog', form);
  dialog.setAttribute('aria-label', title);
  dialog.addEventListener('click', ({ target }) => target === dialog && close());
  dialog.addEventListener('close', () => dialog.remove());
  document.body.append(dialog);
  dialog.showModal();
  setTimeout(() => document.activeElement === form && focus?.focus(), FOCUS_DELAY_MS);
  return confirm;
}

export function createField(
  label: string,
  attributes: Partial<Pick<HTMLInputElement, 'value' | 'placeholder'>>,
) {
  const input = Object.assign(createElement('input', ''), attributes);
  return { input, element: createElement('label', 'life-field', label, input) };
}
