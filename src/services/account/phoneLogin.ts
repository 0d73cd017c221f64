import { within } from '@/lib/async/timeLimit';
import { asRecord, asText, type JsonRecord } from '@/lib/values';
import { isNativeAndroid } from '@/platform/bridge';
import { type PhoneAuthResult, type PhoneAuthStart, VesaroPhoneAuth } from '@/platform/plugins/phoneAuth';
import { SIGN_IN_LIMIT_MS } from '@/platform/signInFetch';
import { getBffBaseUrl } from '@/platform/urls';
import { apiRequest } from '@/services/api/apiRequest';
import { refusalText, replyBody } from '@/services/api/replies';

/** The user confirms on screens of the mobile network operator, which can take long. */
const VERIFICATION_LIMIT_MS = 130_000;
const TEMPLATE_ID = '100001';

const withTimeout = <Value>(work: Promise<Value>, limitMs: number, message: string): Promise<Value> =>
  within(limitMs, work, () => {
    throw new Error(message);
  });

export async function startPhoneOneTapAuth(
  agreements: PhoneAuthStart['agreements'],
  displayName?: string,
): Promise<PhoneAuthResult> {
  if (!isNativeAndroid()) throw new Error('手机号一键验证仅支持 Android App 环境');
  const bffBaseUrl = getBffBaseUrl();
  if (!bffBaseUrl || /^https?:\/\/localhost/.test(bffBaseUrl)) {
    throw new Error('BFF 地址缺失，无法启动手机号验证');
  }
  return withTimeout(
    VesaroPhoneAuth.start({ bffBaseUrl, templateId: TEMPLATE_ID, displayName, agreements }),
    VERIFICATION_LIMIT_MS,
    '手机认证超时，请确认已开启移动数据网络后重试',
  );
}

export interface SessionTokens {
  access_token: string;
  refresh_token: string;
}

const UNAVAILABLE = '手机号登录暂时不可用，请稍后重试';
const refusals: Record<number, string> = {
  401: '手机号或密码错误',
  429: '登录尝试过于频繁，请稍后再试',
};

export async function phonePasswordLogin(
  phoneNumber: string,
  password: string,
): Promise<JsonRecord & { session: SessionTokens }> {
  const json = { phone_number: phoneNumber, password };
  const response = await apiRequest(
    '/api/phone-auth/password-login',
    { json },
    { token: null, timeoutMs: SIGN_IN_LIMIT_MS },
  );
  const reply = await replyBody(response);
  if (!response.ok) {
    throw new Error(refusals[response.status] ?? (refusalText(reply.detail) || UNAVAILABLE));
  }
  const session = asRecord(reply.session);
  const access_token = asText(session.access_token);
  const refresh_token = asText(session.refresh_token);
  if (!access_token || !refresh_token) {
    throw new Error('手机号登录未返回有效会话');
  }
  return { ...reply, session: { access_token, refresh_token } };
}
