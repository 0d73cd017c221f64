import { type ComponentProps, type ReactNode, useRef, useState } from 'react';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import './ResultPlayer.css';

interface ResultPlayerProps extends Pick<ComponentProps<'audio'>, 'src' | 'onError'> {
  name: string;
  tag?: ReactNode;
}

/** A named result with a player. It has no download button, because the file is in the vault. */
export function ResultPlayer({ name, tag, onError, ...audio }: ResultPlayerProps) {
  const player = useRef<HTMLAudioElement>(null);
  const [hasFailed, setFailed] = useState(false);
  // The element itself never tries again.
  useRetryOnWake(hasFailed, () => player.current?.load());
  return (
    <div className="result-player">
      <strong dir="auto">{name}</strong>
      {tag && <span className="result-player-tag">{tag}</span>}
      <audio
        {...audio}
        ref={player}
        onError={(event) => {
          setFailed(true);
          onError?.(event);
        }}
        onLoadedMetadata={() => setFailed(false)}
        onPlay={(event) => takeAudioFocus(event.currentTarget)}
        aria-label={name}
        controls
        controlsList="nodownload noplaybackrate"
        preload="metadata"
      />
    </div>
  );
}
