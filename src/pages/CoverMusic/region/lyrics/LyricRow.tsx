import type { AudioRange } from '@/components/audio/AudioRangeWaveform/range';
import './LyricRow.css';

interface Marker {
  isActive: boolean;
  /** The range that a press sets; null disables the marker. */
  target: AudioRange | null;
}

interface LyricRowProps {
  text: string;
  detail?: string;
  isSelected: boolean;
  isCurrent: boolean;
  start: Marker;
  end: Marker;
  labels: { markStart: string; markEnd: string };
  onRangeChange: (range: AudioRange) => void;
}

export function LyricRow({
  text,
  detail,
  isSelected,
  isCurrent,
  start,
  end,
  labels,
  onRangeChange,
}: LyricRowProps) {
  const marker = ({ isActive, target }: Marker, title: string, sign: string) => (
    <button
      type="button"
      title={title}
      aria-label={`${title}: ${text}`}
      aria-pressed={isActive}
      disabled={!target}
      onClick={() => target && onRangeChange(target)}
    >
      {sign}
    </button>
  );

  return (
    <li className="region-lyric" data-selected={isSelected} aria-current={isCurrent}>
      {marker(start, labels.markStart, start.isActive ? '|▶' : '▶')}
      <span dir="auto">
        {text} {detail && <small>{detail}</small>}
      </span>
      {marker(end, labels.markEnd, end.isActive ? '◀|' : '◀')}
    </li>
  );
}
