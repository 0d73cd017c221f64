import { createToast } from '@/lib/dom/createToast';
import { keepFocus } from '@/lib/dom/keepFocus';
import '@/lib/gestures/guardDoubleTaps';
import { onceStorageFull, STORAGE_NOTICE_MS } from '@/lib/storage/storageFull';
import { COOPERATION_WECHAT_ID } from '@/platform/settings';
import { addFlow } from './flowRows';
import { keepForm, restoreForm } from './keptForm';
import { offerScreens } from './offerScreens';
import { byId, updatePlan } from './plan';
import { submitApplication } from './submitApplication';
import './page.css';
import './designer.css';

const FLOW_HINT = '请填写一个完整的内容或活动流程';

keepFocus();
byId('screens').prepend(...offerScreens());

const screens = [...document.querySelectorAll<HTMLElement>('[data-screen]')];
const navigationItems = document.querySelectorAll<HTMLElement>('[data-page]');

/** `id` may come from the URL, so it is only ever compared with the screens' names. */
function showPage(id: string | undefined, writeHash: boolean): void {
  const name = screens.some(({ dataset }) => dataset.screen === id) ? id : 'home';
  for (const screen of screens) screen.hidden = screen.dataset.screen !== name;
  for (const item of navigationItems) {
    const isCurrent = item.dataset.page === name;
    item.setAttribute('aria-current', String(isCurrent));
    if (isCurrent) item.scrollIntoView({ block: 'nearest', inline: 'center' });
  }
  if (writeHash) history.replaceState(null, '', `#${name}`);
  window.scrollTo({ top: 0, behavior: 'smooth' });
}

const showPageOfUrl = () => showPage(location.hash.slice(1), false);

for (const item of navigationItems) item.addEventListener('click', () => showPage(item.dataset.page, true));
byId('brand').addEventListener('click', (event) => {
  event.preventDefault();
  showPage('home', true);
});
window.addEventListener('hashchange', showPageOfUrl);
showPageOfUrl();

const toast = createToast('coop-toast', STORAGE_NOTICE_MS);
document.body.append(toast.element);
onceStorageFull(() => toast.show('设备存储空间已满，填写的内容无法保留。离开此页前请先提交申请。'));

const form = byId<HTMLFormElement>('application-form');
form.addEventListener('input', () => {
  updatePlan();
  keepForm();
});
form.addEventListener('submit', (event) => {
  event.preventDefault();
  void submitApplication();
});
// Not a submit button: Enter in a field would press it, too.
byId('submit-application').addEventListener('click', () => form.requestSubmit());
byId('add-flow').addEventListener('click', () => addFlow(FLOW_HINT).focus());
const [firstStep = '', ...furtherSteps] = restoreForm();
addFlow('例如：预告活动 → 专属邀请推广链接参与 → 兑换码领取权益', firstStep);
for (const step of furtherSteps) addFlow(FLOW_HINT, step);

Object.assign(byId('consultation'), {
  textContent: `合作咨询请添加微信：${COOPERATION_WECHAT_ID}`,
  hidden: !COOPERATION_WECHAT_ID,
});
