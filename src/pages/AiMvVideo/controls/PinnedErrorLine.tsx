import { ErrorLine } from '@/components/controls/ErrorLine';
import './PinnedErrorLine.css';

/** Stays in view, since the action that failed may lie far down the list. */
export function PinnedErrorLine({ text }: { text: string }) {
  return <ErrorLine text={text} className="mv-pinned-error" />;
}
