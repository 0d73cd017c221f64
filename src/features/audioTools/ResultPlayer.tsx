import type { ComponentProps, ReactNode, Ref } from 'react';
import { ResultAudio } from './ResultAudio';
import './ResultPlayer.css';

interface ResultPlayerProps extends Pick<ComponentProps<'audio'>, 'src' | 'onError'> {
  name: string;
  tag?: ReactNode;
  ref?: Ref<HTMLDivElement>;
}

/** A named result with a player. It has no download button, because the file is in the vault. */
export function ResultPlayer({ name, tag, ref, ...audio }: ResultPlayerProps) {
  return (
    <div ref={ref} className="result-player">
      <strong dir="auto">{name}</strong>
      {tag && <span className="result-player-tag">{tag}</span>}
      <ResultAudio {...audio} name={name} controlsList="nodownload noplaybackrate" preload="metadata" />
    </div>
  );
}
