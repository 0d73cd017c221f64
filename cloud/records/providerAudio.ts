import type { Queries } from '../contract';
import type { Owner } from '../requests';
import { requireOwnedRow } from './requireOwnedRow';
import type { SongAudio } from './songAudio';

interface ProviderAudio {
  id: string;
  duration_ms: number;
}

/** Uploads a song to the music provider and returns the ID that jobs refer to it by. */
export async function addProviderAudio(rows: Queries, owner: Owner, audio: SongAudio): Promise<string> {
  await rows.query(
    'insert into provider_audio (user_id, id, duration_ms) values ($1, $2, $3) on conflict do nothing',
    [owner.profileId, audio.hash, audio.durationMs],
  );
  return audio.hash;
}

export const ownProviderAudio = (rows: Queries, owner: Owner, id: string) =>
  requireOwnedRow<ProviderAudio>(rows, 'provider_audio', owner, id, '音频不存在');
