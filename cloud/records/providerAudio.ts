import type { Queries } from '../contract';
import type { Owner } from '../requests';
import { requireOwnedRow } from './requireOwnedRow';
import type { SongAudio } from './songAudio';

interface ProviderAudio {
  id: string;
  duration_ms: number;
  url: string;
}

/** Uploads a song to the music provider and returns the ID that jobs refer to it by. */
export async function addProviderAudio(
  rows: Queries,
  owner: Owner,
  audio: SongAudio,
  url: string,
): Promise<string> {
  await rows.query(
    `insert into provider_audio (user_id, id, duration_ms, url) values ($1, $2, $3, $4)
      on conflict (user_id, id) do update set url = excluded.url`,
    [owner.profileId, audio.hash, audio.durationMs, url],
  );
  return audio.hash;
}

export const ownProviderAudio = (rows: Queries, owner: Owner, id: string) =>
  requireOwnedRow<ProviderAudio>(rows, 'provider_audio', owner, id, '音频不存在');
