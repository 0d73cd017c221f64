import { useTranslation } from 'react-i18next';
import { useSubmission } from '@/components/overlays/useSubmission';
import { BeatIcon } from '../controls/BeatIcon';
import { copyLrc, downloadLrc, lrcText } from '../game/result';
import { backToTune } from '../game/scenes';
import type { GameState } from '../game/state';
import { useGame, useGameFields, useGameValue } from '../game/useGame';
import { countLines } from '../model/lines';
import { GLOBAL_OFFSET_MS, runsBackwards } from '../model/lrc';
import { resultRank } from '../model/scoring';
import './ResultScene.css';

/** Why a platform song didn't get the times of a recorded game. */
const refusalKey = ({ record, lines }: GameState) => {
  if (record === 'timed') return 'already_timed';
  return runsBackwards(lines, GLOBAL_OFFSET_MS) ? 'times_run_backwards' : 'lines_differ';
};

/** A platform song's timing goes to the server; it is offered as a file only when the song didn't get it. */
function Outcome() {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { platformSong, record } = useGameFields('platformSong', 'record');
  const lrc = useGameValue(lrcText);
  const refusal = useGameValue(refusalKey);
  const { isSubmitting, submit } = useSubmission(game.toast, () => t('toast_lrc_download_failed'));
  if (platformSong && record === 'posting') return null;
  if (platformSong && record === 'applied') {
    return (
      <section className="beat-card beat-task-complete">
        <BeatIcon name="check" />
        <h2>{t('task_complete_title')}</h2>
        <p>{t('task_complete_desc')}</p>
      </section>
    );
  }
  return (
    <section className="beat-card beat-export">
      {platformSong && record !== 'none' && <p>{t(refusal)}</p>}
      <h2>{t('lrc_preview')}</h2>
      <pre>{lrc}</pre>
      <div className="beat-actions" data-bottom-bar>
        <button type="button" className="button" onClick={() => copyLrc(game)}>
          {t('copy')}
        </button>
        <button
          type="button"
          className="button button--primary"
          disabled={isSubmitting}
          onClick={() => submit(() => downloadLrc(game))}
        >
          {t('download_lrc')}
        </button>
      </div>
    </section>
  );
}

export function ResultScene() {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { lines, score, maxCombo } = useGameFields('lines', 'score', 'maxCombo');
  const { syncRate, lyrics } = countLines(lines);
  const { rank, labelKey } = resultRank(syncRate, maxCombo, lyrics);
  const figures = [
    [t('total_score'), score],
    [t('sync_rate'), `${Math.round(syncRate * 100)}%`],
    [t('max_combo'), maxCombo],
  ];
  return (
    <div className="beat-scene beat-result">
      <p className="beat-result-clear">{t('result_clear')}</p>
      <b className="beat-rank">{rank}</b>
      <h1>{t(labelKey)}</h1>
      <dl className="beat-card">
        {figures.map(([label, value]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      <Outcome />
      <button type="button" className="button" data-bottom-bar onClick={() => backToTune(game)}>
        {t('back_to_tune')}
      </button>
    </div>
  );
}
