import { useEffect } from 'react';
import { createPortal } from 'react-dom';
import { useLatest } from '@/lib/react/useLatest';
import './SimpleTip.css';

export interface SimpleTipProps {
  message: string;
  visible: boolean;
  /** Milliseconds until `onClose` is called. */
  duration?: number;
  onClose: () => void;
}

/** A short message in the middle of the screen that disappears by itself. */
export function SimpleTip({ message, visible, duration = 2000, onClose }: SimpleTipProps) {
  const onCloseNow = useLatest(onClose);
  useEffect(() => {
    if (!visible) return;
    const timer = setTimeout(() => onCloseNow.current(), duration);
    return () => clearTimeout(timer);
  }, [visible, duration, onCloseNow]);

  return visible ? <TipBubble message={message} /> : null;
}

export function TipBubble({ message }: { message: string }) {
  return createPortal(
    <div className="simple-tip" role="status">
      {message}
    </div>,
    document.body,
  );
}
