/**
 * Simulates the shell of an Android phone or an iPhone: the real bridge library detects it in the page, reports
 * its platform and sends every plugin call here.
 *
 * - In a journey: `openPhone({ shell: answers, system: 'ios' })`, later
 *   `page.evaluate(() => phoneShell.fire('App.backButton', { canGoBack: false }))`.
 * - In a browser test, before anything that loads the bridge: `simulatePhoneShell(answers, 'ios')`, then
 *   `await import('./subject')`, since static imports would run first.
 *
 * The keys of the answers are "Plugin.method": `{ 'VesaroMarket.open': { refuses: 'no market' } }`. The plugins
 * that the app needs at its start answer like the real ones: lifecycle, in-app browser, secure store, live update.
 * Any other call without an answer is refused as not implemented.
 *
 * An iPhone's web view has no downloads: links with `download` and "blob:" addresses do nothing. It has a share
 * sheet, which opens only within five seconds of a real tap, and then answers as "navigator.share" does here:
 * `{ 'navigator.share': { refuses: 'closed', code: 'AbortError' } }`. Its calls list the shared files by name,
 * type and size.
 */
export type PhoneSystem = 'android' | 'ios';

export interface PluginAnswer {
  /**
   * The plugin's result. In the page it may be a function of the call's options; if it throws, the call is
   * refused.
   */
  gives?: unknown;
  refuses?: string;
  /** The error code of a refusal. */
  code?: string;
  afterMs?: number;
}

export type PluginAnswers = Record<string, PluginAnswer>;

export interface PhoneShell {
  answer(call: string, answer: PluginAnswer): void;
  /** The options of all calls so far, oldest first. */
  calls(call: string): Record<string, unknown>[];
  /**
   * For example 'App.backButton' with `{ canGoBack }`, 'App.appUrlOpen' with `{ url }`, 'App.appStateChange'
   * with `{ isActive }`.
   */
  fire(event: string, data?: object): void;
  /** Whether the app has subscribed to the event. */
  listens(event: string): boolean;
}

declare global {
  var phoneShell: PhoneShell;
}

