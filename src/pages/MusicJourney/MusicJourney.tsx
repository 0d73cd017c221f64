/*
 * Lays out the journey page and turns the state from useJourney into what each step shows. Steps
 * can be entered, and a replay started, only at rest: after the intro and while no walk runs. The
 * stage and the effects find the board, header, nodes and decor by their class names under the
 * root, so these names are more than styling and must change in both places.
 */
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { classNames } from '@/lib/dom/classNames';
import { JourneyRoad } from './JourneyRoad';
import { JourneyStep, type StepState } from './JourneyStep';
import { journeyNodes } from './journeyNodes';
import { useJourney } from './useJourney';
import './MusicJourney.css';

/**
 * Each value is also a React key, so no two may be equal. The intro picks out the first two of
 * these elements by position.
 */
const DECOR_TOP_PERCENTS = [9, 17, 27, 38, 49, 60, 73];

export default function MusicJourney() {
  const { t } = useTranslation('musicJourney');
  const navigate = useNavigate();
  const { rootRef, current, ready, walking, claimed, claimReward, replay } = useJourney();
  const isResting = ready && !walking;

  // All nodes are locked during the intro. Afterwards, with current at 3, nodes 0 to 2 are done, 3
  // is to do and the rest are locked. Claiming the reward turns the current node to done as well.
  function stateOf(index: number): StepState {
    if (!ready || index > current) return 'locked';
    return index < current || claimed ? 'done' : 'todo';
  }

  // Only the start and the reward have no route, and the start shows no button, so a call without
  // a route comes from the reward.
  const enter = (route?: string) => (route ? navigate(route) : claimReward());

  return (
    <div ref={rootRef} className={classNames('music-journey', !ready && 'mj-intro')}>
      <div className="mj-wash" />
      <main className="mj-board">
        {DECOR_TOP_PERCENTS.map((top) => (
          <i key={top} className="mj-decor" style={{ top: `${top}%` }} />
        ))}
        <header className="mj-header">
          <small>{t('brand')}</small>
          <h1>
            {t('brand_title')}
            <em>{t('brand_title_em')}</em>
          </h1>
          <p>{t('subtitle')}</p>
          <span aria-hidden="true">{t('rule_glyph')}</span>
        </header>
        <div className="mj-stage">
          <JourneyRoad current={current} isResting={isResting} />
          <ol>
            {journeyNodes.map((node, index) => (
              <JourneyStep
                key={node.icon}
                node={node}
                index={index}
                state={stateOf(index)}
                onEnter={isResting ? () => enter(node.route) : undefined}
              />
            ))}
          </ol>
        </div>
      </main>
      <div className="mj-controls" data-bottom-bar>
        <button type="button" onClick={() => navigate('/discover-v2')}>
          {t('back')}
        </button>
        <button
          type="button"
          className={classNames('mj-replay', claimed && 'mj-done-all')}
          disabled={!isResting}
          onClick={replay}
        >
          {t('replay')}
        </button>
      </div>
    </div>
  );
}
