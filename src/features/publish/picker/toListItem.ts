/*
 * Turns a publish candidate into the item that the candidate list displays. All items share a
 * base; images then get badges for their place in the choice, while other types get an info line,
 * and an mv also gets its media, ratios and duration.
 */
import type { TFunction } from 'i18next';
import type { VaultCandidate } from '@/components/media/VaultCandidateList/VaultCandidateList';
import { clockTime } from '@/lib/media/clockTime';
import { finiteNumber } from '@/lib/values';
import { mvAspectRatio } from '@/services/vault/model/mvItem';
import {
  candidateCoverUrl,
  candidateDisabledText,
  candidateInfoLine,
  mvCardRatio,
  mvKindText,
} from '../candidates/display';
import { candidateKey, type PublishCandidate } from '../model/candidate';
import type { Choice } from '../model/choice';

export function toListItem(
  candidate: PublishCandidate,
  choice: Choice,
  t: TFunction<'publishWork'>,
  language: string,
): VaultCandidate {
  const { id, type, title, selectable, meta } = candidate;
  const fallbackLabel = t(`type.${type}`);
  const disabledReason = candidateDisabledText(candidate, t);
  const item = {
    id,
    type,
    title,
    selectable,
    fallbackLabel,
    disabledReason,
    coverUrl: candidateCoverUrl(candidate),
  };

  if (type === 'image') {
    // An image that isn't chosen has index -1 and so place 0, which makes selected false. The
    // third chosen image has index 2 and badge "3"; the first one is marked as the cover.
    const place = choice.imageIds.indexOf(id) + 1;
    return {
      ...item,
      selected: place > 0,
      selectionBadge: String(place),
      cornerBadge: place === 1 ? t('image.cover') : '',
    };
  }

  // Compared by key, so the selection needn't be the same object as the candidate.
  const card = {
    ...item,
    info: candidateInfoLine(candidate, t, language),
    selected: candidateKey(candidate) === candidateKey(choice.selection),
  };
  if (type !== 'mv') return card;

  // A duration that can't be read counts as 0. One of 0.4 seconds also rounds to 0, and both give
  // an empty text.
  const seconds = Math.round(finiteNumber(meta.duration_seconds) ?? 0);
  return {
    ...card,
    mediaUrl: candidate.mediaUrl,
    aspectRatio: mvAspectRatio({ metadata: meta }),
    cardAspectRatio: mvCardRatio(meta),
    typeBadge: mvKindText(candidate, t),
    duration: seconds > 0 ? clockTime(seconds) : '',
  };
}
