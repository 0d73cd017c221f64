import { onParentMessage, postToParent } from '@/lib/dom/frameMessages';
import { asList, asRecord, asText } from '@/lib/values';
import type { LifeChart } from '@/services/insight/model/lifeChart/chart';

interface HostListeners {
  /** Called once, with the account's charts. */
  onInit(charts: unknown[]): void;
  onTheme(theme: string): void;
  onSaveResult(ok: boolean, message: string): void;
}

/** Exchanges messages with the page that embeds this one. */
export function connectHost({ onInit, onTheme, onSaveResult }: HostListeners) {
  let simulatorInitialized = false;
  let remoteSaveLock = false;

  onParentMessage(({ type, payload }) => {
    const { theme, data, ok, message } = asRecord(payload);
    if (type === 'VESARO_SIMULATOR_SAVE_RESULT') {
      remoteSaveLock = false;
      onSaveResult(Boolean(ok), asText(message));
    }
    const isInit = type === 'VESARO_SIMULATOR_INIT';
    if ((isInit || type === 'VESARO_SIMULATOR_THEME') && asText(theme)) onTheme(asText(theme));
    if (isInit && !simulatorInitialized) {
      simulatorInitialized = true;
      onInit(asList(asRecord(data).charts));
    }
  });
  postToParent({ type: 'VESARO_SIMULATOR_READY' });

  return {
    toggleTheme: () => postToParent({ type: 'VESARO_SIMULATOR_THEME_TOGGLE' }),

    /** Does nothing while an earlier save is unanswered. */
    save(charts: LifeChart[]): void {
      if (remoteSaveLock) return;
      remoteSaveLock = true;
      postToParent({ type: 'VESARO_SIMULATOR_SAVE', payload: { charts } });
    },
  };
}
