import { LineIcon } from './LineIcon';

export const BackIcon = ({ size = 22 }: { size?: number }) => (
  <LineIcon size={size} strokeWidth={1.8} path="m15 5-7 7 7 7" />
);
