import { useTranslation } from 'react-i18next';
import { asRecord } from '@/lib/values';
import { isSavedMusic } from '@/services/vault/model/musicItem';

interface EmptySongsTextProps {
  text: string;
  /** All songs of the vault's list. */
  songs: readonly { metadata?: unknown }[];
}

/** The text of an empty list of saved songs. If there are others, it tells where to save them. */
export function EmptySongsText({ text, songs }: EmptySongsTextProps) {
  const { t } = useTranslation('music');
  const hasUnsaved = songs.some(({ metadata }) => !isSavedMusic(asRecord(metadata)));
  return (
    <>
      {text}
      {hasUnsaved && (
        <>
          <br />
          {t('vault_guide')}
        </>
      )}
    </>
  );
}
