import { useToast } from '@/lib/react/useToast';
import { TipBubble } from './SimpleTip';

/** A toast in the app's style: render `tip` and call `showTip`. A new message replaces the current one. */
export function useTip(durationMs = 2000) {
  const { toast, show, hide } = useToast(durationMs);
  const tip = toast && <TipBubble key={toast.id} message={toast.message} />;
  return { tip, showTip: show, hideTip: hide };
}
