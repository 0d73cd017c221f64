import { type ComponentProps, useRef, useState } from 'react';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';

interface ResultAudioProps
  extends Pick<ComponentProps<'audio'>, 'src' | 'onError' | 'controlsList' | 'preload'> {
  name: string;
}

/** The player of a generated song. It loads again after a failure as soon as the device is online. */
export function ResultAudio({ name, onError, ...audio }: ResultAudioProps) {
  const player = useRef<HTMLAudioElement>(null);
  const [hasFailed, setFailed] = useState(false);
  // The element itself never tries again.
  useRetryOnWake(hasFailed, () => player.current?.load());
  return (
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
    />
  );
}
