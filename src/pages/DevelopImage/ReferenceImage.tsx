import { useResolvedUrl } from '@/lib/react/useResolvedUrl';
import { type Reference, referenceUrl } from './references';

export function ReferenceImage({ reference }: { reference: Reference }) {
  const url = useResolvedUrl(reference.key, () => referenceUrl(reference));
  return <img src={url ?? undefined} alt="" />;
}
