/**
 * Simulates the Android shell: the real bridge library detects it in the page, reports the platform "android"
 * and sends every plugin call here.
 *
 * - In a journey, before the first `goto`: `await page.addInitScript(simulatePhoneShell, answers)`, later
 *   `page.evaluate(() => phoneShell.fire('App.backButton', { canGoBack: false }))`.
 * - In a browser test, before anything that loads the bridge: `simulatePhoneShell(answers)`, then
 *   `await import('./subject')`, since static imports would run first.
 *
 * The keys of the answers are "Plugin.method": `{ 'VesaroMarket.open': { refuses: 'no market' } }`. The plugins
 * that the app needs at its start have default answers: lifecycle, in-app browser, secure store, live update.
 * Any other call without an answer is refused as not implemented.
 */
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
export function simulatePhoneShell(answers: PluginAnswers = {}): PhoneShell {
  type Options = Record<string, unknown>;
  type Listener = { id: string; event: string; callback: (data: unknown) => void };

  const calls: { call: string; options: Options }[] = [];
  const listeners: Listener[] = [];
  const waitingUrls: object[] = [];
  let lastListener = 0;

  // Like a phone's keystore, this must survive page loads and clearing the web storage. The name of the tab
  // does.
  const mark = 'phone-keystore:';
  const keystore = (): Record<string, string> =>
    window.name.startsWith(mark) ? JSON.parse(window.name.slice(mark.length)) : {};
  const keep = (entries: Record<string, string>) => {
    window.name = mark + JSON.stringify(entries);
    return { value: true };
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
      gives: ({ key }: { key: string }) => {
        const value = keystore()[key];
        if (value === undefined) throw new Error('Item with given key does not exist');
        return { value };
      },
    },
    'SecureStoragePlugin.set': {
      gives: ({ key, value }: { key: string; value: string }) => keep({ ...keystore(), [key]: value }),
    },
    'SecureStoragePlugin.remove': {
      gives: ({ key }: { key: string }) => {
        const { [key]: removed, ...rest } = keystore();
        if (removed === undefined) throw new Error('Item with given key does not exist');
        return keep(rest);
      },
    },
    'CapacitorUpdater.notifyAppReady': { gives: () => ({ bundle: current }) },
    'CapacitorUpdater.current': { gives: () => ({ bundle: current, native: '1.4.0' }) },
    'CapacitorUpdater.download': {
      gives: ({ version }: { version: string }) => {
        const bundle = { id: `bundle-${bundles.length}`, version };
        bundles.push(bundle);
        return bundle;
      },
    },
    'CapacitorUpdater.set': {
      gives: ({ id }: { id: string }) => {
        const bundle = bundles.find((candidate) => candidate.id === id);
        if (!bundle) throw new Error(`Bundle ${id} does not exist`);
        current = bundle;
      },
    },
  };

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
  // start.
  const plugins = 'PhoneAuth MusicPlayer WechatShare Market AppUpdateSignature FileSave Haptics';
  for (const name of plugins.split(' ')) headerOf(`Vesaro${name}`);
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
    const call = `${plugin}.${method}`;
    calls.push({ call, options: sent });
    const { gives, refuses, code, afterMs = 0 } = known[call]!;
    if (afterMs > 0) await new Promise((resolve) => setTimeout(resolve, afterMs));
    if (refuses !== undefined) throw Object.assign(new Error(refuses), { code });
    return overBridge(typeof gives === 'function' ? await gives(sent) : gives);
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

  Object.assign(window, {
    androidBridge: {},
    Capacitor: { PluginHeaders: headers, nativePromise, nativeCallback },
    phoneShell: shell,
  });
  return shell;
}
