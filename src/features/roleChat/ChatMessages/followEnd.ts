/** Scroll positions are fractional, but heights are rounded. */
const AT_END_WITHIN_PX = 2;

/**
 * Keeps the end of a list in view while its last item grows or the keyboard or the divider resizes the list.
 * A reader who has scrolled up stays there until the next item is added. Returns a cleanup function.
 */
export function followEnd(list: HTMLElement): () => void {
  const content = list.firstElementChild!;
  let isFollowing = true;
  let top = 0;
  let itemCount = 0;

  function scrolled(): void {
    const isAtEnd = list.scrollTop + list.clientHeight >= list.scrollHeight - AT_END_WITHIN_PX;
    // When the event for a scroll to the end fires, the content may have grown again.
    isFollowing = isAtEnd || (isFollowing && list.scrollTop >= top);
    top = list.scrollTop;
  }

  // Markdown is added to the page only after the render, so this watches the sizes.
  const sizes = new ResizeObserver(() => {
    isFollowing ||= content.childElementCount > itemCount;
    itemCount = content.childElementCount;
    if (isFollowing) list.scrollTo({ top: list.scrollHeight });
  });
  sizes.observe(list);
  sizes.observe(content);
  list.addEventListener('scroll', scrolled);
  return () => {
    sizes.disconnect();
    list.removeEventListener('scroll', scrolled);
  };
}
