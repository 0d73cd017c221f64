import { useState } from 'react';

const VIBRATION_MS = 20;

/** Shows that a view is being dragged, and vibrates at the start. `callbacks` go into the drag's options. */
export function useDragFeedback() {
  const [isDragging, setDragging] = useState(false);
  return {
    isDragging,
    callbacks: {
      onStart() {
        setDragging(true);
        navigator.vibrate?.(VIBRATION_MS);
      },
      onFinish: () => setDragging(false),
    },
  };
}
