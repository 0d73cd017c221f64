import { ErrorLine } from '@/components/controls/ErrorLine';
import './PinnedErrorLine.css';

/** Stays visible while scrolling, since the action that failed may be far down the list. */
export function PinnedErrorLine({ text }: { text: string }) {
  return <ErrorLine text={text} className="mv-pinned-error" />;
}
