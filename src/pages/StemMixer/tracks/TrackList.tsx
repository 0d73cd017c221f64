import { useStore } from 'zustand';
import type { StemMixer } from '../store/stemMixer';
import { TrackStrip } from './TrackStrip';
import { useReorder } from './useReorder';
import './TrackList.css';

export function TrackList({ mixer }: { mixer: StemMixer }) {
  const tracks = useStore(mixer.store, (state) => state.tracks);
  const selectedTrackId = useStore(mixer.store, (state) => state.selectedTrackId);
  const { draggedId, targetId, onHandlePress } = useReorder(mixer.edits);

  if (tracks.length === 0) return null;
  return (
    <ul className="mixer-tracks">
      {tracks.map((track) => (
        <TrackStrip
          key={track.id}
          mixer={mixer}
          track={track}
          isSelected={track.id === selectedTrackId}
          isDragged={track.id === draggedId}
          isTarget={track.id === targetId}
          onHandlePress={onHandlePress}
        />
      ))}
    </ul>
  );
}
