import { LineIcon } from '@/components/media/LineIcon';

const PATHS = {
  play: 'M8 5v14l11-7z',
  pause: 'M9 5v14M15 5v14',
  undo: 'M9 5L4 10l5 5M4 10h9a7 7 0 0 1 7 7v2',
  redo: 'M15 5l5 5-5 5M20 10h-9a7 7 0 0 0-7 7v2',
  fullscreen: 'M4 9V4h5M15 4h5v5M20 15v5h-5M9 20H4v-5',
  'exit-fullscreen': 'M9 4v5H4M20 9h-5V4M15 20v-5h5M4 15h5v5',
  export: 'M12 4v11M7 10l5 5 5-5M5 20h14',
  archive: 'M3 5h18v4H3zM5 9v11h14V9M10 13h4',
  edit: 'M9 6.5a3 3 0 1 1-6 0 3 3 0 0 1 6 0M9 17.5a3 3 0 1 1-6 0 3 3 0 0 1 6 0M8.4 8.3L21 18M8.4 15.7L21 6',
  transition: 'M8 6l6 6-6 6-6-6zM16 6l6 6-6 6',
  subtitle: 'M3 5h18v14H3zM7 11.5h10M9 15.5h6',
  split: 'M12 4v16M7 8l-4 4 4 4M17 8l4 4-4 4',
  stretch: 'M3 12h18M7 8l-4 4 4 4M17 8l4 4-4 4',
  start: 'M6 6v12M18 6v12l-8-6z',
};

export type MvEditorIconName = keyof typeof PATHS;

export function MvEditorIcon({ name }: { name: MvEditorIconName }) {
  return (
    <LineIcon
      path={PATHS[name]}
      size={22}
      filled={name === 'play' || name === 'start'}
      strokeWidth={name === 'pause' ? 3 : 1.7}
    />
  );
}
