import { LineIcon } from '@/components/media/LineIcon';

const Icon = ({ path, size }: { path: string; size: number }) => (
  <LineIcon path={path} size={size} strokeWidth={1.8} />
);

export const ClockIcon = () => <Icon size={14} path="M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18Zm0 4v5l3 2" />;
export const SendIcon = () => <Icon size={20} path="M12 19V5m-6 6 6-6 6 6" />;
