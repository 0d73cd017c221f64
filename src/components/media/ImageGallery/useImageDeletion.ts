import { useCallback, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { errorText } from '@/services/api/errorText';
import { errorStatus } from '@/services/api/replies';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import { deleteImage, getImageUsages, ImageRefusal } from '@/services/vault/roleImages';
import type { TextKey } from '@/texts/keys';
import type { ImageLists } from './imageLists';
import type { GalleryImage } from './images';

/** The modules in which an image may be used, as the server names them. */
const KNOWN_MODULES = [
  'memo',
  'memo_canvas',
  'music_cover',
  'playlist_cover',
  'mv_project',
  'mv_work',
  'image_work',
] as const;

type KeyBehind<Prefix extends string, Key> = Key extends `${Prefix}${infer Rest}` ? Rest : never;
type DeletionKey = KeyBehind<'vault.image_delete.', TextKey<'memo'>>;

/**
 * Deletes an image permanently, after checking that it isn't used anywhere and asking the user to confirm.
 */
export function useImageDeletion(lists: ImageLists, onDeleted: (image: GalleryImage) => void) {
  const { t } = useTranslation('memo');
  const [checkingKey, setCheckingKey] = useState('');
  const [candidate, setCandidate] = useState<GalleryImage | null>(null);
  const [isDeleting, setDeleting] = useState(false);
  const [blockedText, setBlockedText] = useState('');
  const isBusy = useRef(false);

  const text = useCallback((key: DeletionKey) => t(`vault.image_delete.${key}`), [t]);

  const check = useCallback(
    async (image: GalleryImage) => {
      if (isBusy.current) return;
      isBusy.current = true;
      setCheckingKey(image.key);
      try {
        const { canDelete, modules } = await getImageUsages(image.source, image.id);
        if (canDelete) setCandidate(image);
        else {
          const names = modules.map((module) =>
            text(`modules.${KNOWN_MODULES.find((known) => known === module) ?? 'other'}`),
          );
          const list = [...new Set(names)].join(text('module_separator')) || text('modules.other');
          setBlockedText(t('vault.image_delete.in_use_message', { modules: list }));
        }
      } catch (error) {
        // The image is deleted already: an earlier answer was lost, or another device did it.
        if (errorStatus(error) === 404) setCandidate(image);
        else {
          const message = error instanceof ImageRefusal && refusalText(error, text);
          setBlockedText(message || text('usage_check_failed'));
        }
      }
      isBusy.current = false;
      setCheckingKey('');
    },
    [t, text],
  );

  async function confirm(): Promise<void> {
    if (!candidate || isBusy.current) return;
    isBusy.current = true;
    setDeleting(true);
    try {
      await deleteImage(candidate.source, candidate.id);
      lists.remove(candidate.source, candidate.id);
      onDeleted(candidate);
      notifyMembershipAccountChanged();
    } catch (error) {
      const message = error instanceof ImageRefusal && refusalText(error, text);
      setBlockedText(message || errorText(error, text('delete_failed')));
    }
    isBusy.current = false;
    setDeleting(false);
    setCandidate(null);
  }

  return {
    checkingKey,
    check,
    confirmation: {
      open: candidate !== null,
      title: text('confirm_title'),
      message: text('confirm_message'),
      warning: text('confirm_warning'),
      confirmLabel: text(isDeleting ? 'deleting' : 'confirm_action'),
      cancelLabel: text('cancel'),
      danger: true,
      onConfirm: () => void confirm(),
      onCancel: () => {
        if (!isBusy.current) setCandidate(null);
      },
    },
    refusal: {
      open: blockedText !== '',
      title: text('blocked_title'),
      message: blockedText,
      onClose: () => setBlockedText(''),
    },
  };
}

const refusalText = (error: ImageRefusal, text: (key: DeletionKey) => string): string =>
  error.isSignedOut ? text('login_required') : error.message;
