import { listItems } from './offerScreens';

export const byId = <Found extends HTMLElement>(id: string) => document.getElementById(id) as Found;

const rawTextValue = (id: string): string => byId<HTMLInputElement>(id).value.trim();

const textValue = (id: string, fallback: string): string => rawTextValue(id) || fallback;

const valuesOf = (selector: string): string[] =>
  [...document.querySelectorAll<HTMLInputElement>(selector)].map((input) => input.value.trim());

const checkedValues = (name: string): string[] => valuesOf(`[name="${name}"]:checked`);

export const collectFlows = (): string[] => valuesOf('#flow-builder input').filter(Boolean);

export const collectPlan = () => ({
  role: checkedValues('role')[0] ?? '音乐类博主',
  account: rawTextValue('creator-account'),
  position: textValue('creator-position', '未填写账号定位'),
  contact: rawTextValue('creator-contact'),
  name: textValue('plan-name', 'VESARO 共创计划'),
  goal: textValue('plan-goal', '与粉丝共同完成一次创作'),
  note: rawTextValue('plan-note'),
  channels: checkedValues('channel'),
  supports: checkedValues('support'),
  flow: collectFlows(),
  website: byId<HTMLInputElement>('application-website').value,
});

export type CooperationApplication = ReturnType<typeof collectPlan>;

function renderList(id: string, texts: readonly string[], placeholder: string): void {
  byId(id).replaceChildren(...listItems(texts.length > 0 ? texts : [placeholder]));
}

export function updatePlan(): void {
  const plan = collectPlan();
  const lines = {
    'preview-title': plan.name,
    'preview-profile': [plan.role, plan.account || '待填写账号名称', plan.position].join(' · '),
    'preview-contact': plan.contact || '待填写联系方式',
    'preview-goal': plan.goal,
    'preview-channels': plan.channels.join('、') || '待选择发布平台',
    'preview-note': plan.note || '待填写方案详细描述',
  };
  for (const [id, text] of Object.entries(lines)) byId(id).textContent = text;
  renderList('preview-flow', plan.flow, '待补充自定义流程');
  renderList('preview-support', plan.supports, '待选择希望获得的支持');
}
