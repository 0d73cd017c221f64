import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';
import { cutText } from '@/lib/cutText';
import { patchDiaryEntry } from '@/services/memo/diaryStore';
import { keepAsNewMemo } from '@/services/memo/keepAsNewMemo';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';

const MOST_NAMES = 5;
const LONGEST_NAME = 30;

/** Says what other devices have done to the memos that were edited on this one. */
export function MemoNotices({ entries }: { entries: readonly DiaryEntry[] }) {
  const { t, i18n } = useTranslation('memo');
  const [postponed, setPostponed] = useState<readonly string[]>([]);
  const nameOf = ({ title }: DiaryEntry) =>
    t('vault.memo_changes.name', { title: cutText(title || t('vault.untitled'), LONGEST_NAME, '…') });

  const deleted = entries.find(
    ({ id, isDeletedElsewhere, textUnsent }) => isDeletedElsewhere && textUnsent && !postponed.includes(id),
  );
  if (deleted) {
    return (
      <ConfirmDialog
        open
        title={t('vault.memo_changes.deleted_title')}
        message={t('vault.memo_changes.deleted', { name: nameOf(deleted) })}
        warning=""
        cancelLabel={t('vault.memo_changes.later')}
        confirmLabel={t('vault.memo_changes.keep')}
        onCancel={() => setPostponed([...postponed, deleted.id])}
        onConfirm={() => void keepAsNewMemo(deleted.id)}
      />
    );
  }

  const joined = entries.filter(({ isTextJoined }) => isTextJoined);
  const names = new Intl.ListFormat(i18n.language).format(joined.map(nameOf));
  // The first comparison with the server may join many texts, one after another.
  const isComparing = entries.some(
    ({ textUnsent, serverTexts, isDeletedElsewhere }) => textUnsent && !serverTexts && !isDeletedElsewhere,
  );
  return (
    <NoticeDialog
      open={joined.length > 0 && !isComparing}
      title={t('vault.memo_changes.joined_title')}
      message={
        joined.length > MOST_NAMES
          ? t('vault.memo_changes.joined_many', { number: joined.length })
          : t('vault.memo_changes.joined', { names })
      }
      onClose={() => {
        for (const { id } of joined) patchDiaryEntry(id, { isTextJoined: undefined });
      }}
    />
  );
}
