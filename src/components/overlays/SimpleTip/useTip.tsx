import { useToast } from '@/lib/react/useToast';
import { TipBubble } from './SimpleTip';

/** A toast in the app's own look: render `tip`, call `showTip`. A new message replaces the shown one. */
export function useTip(durationMs = 2000) {
  const { toast, show, hide } = useToast(durationMs);
  const tip = toast && <TipBubble key={toast.id} message={toast.message} />;
  return { tip, showTip: show, hideTip: hide };
}
