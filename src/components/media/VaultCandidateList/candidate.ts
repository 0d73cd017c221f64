/** One vault item that a creation page offers as input. */
export interface VaultCandidate {
  id: string;
  type: 'music' | 'playlist' | 'image' | 'mv';
  title: string;
  info?: string;
  mediaUrl?: string;
  coverUrl?: string;
  /** Width and height, as "16:9". */
  aspectRatio?: string;
  cardAspectRatio?: string;
  duration?: string;
  typeBadge?: string;
  selectable?: boolean;
  selected?: boolean;
  selectionBadge?: string;
  cornerBadge?: string;
  fallbackLabel?: string;
  disabledReason?: string;
}
