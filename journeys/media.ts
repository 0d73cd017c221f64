/** Init scripts for journeys that record or draw. They run in the page, before the app. */

declare global {
  /** Counts what the page has opened and not released. Needs `watchResources`. */
  function heldResources(): { microphones: number; webGlContexts: number; objectUrls: number };
}

/**
 * On a busy machine a recorder may get no data for seconds, so its stop is delayed until it has delivered
 * some.
 */
export function recordEnoughBeforeStopping(): void {
  const enoughSlices = 4;
  const { start, stop } = MediaRecorder.prototype;
  MediaRecorder.prototype.start = function (timeSliceMs) {
    let slices = 0;
    const filled = new Promise<void>((resolve) => {
      this.addEventListener('dataavailable', ({ data }) => {
        if (data.size > 0 && ++slices >= enoughSlices) resolve();
      });
    });
    this.stop = () => void filled.then(() => stop.call(this));
    start.call(this, timeSliceMs);
  };
}

export function watchResources(): void {
  const streams: MediaStream[] = [];
  const { getUserMedia } = MediaDevices.prototype;
  MediaDevices.prototype.getUserMedia = async function (constraints) {
    const stream = await getUserMedia.call(this, constraints);
    streams.push(stream);
    return stream;
  };

  const contexts = new Set<WebGL2RenderingContext>();
  const { createProgram } = WebGL2RenderingContext.prototype;
  WebGL2RenderingContext.prototype.createProgram = function () {
    contexts.add(this);
    return createProgram.call(this);
  };

  const urls = new Set<string>();
  const { createObjectURL, revokeObjectURL } = URL;
  URL.createObjectURL = (source) => {
    const url = createObjectURL(source);
    urls.add(url);
    return url;
  };
  URL.revokeObjectURL = (url) => {
    urls.delete(url);
    revokeObjectURL(url);
  };

  globalThis.heldResources = () => ({
    microphones: streams.filter(({ active }) => active).length,
    webGlContexts: [...contexts].filter((context) => !context.isContextLost()).length,
    objectUrls: urls.size,
  });
}
