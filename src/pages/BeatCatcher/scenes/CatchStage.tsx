import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { TextDialog } from '../controls/TextDialog';
import { saveLineText } from '../game/catching';
import { useGame, useGameFields } from '../game/useGame';
import { plainText } from '../model/lines';
import { formatLrcStamp } from '../model/lrc';
import './CatchStage.css';

const NEIGHBOURS = 2;

function LineEditor({ index, onClose }: { index: number; onClose: () => void }) {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const [savedText] = useState(game.get().lines[index]?.text ?? '');
  const [draft, setDraft] = useState(savedText);
  return (
    <TextDialog
      title={t('current_lyric_editor_title')}
      hint={t('current_lyric_editor_sub')}
      value={draft}
      savedValue={savedText}
      field={{ rows: 3, autoFocus: true }}
      onChange={setDraft}
      onSave={() => {
        saveLineText(game, index, draft);
        onClose();
      }}
      onClose={onClose}
    />
  );
}

/** The lines just caught, the one to catch, and those to come. */
export function CatchStage() {
  const { t } = useTranslation('beatCatcher');
  const game = useGame();
  const { lines, current, floatingPoints } = useGameFields('lines', 'current', 'floatingPoints');
  const [editing, setEditing] = useState(false);
  const line = lines[current];
  const numbered = lines.map((each, index) => ({ ...each, index }));
  const caught = numbered.filter(({ index, captureTime }) => index <= current && captureTime !== null);
  const upcoming = numbered.slice(current + 1, current + 1 + NEIGHBOURS);
  const lastCatch = floatingPoints.at(-1)?.id;

  function edit(): void {
    game.audio.pause();
    setEditing(true);
  }

  return (
    <div className="beat-stage">
      <div className="beat-stage-caught">
        {caught.slice(-NEIGHBOURS).map(({ index, text, captureTime }) => (
          <p key={index}>
            <span>✓ {text}</span>
            <time className="beat-stamp">{formatLrcStamp(captureTime ?? 0)}</time>
          </p>
        ))}
      </div>
      <button
        type="button"
        className={classNames('beat-stage-line', line?.section && 'is-section')}
        aria-label={t('edit_current_lyric')}
        disabled={!line || line.section}
        onClick={edit}
      >
        {line?.text ?? t('all_caught')}
        {lastCatch && <i key={lastCatch} className="beat-flash" />}
      </button>
      <div className="beat-stage-upcoming">
        {upcoming.map((next) => (
          <p key={next.index}>{next.section ? `【${plainText(next)}】` : next.text}</p>
        ))}
        {upcoming.length === 0 && <p>{t(line ? 'hint_last_line' : 'hint_to_tune')}</p>}
      </div>
      {floatingPoints.map(({ id, points, hyped, left, top }) => (
        <b key={id} className={classNames('beat-points', hyped && 'is-hyped')} style={{ left, top }}>
          +{points}
        </b>
      ))}
      {editing && <LineEditor index={current} onClose={() => setEditing(false)} />}
    </div>
  );
}
