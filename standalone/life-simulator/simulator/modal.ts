import { type Child, createButton, createElement } from '@/lib/dom/createElement';
import '@/pages/LifeSimulator/styles/dialog.css';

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
  let hasTypedText = false;
  form.addEventListener('input', ({ target }) => {
    if (target instanceof HTMLInputElement && target.type !== 'checkbox') hasTypedText = true;
  });

  const dialog = createElement('dialog', 'life-dialog', form);
  dialog.setAttribute('aria-label', title);
  /** For a tap beside the dialog, Escape and the system's back, which may be accidental. */
  function dismiss(): void {
    if (hasTypedText) askBeforeDiscarding(close);
    else close();
  }
  dialog.addEventListener('click', ({ target }) => target === dialog && dismiss());
  dialog.addEventListener('cancel', (event) => {
    event.preventDefault();
    dismiss();
  });
  dialog.addEventListener('close', () => dialog.remove());
  document.body.append(dialog);
  dialog.showModal();
  focus?.focus();
  return confirm;
}

function askBeforeDiscarding(discard: () => void): void {
  openModal({
    title: '放弃已输入的内容？',
    hint: '刚才输入的内容不会保留。',
    content: [],
    cancelLabel: '继续编辑',
    confirmLabel: '放弃',
    onConfirm() {
      discard();
      return true;
    },
  });
}

export function createField(
  label: string,
  attributes: Partial<Pick<HTMLInputElement, 'value' | 'placeholder'>>,
) {
  const input = Object.assign(createElement('input', ''), attributes);
  return { input, element: createElement('label', 'life-field', label, input) };
}
