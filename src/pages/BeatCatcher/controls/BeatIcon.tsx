import { LineIcon } from '@/components/media/LineIcon';

const PATHS = {
  note: 'M9 17V5l10-1.5V15M9 17a3 3 0 1 1-3-3h3m10 1a3 3 0 1 1-3-3h3',
  check: 'm5 12.5 4.5 4.5L19 7.5',
  upload: 'M12 16V4M7 9l5-5 5 5M5 20h14',
  text: 'M5 6h14M5 12h14M5 18h8',
  undo: 'M9 5 4 10l5 5M4 10h10a5 5 0 0 1 0 10h-3',
  replay: 'M4 4v5h5M4.6 9A8 8 0 1 1 4 13',
  previous: 'm15 5-7 7 7 7',
  next: 'm9 5 7 7-7 7',
  close: 'M6 6l12 12M18 6 6 18',
  beats: 'M4 10.5v3M8 7v10M12 4v16M16 8v8M20 11v2',
};

export type BeatIconName = keyof typeof PATHS;

export const BeatIcon = ({ name }: { name: BeatIconName }) => (
  <LineIcon className="beat-icon" strokeWidth={2} path={PATHS[name]} />
);

export const BeatIconButton = (props: { icon: BeatIconName; label: string; onClick: () => void }) => (
  <button type="button" className="beat-round" aria-label={props.label} onClick={props.onClick}>
    <BeatIcon name={props.icon} />
  </button>
);
