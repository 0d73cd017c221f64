/** An audio element without sound or its own clock: the test sets the position and triggers errors. */
export class FakeAudio extends EventTarget {
  currentTime = 0;
  duration = Number.NaN;
  paused = true;
  ended = false;
  seeking = false;
  error: object | null = null;
  /** Every loaded source, oldest first. */
  readonly sources: string[] = [];
  private source: string | null = null;

  set src(url: string) {
    this.source = url;
    this.sources.push(url);
    this.load();
  }

  getAttribute = () => this.source;

  removeAttribute(): void {
    this.source = null;
  }

  load(): void {
    Object.assign(this, { currentTime: 0, paused: true, ended: false, error: null });
    this.duration = this.source ? 120 : Number.NaN;
  }

  async play(): Promise<void> {
    if (this.error) throw new Error('The element has no supported source.');
    Object.assign(this, { paused: false, ended: false });
    this.emit('playing');
  }

  pause(): void {
    this.paused = true;
    this.emit('pause');
  }

  playTo(seconds: number): void {
    this.currentTime = seconds;
    this.emit('timeupdate');
  }

  finish(): void {
    Object.assign(this, { currentTime: this.duration, paused: true, ended: true });
    this.emit('ended');
  }

  fail(): void {
    this.error = {};
    this.emit('error');
  }

  private emit(type: string): void {
    this.dispatchEvent(new Event(type));
  }
}
