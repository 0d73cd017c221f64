import { createButton, createElement } from '@/lib/dom/createElement';
import { keepForm } from './keptForm';
import { byId, updatePlan } from './plan';

function refreshFlowRows(): void {
  [...byId('flow-builder').children].forEach((row, index) => {
    const number = index + 1;
    row.querySelector('span')!.textContent = String(number);
    row.querySelector('input')!.setAttribute('aria-label', `流程 ${number}`);
    row.querySelector('button')!.setAttribute('aria-label', `删除流程 ${number}`);
  });
  updatePlan();
}

/** Appends a row and returns its input. */
export function addFlow(placeholder: string, value = ''): HTMLInputElement {
  const input = Object.assign(createElement('input', ''), { placeholder, value });
  const removeButton = Object.assign(createButton('', removeRow, '×'), { title: '删除流程' });
  const row = createElement('li', '', createElement('span', ''), input, removeButton);

  function removeRow(): void {
    row.remove();
    refreshFlowRows();
    keepForm();
  }

  byId('flow-builder').append(row);
  refreshFlowRows();
  return input;
}
