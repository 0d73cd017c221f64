import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { useGrowingList } from '@/lib/react/useGrowingList';
import type { LatestLoad } from '@/lib/react/useLatestLoad';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { MicrophoneIcon } from '../icons';
import { memoEntryDateText } from '../memo/entryDate';
import './MemoGrid.css';

/** The state of loading the memos, shown while there are none. */
export type MemoLoad = Pick<LatestLoad<unknown>, 'loading' | 'error' | 'reload'>;

interface MemoGridProps {
  entries: readonly DiaryEntry[];
  load: MemoLoad;
  onOpen: (entry: DiaryEntry) => void;
}

export function MemoGrid({ entries, load, onOpen }: MemoGridProps) {
  const { t } = useTranslation('memo');
  const { shown, endRef } = useGrowingList(entries);
  if (entries.length === 0) {
    if (load.error) return <LoadFailed onRetry={load.reload} />;
    return <p className="vault-note">{t(load.loading ? 'vault.loading' : 'vault.empty_diary')}</p>;
  }

  return (
    <>
      <div className="vault-memo-grid">
        {shown.map((entry) => {
          const date = memoEntryDateText(entry);
          return (
            <button key={entry.id} type="button" className="vault-memo-card" onClick={() => onOpen(entry)}>
              <span className="vault-memo-image">
                {entry.image && <img src={entry.image} alt={date} loading="lazy" decoding="async" />}
                {entry.kind === 'voice' && (
                  <span className="vault-memo-voice" title={t('vault.voice_badge')}>
                    <MicrophoneIcon />
                  </span>
                )}
              </span>
              <span className="vault-memo-date">{date}</span>
              <span className="vault-memo-title" dir="auto">
                {entry.title || t('vault.untitled')}
              </span>
            </button>
          );
        })}
      </div>
      <div ref={endRef} />
    </>
  );
}
