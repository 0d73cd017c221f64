import { publicAssetUrl } from '@/services/media/deviceFiles/publicAssets';
import { LEGACY_MV_TYPES, MV_TYPES, type MvTypeRecord } from '@/services/mv/model/mvTypes';
import { type MvTextKey, mvText } from '../store/texts';

export function localizeMvType(type: MvTypeRecord, t: (key: MvTextKey) => string = mvText) {
  return {
    id: type.id,
    tone: type.tone,
    cover: publicAssetUrl(type.coverPath),
    title: t(type.titleKey),
    english: t(type.englishKey),
    desc: t(type.descKey),
    detail: t(type.detailKey),
    tags: type.tagKeys.map((key) => t(key)),
  };
}

export type MvType = ReturnType<typeof localizeMvType>;

/** The `mv_type` of the generation requests, in the user's language; null for an unknown id. */
export function mvTypeForRequest(id: string) {
  const type = [...MV_TYPES, ...LEGACY_MV_TYPES].find((candidate) => candidate.id === id);
  if (!type) return null;
  const { title, desc, detail, tags } = localizeMvType(type);
  return { id, title, desc, detail, tags };
}