/** Runs in the page, where a journey injects it as text, so it can't refer to anything outside its body. */
export function simulatePhoneShell(answers: PluginAnswers = {}, system: PhoneSystem = 'android'): PhoneShell {
  type Options = Record<string, unknown>;
  type Listener = { id: string; event: string; callback: (data: unknown) => void };

  const calls: { call: string; options: Options }[] = [];
  const listeners: Listener[] = [];
  const waitingUrls: object[] = [];
  let lastListener = 0;

  // Like a phone's keystore, this must survive page loads and clearing the web storage. The name of the tab
  // does.
  const mark = 'phone-keystore:';
  // A value of null can't be decrypted any more, for example after a move to another phone: its key is still
  // listed, but the entry can't be read, and not be removed until it has been written again.
  const keystore = (): Record<string, string | null> =>
    window.name.startsWith(mark) ? JSON.parse(window.name.slice(mark.length)) : {};
  const keep = (entries: Record<string, string | null>) => {
    window.name = mark + JSON.stringify(entries);
    return { value: true };
  };
  const readable = (key: string): string => {
    const value = keystore()[key] ?? null;
    if (value === null) throw new Error('Item with given key does not exist');
    return value;
  };

  const bundles: Options[] = [{ id: 'builtin', version: 'builtin' }];
  let current = bundles[0];

  const known: Record<string, PluginAnswer> = {
    'App.getInfo': { gives: { name: 'VESARO', id: 'app.vesaro', version: '1.4.0', build: '140' } },
    'App.getState': { gives: { isActive: true } },
    'App.getLaunchUrl': {},
    'App.exitApp': {},
    'App.minimizeApp': {},
    'Browser.open': {},
    'Browser.close': {},
    'SecureStoragePlugin.keys': { gives: () => ({ value: Object.keys(keystore()) }) },
    'SecureStoragePlugin.get': {
      gives: ({ key }: { key: string }) => ({ value: readable(key) }),
    },
    'SecureStoragePlugin.set': {
      gives: ({ key, value }: { key: string; value: string }) => keep({ ...keystore(), [key]: value }),
    },
    'SecureStoragePlugin.remove': {
      gives: ({ key }: { key: string }) => {
        readable(key);
        const { [key]: _removed, ...rest } = keystore();
        return keep(rest);
      },
    },
    'CapacitorUpdater.notifyAppReady': { gives: () => ({ bundle: current }) },
    'CapacitorUpdater.current': { gives: () => ({ bundle: current, native: '1.4.0' }) },
    'CapacitorUpdater.download': {
      gives: ({ version, url, checksum }: { version: string; url: string; checksum?: string }) => {
        // Compared as text with one in small letters.
        if (!checksum || /[A-F]/.test(checksum)) throw new Error(`Failed to download from: ${url}`);
        const bundle = { id: `bundle-${bundles.length}`, version };
        bundles.push(bundle);
        return bundle;
      },
    },
    'CapacitorUpdater.set': {
      gives: ({ id }: { id: string }) => {
        const bundle = bundles.find((candidate) => candidate.id === id);
        if (!bundle) throw new Error(`Update failed, id ${id} does not exist.`);
        current = bundle;
      },
    },
  };

  if (system === 'ios') {
    for (const call of ['App.exitApp', 'App.minimizeApp']) {
      known[call] = { refuses: 'not implemented', code: 'UNIMPLEMENTED' };
    }
    known['navigator.share'] = {};
  }

  const headers: { name: string; methods: { name: string; rtype: 'promise' | 'callback' }[] }[] = [];
  const headerOf = (plugin: string) => {
    const existing = headers.find((header) => header.name === plugin);
    if (existing) return existing;
    const added: (typeof headers)[number] = {
      name: plugin,
      methods: [
        { name: 'addListener', rtype: 'callback' },
        { name: 'removeListener', rtype: 'promise' },
      ],
    };
    headers.push(added);
    return added;
  };

  const shell: PhoneShell = {
    answer(call, answer) {
      const [plugin = '', method = ''] = call.split('.');
      const { methods } = headerOf(plugin);
      if (!methods.some(({ name }) => name === method)) methods.push({ name: method, rtype: 'promise' });
      known[call] = answer;
    },
    calls: (call) => calls.filter((made) => made.call === call).map(({ options }) => options),
    fire(event, data = {}) {
      const heard = listeners.filter((listener) => listener.event === event);
      // The shell keeps the URL that opened the app until the app subscribes.
      if (heard.length === 0 && event === 'App.appUrlOpen') waitingUrls.push(data);
      for (const { callback } of heard) callback(data);
    },
    listens: (event) => listeners.some((listener) => listener.event === event),
  };

  // The library looks up a plugin when its module loads, so all of the app's own plugins must exist from the
  // start. Only Android has them.
  const plugins = 'PhoneAuth MusicPlayer WechatShare Market AppUpdateSignature FileSave Haptics';
  if (system === 'android') for (const name of plugins.split(' ')) headerOf(`Vesaro${name}`);
  for (const [call, answer] of Object.entries({ ...known, ...answers })) shell.answer(call, answer);

  // The bridge can only transfer JSON.
  const overBridge = (value: unknown) =>
    value === undefined ? undefined : JSON.parse(JSON.stringify(value));

  async function nativePromise(plugin: string, method: string, options: Options = {}): Promise<unknown> {
    const sent: Options = overBridge(options);
    if (method === 'removeListener') {
      const index = listeners.findIndex(({ id }) => id === sent.callbackId);
      if (index >= 0) listeners.splice(index, 1);
      return undefined;
    }
    return overBridge(await answerTo(`${plugin}.${method}`, sent));
  }

  async function answerTo(call: string, options: Options): Promise<unknown> {
    calls.push({ call, options });
    const { gives, refuses, code, afterMs = 0 } = known[call]!;
    if (afterMs > 0) await new Promise((resolve) => setTimeout(resolve, afterMs));
    if (refuses !== undefined) throw Object.assign(new Error(refuses), { code });
    return typeof gives === 'function' ? gives(options) : gives;
  }

  function nativeCallback(
    plugin: string,
    _method: string,
    options: Options,
    callback: Listener['callback'],
  ): string {
    lastListener += 1;
    const listener = { id: String(lastListener), event: `${plugin}.${options.eventName}`, callback };
    listeners.push(listener);
    if (listener.event === 'App.appUrlOpen') {
      for (const data of waitingUrls.splice(0)) setTimeout(() => callback(data));
    }
    return listener.id;
  }

  /** Removes downloads from the web view, and adds the share sheet. */
  function becomeIPhone(): void {
    const leadsNowhere = (link: Element | null) =>
      link instanceof HTMLAnchorElement && (link.hasAttribute('download') || link.protocol === 'blob:');
    const ignoreDownload = (event: Event) => {
      if (event.target instanceof Element && leadsNowhere(event.target.closest('a'))) event.preventDefault();
    };
    window.addEventListener('click', ignoreDownload, true);
    const { click } = HTMLAnchorElement.prototype;
    HTMLAnchorElement.prototype.click = function () {
      // The event of a link outside the document doesn't reach the window.
      this.addEventListener('click', ignoreDownload, { once: true });
      click.call(this);
    };
    const { open } = window;
    window.open = (url, ...how) => (String(url).startsWith('blob:') ? null : open.call(window, url, ...how));

    navigator.canShare = (data) =>
      Boolean(data && (data.files?.length || data.url || data.text || data.title));
    navigator.share = async ({ files, ...others } = {}) => {
      if (!navigator.userActivation.isActive) throw new DOMException('no tap', 'NotAllowedError');
      const shared = files?.map(({ name, type, size }) => ({ name, type, size }));
      try {
        await answerTo('navigator.share', { ...others, ...(shared && { files: shared }) });
      } catch (error) {
        const { message, code } = error as Error & { code?: string };
        throw new DOMException(message, code);
      }
    };
  }

  if (system === 'ios') becomeIPhone();
  const bridge =
    system === 'ios'
      ? { webkit: { messageHandlers: { bridge: { postMessage() {} } } } }
      : { androidBridge: {} };
  Object.assign(window, {
    ...bridge,
    Capacitor: { PluginHeaders: headers, nativePromise, nativeCallback },
    phoneShell: shell,
  });
  return shell;
}
