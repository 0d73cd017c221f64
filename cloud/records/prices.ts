import type { ImageQueue } from '@/services/media/model/imageQueues';

/** Points for one unit of each paid action. */
export const unitPoints = {
  'music.generate': 10,
  'music.generate.m2': 20,
  'music.generate.m2.minimax': 15,
  'music.lyrics.v1': 2,
  'music.lyrics.v2': 4,
  'music.lyrics.timestamp': 3,
  'music.cover.generate.f1': 12,
  'music.cover.generate.f2': 18,
  'music.region.edit': 8,
  'music.track.generate': 8,
  'audio.export': 2,
  'audio.separate': 10,
  'image.cover.generate': 5,
  'image.develop.generate': 5,
  'mv.audio.analyze': 5,
  'mv.script.generate': 10,
  'mv.script.regenerate': 5,
  'mv.character.regenerate': 5,
  'mv.scene.regenerate': 5,
  'mv.storyboard.generate': 8,
  'mv.video.clip.generate': 30,
  'mv.simple.generate': 20,
  'mv.vidu.video': 20,
  'mv.vidu.film': 50,
  'mv.vidu.prompts': 2,
} as const;

export type ActionKey = keyof typeof unitPoints;

/** Points for one image of each queue. */
export const imageQueuePoints: Record<ImageQueue, number> = {
  'VESARO-image-2': 5,
  'VESARO-image-2-2K': 8,
  'VESARO-image-2-4K': 12,
  'VESARO-banana-2': 6,
  'VESARO-banana-pro-1K': 10,
  'VESARO-banana-pro-2K': 14,
  'VESARO-banana-pro-4K': 20,
};
