/*
 * Renders the text card of a journey node: a title whose letters start their animation one after
 * another, a description, an optional goal and an ornament chosen by the kind of card. Texts are
 * found by the node's index, so the order of the nodes and the numbered text keys must agree.
 */
import { useTranslation } from 'react-i18next';
import type { TextKey } from '@/texts/keys';
import { JourneyIcon } from './JourneyIcon';
import { BOARD_WIDTH, type JourneyNode } from './journeyNodes';
import './JourneyCard.css';

const LYRIC_STAMPS = ['00:12', '00:25', '00:38'];
/**
 * The letter at position 4 starts after 0.22 + 0.05 * 4 = 0.42 seconds.
 */
const FIRST_LETTER_DELAY_S = 0.22;
const LETTER_DELAY_S = 0.05;

/**
 * Side cards lie towards the middle of the board, where there is room: at a width of 420, a node
 * at x 310 gets its card on the left and one at 110 on the right.
 */
function sideOf({ category, x }: JourneyNode): string {
  if (category === 'reward') return 'below';
  return x > BOARD_WIDTH / 2 ? 'left' : 'right';
}

function Ornament({ card }: Pick<JourneyNode, 'card'>) {
  const { t } = useTranslation('musicJourney');
  switch (card) {
    case 'fan':
      return (
        <div className="mj-frames">
          <i />
          <i />
          <i />
        </div>
      );
    case 'lrc':
      return LYRIC_STAMPS.map((stamp) => (
        <div key={stamp} className="mj-lyric">
          {stamp}
        </div>
      ));
    case 'blaze':
      return (
        <div className="mj-firepower">
          <JourneyIcon name="flame" />
          <b>{t('stat_flame')}</b> {t('stat_flame_label')}
        </div>
      );
    case 'cassette':
    case 'seal':
      return (
        <div className={card === 'seal' ? 'mj-ribbons' : 'mj-reels'}>
          <i />
          <i />
        </div>
      );
    default:
      return null;
  }
}

export function JourneyCard({ node, index }: { node: JourneyNode; index: number }) {
  const { t } = useTranslation('musicJourney');
  // The cast is needed because the key is built at run time. The compiler can't notice a missing
  // text, so a new node needs its title and description added by hand.
  const title = t(`node_${index}_title` as TextKey<'musicJourney'>);
  // The heading carries the whole title as its label, since its letters are separate elements.
  return (
    <div className={`mj-card mj-card--${sideOf(node)} mj-card--${node.card}`}>
      <h2 aria-label={title}>
        {[...title].map((letter, position) => (
          <span
            key={position}
            style={{ animationDelay: `${FIRST_LETTER_DELAY_S + LETTER_DELAY_S * position}s` }}
          >
            {letter}
          </span>
        ))}
      </h2>
      <p>{t(`node_${index}_desc` as TextKey<'musicJourney'>)}</p>
      {node.goal && <p className="mj-goal">{node.goal}</p>}
      <Ornament card={node.card} />
    </div>
  );
}
