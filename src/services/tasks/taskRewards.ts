import type { TaskChainNode, TaskReward } from './taskOverview';

/** Bound to the `taskCenter` namespace. */
export type TranslateTask = (key: string, values?: { count: number }) => string;

const VALIDITY_NOTE = /\s*[（(]?\s*7\s*(?:天|days?)\s*(?:有效|valid)?[)）]?/gi;
const PET_NAMES = ['桌宠礼包', '桌寵禮包', 'Desktop pet bundle'];

/** Server texts may end in a note that the reward is valid for 7 days, which no label shows. */
const stripValiditySuffix = (text = ''): string =>
  text
    .replace(VALIDITY_NOTE, '')
    .replace(/\s{2,}/g, ' ')
    .trim();

export function formatTaskReward(reward: TaskReward | null | undefined, translate: TranslateTask): string {
  if (!reward) return '';
  const count = reward.value ?? 0;
  if (reward.type === 'generation_count') return translate('reward_generation', { count });
  if (reward.type === 'points') return translate('reward_points', { count });
  const name = stripValiditySuffix(reward.display_name);
  if (reward.type !== 'entitlement_marker') return name;
  // The bundle's default names are translated; any other name is shown as the server returns it.
  const isPet = reward.key === 'desktop_pet_bundle' && PET_NAMES.includes(name);
  return isPet || !name ? translate('reward_pet') : name;
}

export const formatTaskNodeTitle = (
  node: Pick<TaskChainNode, 'threshold' | 'title'>,
  translate: TranslateTask,
): string =>
  node.threshold ? translate('node_title', { count: node.threshold }) : stripValiditySuffix(node.title);
