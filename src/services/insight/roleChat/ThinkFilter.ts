const OPENING_TAG = '<think>';
const CLOSING_TAG = '</think>';

/** The end of the text if it is an incomplete tag, which the next piece could complete. */
function unfinishedTag(text: string, tag: string): string {
  const tail = text.slice(Math.max(0, text.lastIndexOf('<')));
  return tag.startsWith(tail) ? tail : '';
}

/** Removes a model's reasoning spans from one streamed answer, wherever its pieces are cut. */
export class ThinkFilter {
  private inThink = false;
  private pending = '';

  /** Returns the part of the piece that is to be shown. */
  filter(piece: string): string {
    let rest = this.pending + piece;
    let visible = '';
    for (;;) {
      const tag = this.inThink ? CLOSING_TAG : OPENING_TAG;
      const tagStart = rest.indexOf(tag);
      if (tagStart < 0) {
        this.pending = unfinishedTag(rest, tag);
        return this.inThink ? visible : visible + rest.slice(0, rest.length - this.pending.length);
      }
      if (!this.inThink) visible += rest.slice(0, tagStart);
      this.inThink = !this.inThink;
      rest = rest.slice(tagStart + tag.length);
    }
  }

  /** Call it at the end of the answer. Returns text that was held back as a possible tag. */
  flush(): string {
    const tail = this.inThink ? '' : this.pending;
    this.pending = '';
    return tail;
  }
}
