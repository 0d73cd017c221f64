/*
 * Offers the paid analysis of the song and shows its progress, error and findings. The parent runs
 * the analysis and passes the state in; the result box appears as soon as one of loading, a result
 * or an error is present. The findings are then split into texts, facts and lists of chips, with a
 * fallback where a list or the description is empty.
 */
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import type { MvSongAnalysis } from '@/services/mv/model/song/songAnalysis';
import { ActionButton } from '../controls/ActionButton';
import './SongAnalysis.css';

export interface SongFact {
  /**
   * The label, which also serves as the React key of its row, so two facts must not share one.
   */
  k: string;
  v: string;
}

export interface SongAnalysisProps {
  songPageLocked: boolean;
  analysis: MvSongAnalysis | null;
  analysisLoading: boolean;
  analysisError: string;
  /**
   * Checked together with `analysis`: an object alone isn't shown as findings until this flag is
   * set too.
   */
  hasAnalysisResult: boolean;
  songFacts: readonly SongFact[];
  onAnalyzeSong(): void;
}

/**
 * Limits the chips from the front of the list, so the order in which the instruments arrive
 * decides which are dropped: of twelve, the last four.
 */
const MAX_INSTRUMENTS = 8;
const MAX_MOODS = 10;

export function SongAnalysis({ price, ...props }: SongAnalysisProps & { price: string }) {
  const { t } = useTranslation('aiMvVideo');
  const { analysis, analysisLoading: loading, analysisError, hasAnalysisResult } = props;

  // Loading, an error and findings don't exclude each other here. If the parent keeps an earlier
  // result during a new run, it stays visible below the progress text.
  return (
    <section>
      <p className="mv-step-note">{t('analysis_action_hint')}</p>
      <ActionButton
        primary
        price={price}
        disabled={props.songPageLocked || loading}
        onClick={() => props.onAnalyzeSong()}
      >
        {t(loading ? 'analyzing' : 'analyze_song')}
      </ActionButton>

      {(loading || hasAnalysisResult || analysisError) && (
        <div className="mv-song-analysis">
          <header>
            <p className="mv-song-analysis-kicker">{t('analysis_kicker')}</p>
            <h3>{t('analysis_result_title')}</h3>
          </header>
          {loading && (
            <p className="mv-song-status is-running" role="status">
              {t('analysis_loading')}
            </p>
          )}
          <ErrorLine text={analysisError} />
          {analysis && hasAnalysisResult && <Findings analysis={analysis} facts={props.songFacts} />}
        </div>
      )}
    </section>
  );
}

/**
 * An empty summary is left out with its heading, while an empty description keeps its heading and
 * gets a fallback text. Genres are passed on uncut, unlike instruments and moods.
 */
function Findings({ analysis, facts }: { analysis: MvSongAnalysis; facts: readonly SongFact[] }) {
  const { t } = useTranslation('aiMvVideo');
  return (
    <>
      {analysis.summary && (
        <div>
          <h4>{t('analysis_summary')}</h4>
          <p>{analysis.summary}</p>
        </div>
      )}
      <div>
        <h4>{t('analysis_facts')}</h4>
        <dl className="mv-song-facts">
          {facts.map(({ k: label, v: value }) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
      </div>
      <Chips title={t('analysis_genres')} items={analysis.genres} />
      <Chips title={t('analysis_instruments')} items={analysis.instrument.slice(0, MAX_INSTRUMENTS)} />
      <Chips title={t('analysis_mood_tags')} items={analysis.tags.slice(0, MAX_MOODS)} />
      <div>
        <h4>{t('analysis_description')}</h4>
        <p>{analysis.description || t('analysis_description_fallback')}</p>
      </div>
    </>
  );
}

function Chips({ title, items }: { title: string; items: string[] }) {
  const { t } = useTranslation('aiMvVideo');
  // Duplicates have to go because each text is also the React key. This happens after the caller
  // has cut the list, so eight instruments with one repeated give seven chips. An empty list gives
  // a single chip that says nothing was returned.
  const chips = items.length > 0 ? [...new Set(items)] : [t('not_returned')];
  return (
    <div>
      <h4>{title}</h4>
      <ul className="mv-song-chips">
        {chips.map((chip) => (
          <li key={chip}>{chip}</li>
        ))}
      </ul>
    </div>
  );
}
