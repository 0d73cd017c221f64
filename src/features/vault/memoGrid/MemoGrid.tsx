import { useTranslation } from 'react-i18next';
import { useGrowingList } from '@/lib/react/useGrowingList';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { MicrophoneIcon } from '../icons';
import { memoEntryDateText } from '../memo/entryDate';
import './MemoGrid.css';

interface MemoGridProps {
  entries: readonly DiaryEntry[];
  onOpen: (entry: DiaryEntry) => void;
}

export function MemoGrid({ entries, onOpen }: MemoGridProps) {
  const { t } = useTranslation('memo');
  const { shown, endRef } = useGrowingList(entries);
  if (entries.length === 0) return <p className="vault-note">{t('vault.empty_diary')}</p>;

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
