import { useState } from 'react';

const VIBRATION_MS = 20;

/** Lets the user see and feel that a view has come loose. `callbacks` go into the drag's options. */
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
