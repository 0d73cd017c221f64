import type { CropSnapshot } from '@/features/particles/model/crop';
import type { ParticleParams, StageParams } from '@/features/particles/model/params';

/**
 * The assets that a memo row refers to. The snapshots keep it complete if a shared crop or note is deleted.
 */
export interface MemoItemMetadata {
  image_asset_id?: string;
  audio_asset_id?: string | null;
  text_note_id?: string | null;
  image_crop_id?: string | null;
  particle_preset_id?: string | null;
  particle_params_snapshot?: Partial<ParticleParams>;
  /** Older rows have this in place of the snapshot. */
  particle_params?: Partial<ParticleParams>;
  global_params?: Partial<StageParams> | null;
  crop_snapshot?: CropSnapshot | null;
  /** A JPEG data URL, or empty. */
  cover_image?: string;
  /** Only older rows have it. */
  audio_url?: string;
  duration_ms?: number;
  mime_type?: string;
  bitrate?: number | null;
}

/** A row of `creative_vault_items`. */
export interface CreativeVaultItem {
  id: string;
  /** The owner's profile id, not the auth user id. */
  user_id: string;
  module: string;
  title: string | null;
  body: string | null;
  image_url: string | null;
  metadata: MemoItemMetadata | null;
  created_at: string;
  /** Equal to `created_at` until the row is changed. */
  updated_at: string;
}

export interface VaultMemoPayload {
  module: 'diary' | 'voice';
  title: string | null;
  body: string | null;
  image_url: null;
  metadata: MemoItemMetadata;
  /** When a new memo was written. */
  created_at?: string;
  /** For the first upload: if it has arrived before, the stored memo stays as it is. */
  is_new?: true;
  /** For an edit: refused with 404 if the memo was deleted, and with `TEXT_CHANGED` if its text is another by now. */
  replaced_text?: string;
}
