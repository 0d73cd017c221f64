/*
 * Line drawings for the image tools, both on `LineIcon` with the same size and stroke so that they
 * match.
 */
import { LineIcon } from '@/components/media/LineIcon';

export const UploadIcon = () => (
  <LineIcon
    size={20}
    strokeWidth={1.5}
    path="M12 16V4m-4.5 4.5L12 4l4.5 4.5M4 15v3a2 2 0 0 0 2 2h12a2 2 0 0 0 2-2v-3"
  />
);

export const ImageIcon = () => (
  <LineIcon
    size={20}
    strokeWidth={1.5}
    path="M6 4h12a2 2 0 0 1 2 2v12a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2Zm-2 13 5-5 4 4 2-2 5 4M15.5 8.5h.01"
  />
);
