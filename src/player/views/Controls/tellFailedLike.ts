import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { i18next } from '@/texts/setup';

/** Says so if a like, a result of the player's like commands, wasn't saved. */
export async function tellFailedLike(like: Promise<unknown>): Promise<void> {
  if ((await like) === 'error') showPassingTip(i18next.t('player.like_failed', { ns: 'common' }));
}
