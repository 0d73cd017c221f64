/**
 * Describes the road: the size of the board, the nodes along it and the curves between them. The
 * order of the array is the order of the walk, and segments, numbered texts and the journey's
 * state all refer to a node by its index, so inserting one shifts them all. Coordinates count in
 * board units, which the SVG takes as its viewBox and the steps turn into percentages.
 */
export const BOARD_WIDTH = 420;
export const BOARD_HEIGHT = 1738;

export const CATEGORY_COLORS = {
  start: '#1f7d70',
  create: '#cf5a2b',
  cover: '#a8431d',
  sync: '#7a5577',
  publish: '#1f7d70',
  milestone: '#e2a01c',
  collection: '#155a50',
  reward: '#e2a01c',
};

export interface JourneyNode {
  category: keyof typeof CATEGORY_COLORS;
  /**
   * The page uses the icon as the React key of a step, so no two nodes may share one.
   */
  icon: 'start' | 'note' | 'cover' | 'lyrics' | 'publish' | 'flame' | 'list' | 'heart' | 'trophy';
  card: 'plain' | 'note' | 'fan' | 'lrc' | 'tag' | 'blaze' | 'cassette' | 'seal' | 'pennant';
  /** In board units. */
  x: number;
  y: number;
  goal?: string;
  route?: string;
}

const vaultGuide = (guide: string) => `/archive?expand=music&guide=${guide}`;

export const journeyNodes: readonly JourneyNode[] = [
  { category: 'start', icon: 'start', card: 'plain', x: 210, y: 80 },
  { category: 'create', icon: 'note', card: 'note', x: 110, y: 258, route: '/music-studio' },
  { category: 'cover', icon: 'cover', card: 'fan', x: 310, y: 436, route: vaultGuide('cover') },
  { category: 'sync', icon: 'lyrics', card: 'lrc', x: 174, y: 654, route: '/beat-catcher?from=journey' },
  { category: 'publish', icon: 'publish', card: 'tag', x: 110, y: 872, route: '/publish-work?type=music' },
  {
    category: 'milestone',
    icon: 'flame',
    card: 'blaze',
    x: 310,
    y: 1050,
    goal: '🔥 1000',
    route: '/music-mv?guide=firepower',
  },
  { category: 'collection', icon: 'list', card: 'cassette', x: 110, y: 1228, route: vaultGuide('playlist') },
  {
    category: 'milestone',
    icon: 'heart',
    card: 'seal',
    x: 310,
    y: 1406,
    goal: '⭐ 100',
    route: vaultGuide('subscribe'),
  },
  { category: 'reward', icon: 'trophy', card: 'pennant', x: 210, y: 1584 },
];

/**
 * The walk has to end at this index for a replay to claim the reward.
 */
export const REWARD_INDEX = journeyNodes.length - 1;

/** The road from a node to the next one; empty beyond the last. */
export function segmentPath(index: number): string {
  const from = journeyNodes[index];
  const to = journeyNodes[index + 1];
  // The road asks for segments past the end when the last nodes are reached, and an empty path
  // draws nothing.
  if (!from || !to) return '';
  // Both control points lie at half height, straight below the start and above the end. The curve
  // thus leaves and arrives vertically, and neighbouring segments join without a kink. Segment 0
  // is M210 80 C210 169 110 169 110 258.
  const middleY = (from.y + to.y) / 2;
  return `M${from.x} ${from.y} C${from.x} ${middleY} ${to.x} ${middleY} ${to.x} ${to.y}`;
}
