let locks = 0;
let overflowBefore = '';

/** Keeps the page from scrolling under overlays, which may close in any order: the last one unlocks it. */
export function lockScroll(): () => void {
  if (locks === 0) {
    overflowBefore = document.body.style.overflow;
    document.body.style.overflow = 'hidden';
  }
  locks += 1;
  let held = true;
  return () => {
    if (!held) return;
    held = false;
    locks -= 1;
    if (locks === 0) document.body.style.overflow = overflowBefore;
  };
}
