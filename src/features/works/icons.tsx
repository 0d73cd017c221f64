/*
 * Line icons for the works pages, each a fixed path and size handed to the shared `LineIcon`.
 */
import { LineIcon } from '@/components/media/LineIcon';

export const BinIcon = () => <LineIcon path="M4 7h16M9 7V4h6v3M6 7l1 13h10l1-13M10 11v5M14 11v5" size={16} />;

export const DiskIcon = () => <LineIcon path="M4 4h12l4 4v12H4ZM8 4v5h6M8 20v-6h8v6" size={16} />;

export const BubbleIcon = () => (
  <LineIcon path="M12 4a8 8 0 1 1-4 14.9L4 20l1.1-4A8 8 0 0 1 12 4Z" size={22} />
);

export const ShareIcon = () => (
  <LineIcon path="M13.5 4.5 21 11.5l-7.5 7v-4c-4.5 0-7.5 1.2-10 4.5.5-6 3.5-10 10-10.5Z" size={22} />
);

/**
 * The strokes are only 0.01 long, so the dots get their size from the stroke width.
 */
export const DotsIcon = () => <LineIcon path="M5 12h.01M12 12h.01M19 12h.01" size={22} strokeWidth={3.4} />;
