import { useTranslation } from 'react-i18next';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { TextBox } from '../layout/TextBox';
import { PassagePanel } from '../passage/PassagePanel';
import { PassagePicker } from './PassagePicker';
import { hasTypedLyrics, lyricsOf, MAX_REGION_LYRICS_LENGTH } from './regionForm';
import { useRegionEditor } from './useRegionEditor';
import './RegionEditPanel.css';

/** Generates one passage of a song again, with new lyrics. */
export function RegionEditPanel() {
  const { t } = useTranslation('coverMusic');
  const { tool, isRecognizing, chooseSource, setRange, recognize } = useRegionEditor();
  const { source, range, lyrics } = tool.form;

  const recognition = source && !source.vaultItemId && !lyricsOf(source).timed && (
    <div className="cm-recognize">
      <button
        type="button"
        className="button button--small"
        disabled={isRecognizing}
        onClick={() => recognize(source)}
      >
        {t(isRecognizing ? 'region_recognizing_lyrics' : 'region_recognize_lyrics')}
      </button>
      <small>{t('region_recognize_hint')}</small>
    </div>
  );

  return (
    <PassagePanel
      name="region"
      tool={tool}
      canSubmit={lyrics.trim() !== ''}
      hasTypedText={hasTypedLyrics(tool.form)}
      onSourceChange={chooseSource}
      sourceExtra={recognition}
    >
      {source && (
        <>
          <ToolCard number="02" title={t('tool_range_title')}>
            <PassagePicker source={source} range={range} onChange={setRange} />
          </ToolCard>
          <ToolCard number="03" title={t('region_lyrics_title')}>
            <TextBox
              label={t('region_lyrics_title')}
              placeholder={t('region_lyrics_placeholder')}
              rows={5}
              maxLength={MAX_REGION_LYRICS_LENGTH}
              value={lyrics}
              onChange={(typed) => tool.update({ lyrics: typed, results: [] })}
            />
          </ToolCard>
        </>
      )}
    </PassagePanel>
  );
}
