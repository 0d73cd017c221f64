import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { StageHead } from '../controls/StageHead';
import { TimeChip } from '../controls/TimeChip';
import { useCenteredRow } from '../controls/useCenteredRow';
import { selectTuneLine } from '../game/polishing';
import { startRehearsal } from '../game/rehearsal';
import { finishPolish } from '../game/scenes';
import { useGame, useGameFields } from '../game/useGame';
import { countLines, plainText } from '../model/lines';
import { starText } from '../model/scoring';
import { LinePanel } from './LinePanel';
import './PolishScene.css';

function LineList() {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { lines, selection } = useGameFields('lines', 'selection');
  return (
    <ol ref={useCenteredRow(selection)} className="beat-lines">
      {lines.map((line, index) => (
        <li key={index}>
          <button
            type="button"
            className={classNames(line.locked && 'is-locked', line.suspect && 'is-suspect')}
            aria-current={index === selection}
            disabled={line.section}
            onClick={() => selectTuneLine(game, index)}
          >
            <TimeChip line={line} />
            <span className="beat-lines-text">{plainText(line)}</span>
            {line.reason && <span className="beat-flag">{t(line.reason)}</span>}
            {!line.section && <span className="beat-stars">{starText(line.conf)}</span>}
          </button>
        </li>
      ))}
    </ol>
  );
}

export function PolishScene() {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { lines, selection, chain } = useGameFields('lines', 'selection', 'chain');
  const { lyrics, locked, syncRate } = countLines(lines);
  const suspects = lines.filter((line) => line.suspect).length;
  const selected = lines[selection];
  return (
    <div className="beat-scene">
      <StageHead progress={`${t('progress')} ${locked}/${lyrics}`} />
      <section className="beat-sync">
        <b>{Math.round(syncRate * 100)}%</b>
        <p>
          <span>
            {t('locked_count')} {locked}/{lyrics}
          </span>
          <span>
            {t('perfect_chain')} {chain}
          </span>
        </p>
        <span className="beat-gauge">
          <i style={{ width: `${syncRate * 100}%` }} />
        </span>
        {suspects > 0 && <small>⚠ {t('suspect_hint', { n: suspects })}</small>}
      </section>
      <LineList />
      {selected?.section === false ? (
        <LinePanel line={selected} />
      ) : (
        <p className="beat-card beat-no-line">{t(selected ? 'tune_empty_section' : 'tune_empty_pick')}</p>
      )}
      <footer className="beat-actions" data-bottom-bar>
        <button type="button" className="button" onClick={() => startRehearsal(game)}>
          {t('rehearsal_preview')}
        </button>
        <button
          type="button"
          className="button button--primary"
          disabled={locked < lyrics}
          onClick={() => finishPolish(game)}
        >
          {t('finish')}
        </button>
      </footer>
    </div>
  );
}
