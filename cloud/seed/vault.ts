import type { Queries } from '../contract';
import { tuneSeed } from '../media/tunes/style';
import { clipPosterUrl, clipUrl, coverUrl, tuneUrl } from '../media/urls';
import { addVaultMv, type VaultMv } from '../records/vaultMvs';
import { addVaultSong, addVaultStemGroup, type VaultSong } from '../records/vaultSongs';

const HOUR_MS = 3600_000;
const SONG_SECONDS = 48;
const CLIP_SECONDS = 5;

type Song = [
  title: string,
  status: VaultSong['status'],
  scene: string,
  genre: string,
  moods: string[],
  bpm: number,
];

const songs: Song[] = [
  ['雨停之前', 'pending', 'umbrella-street-rain', 'Lo-Fi', ['Rainy', 'Gentle'], 78],
  ['写给夏天的信', 'saved', 'letter-flowers-day', 'Pop', ['Hopeful', 'Seaside'], 112],
  ['山谷回声', 'saved', 'deer-summit-dawn', 'Folk', ['Peaceful'], 84],
  ['Northern Lights', 'saved', 'portrait-aurora', 'Ambient', ['Dreamy', 'Ethereal'], 70],
];

type Mv = [title: string, category: VaultMv['category'], scene: string, ratio: string, metadata: object];

const mvs: Mv[] = [
  [
    '写给夏天的信 MV',
    'mv_works',
    'bicycle-sea-day',
    '16:9',
    { source_audio_title: '写给夏天的信', video_model: 'kling-3.0' },
  ],
  [
    '山谷回声 歌词版',
    'mv_works',
    'person-mountains-dawn',
    '9:16',
    { mv_asset_type: 'lyrics_video', layout: 'layout_3' },
  ],
  ['镜头一 · 夜色', 'mv_materials', 'cat-rooftop-night', '16:9', { mv_asset_type: 'storyboard_video_clip' }],
];

/** Temporary, so that they take up no capacity. */
const extraSong = (index: number): Song => [`即兴 ${index + 1}`, 'pending', 'idea', 'Pop', ['Hopeful'], 96];

/** Fills a vault with some items of every kind: saved and temporary songs, a stem group, MVs and a clip. */
export async function fillVault(
  rows: Queries,
  profileId: string,
  now: number,
  extraSongs = 0,
): Promise<void> {
  const allSongs = [...songs, ...Array.from({ length: extraSongs }, (_, index) => extraSong(index))];
  for (const [index, [title, status, scene, genre, moods, bpm]] of allSongs.entries()) {
    const metadata = {
      module_source: 'ai_music_generation',
      duration_ms: SONG_SECONDS * 1000,
      cover_image: coverUrl(`${scene}-vault-${index}`),
      genre,
      moods,
      bpm,
      time_sig: '4/4',
      is_instrumental: true,
    };
    const audioUrl = tuneUrl(tuneSeed({ genres: [genre], moods, bpm }, `vault-${index}`), SONG_SECONDS);
    const createdAt = now - Math.min(index, songs.length) * HOUR_MS;
    await addVaultSong(rows, profileId, { title, status, audioUrl, metadata }, createdAt);
  }

  const stems = ['vocals', 'drums', 'bass'].map((stem) => ({
    stem,
    audioUrl: tuneUrl(tuneSeed({ part: stem }, 'seaside'), SONG_SECONDS),
  }));
  const group = { title: '海边的下午', stems, metadata: { duration_ms: SONG_SECONDS * 1000 } };
  await addVaultStemGroup(rows, profileId, group, now - songs.length * HOUR_MS);

  for (const [index, [title, category, scene, ratio, facts]] of mvs.entries()) {
    const seed = `${scene}-vault-mv`;
    const mv = {
      category,
      title,
      videoUrl: clipUrl(seed, CLIP_SECONDS, ratio),
      posterUrl: clipPosterUrl(seed, ratio),
      metadata: { ...facts, aspect_ratio: ratio, duration_seconds: CLIP_SECONDS },
    };
    await addVaultMv(rows, profileId, mv, now - index * HOUR_MS);
  }
}
