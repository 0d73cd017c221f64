import { LineIcon } from '@/components/media/LineIcon';

/** An outline icon in the size and stroke width of the music forms. */
export const FormIcon = ({ path, size = 16 }: { path: string; size?: number }) => (
  <LineIcon path={path} size={size} strokeWidth={1.8} />
);

export const CheckIcon = ({ size }: { size?: number }) => (
  <FormIcon path="m5 12.5 4.5 4.5L19 7.5" size={size} />
);

export const PlusIcon = () => <FormIcon path="M12 5v14M5 12h14" size={13} />;

export const RemoveIcon = () => <FormIcon path="m6 6 12 12M18 6 6 18" size={11} />;

export const ChevronIcon = () => <FormIcon path="m6 9 6 6 6-6" size={18} />;
