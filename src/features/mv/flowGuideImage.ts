/*
 * Resolves the public URL of one WebP image once, on import.
 */
import { publicAssetUrl } from '@/services/media/deviceFiles/publicAssets';

export const MV_FLOW_GUIDE_IMAGE = publicAssetUrl('assets/music-mv-creation-flow.webp');
