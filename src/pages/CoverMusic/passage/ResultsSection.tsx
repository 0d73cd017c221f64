import { useTranslation } from 'react-i18next';
import { ResultAudio } from '@/features/audioTools/ResultAudio';
import { ToolCard } from '@/features/audioTools/ToolPage';
import type { JobChoice } from '@/features/generation/passageForm';
import { CheckIcon } from '@/features/generation/stylePicker/icons';
import { useSongDownload } from '@/features/vault/useSongDownload';
import './ResultsSection.css';

interface ResultsSectionProps {
  results: JobChoice[];
  /** Another song may have been chosen since. */
  songTitle: string;
  fileName: string;
}

export function ResultsSection({ results, songTitle, fileName }: ResultsSectionProps) {
  const { t } = useTranslation('coverMusic');
  const title = t('tool_result_title');
  const { isDownloading, download } = useSongDownload();
  return (
    <ToolCard number="04" title={title}>
      {songTitle && <p className="cm-result-song">{songTitle}</p>}
      {results.map(({ url }, index) => (
        <div key={url} className="cm-result">
          <ResultAudio src={url} name={`${title} ${index + 1}`} controlsList="noplaybackrate" />
          <span>
            <CheckIcon size={14} />
            {t('tool_saved_vault')}
          </span>
          <button
            type="button"
            className="button button--small"
            disabled={isDownloading}
            onClick={() => download(`${fileName}-${index + 1}`, url)}
          >
            {t('download')}
          </button>
        </div>
      ))}
    </ToolCard>
  );
}
