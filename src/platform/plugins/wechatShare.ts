import { isNativeAndroid, registerPlugin } from '../bridge';
import { onActiveChange } from './appLifecycle';

/** Created and signed by the server, and passed on unchanged. */
export interface WechatSharePayload {
  title: string;
  description: string;
  webpage_url: string;
  thumb_data_base64: string;
  thumb_data_hash: string;
  msg_signature: string;
}

/** A chat, or the user's moments timeline. */
export type WechatScene = 'session' | 'timeline';

export interface WechatShareResult {
  /** "ERR_OK", "ERR_USER_CANCEL", "ERR_APP_RESUMED" for an unknown outcome, or another failure. */
  result: string;
  transaction: string;
  errCode: number;
}

export interface WechatState {
  installed: boolean;
  supported: boolean;
}

export const VesaroWechatShare = registerPlugin<{
  initialize(): Promise<WechatState>;
  shareToWechat(options: {
    scene: WechatScene;
    title: string;
    description: string;
    webpageUrl: string;
    thumbData: string;
    thumbDataHash: string;
    msgSignature: string;
  }): Promise<WechatShareResult>;
}>('VesaroWechatShare');

export const isWechatShareAvailable = isNativeAndroid;

export const wechatShare = (scene: WechatScene, payload: WechatSharePayload): Promise<WechatShareResult> =>
  raceWithAppResume(
    () =>
      VesaroWechatShare.shareToWechat({
        scene,
        title: payload.title,
        description: payload.description,
        webpageUrl: payload.webpage_url,
        thumbData: payload.thumb_data_base64,
        thumbDataHash: payload.thumb_data_hash,
        msgSignature: payload.msg_signature,
      }),
    onActiveChange,
  );

/**
 * The call's result. WeChat may return to the app without ever answering; in that case the wait ends shortly
 * after the app is in the foreground again.
 */
async function raceWithAppResume(
  call: () => Promise<WechatShareResult>,
  subscribe: (listen: (isActive: boolean) => void) => () => void,
  delayMs = 750,
): Promise<WechatShareResult> {
  let stop = () => {};
  const resumed = new Promise<WechatShareResult>((resolve) => {
    let wasAway = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const unsubscribe = subscribe((isActive) => {
      if (!isActive) {
        wasAway = true;
        clearTimeout(timer);
        timer = undefined;
      } else if (wasAway) {
        timer ??= setTimeout(
          () => resolve({ result: 'ERR_APP_RESUMED', transaction: '', errCode: -4 }),
          delayMs,
        );
      }
    });
    stop = () => {
      clearTimeout(timer);
      unsubscribe();
    };
  });
  try {
    return await Promise.race([call(), resumed]);
  } finally {
    stop();
  }
}
