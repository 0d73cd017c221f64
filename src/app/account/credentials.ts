import { backendClient } from '@/platform/backendClient';
import { phonePasswordLogin } from '@/services/account/phoneLogin';
import { errorText } from '@/services/api/errorText';
import type { AuthUser, SignUpResult } from '@/state/auth';
import { passwordSetMetadata } from './profileRecords';

/**
 * Handles the addresses and passwords that users type. The client's own error messages are shown unchanged.
 */

export const normalizeEmail = (typed: string): string => typed.trim().toLowerCase();

/** The thrown error's message is meant for the user; its cause tells the kind of failure. */
export function requireNoError(error: Error | null, fallback: string): void {
  if (error) throw new Error(errorText(error, fallback), { cause: error });
}

export async function signIn(identifier: string, password: string): Promise<void> {
  const name = identifier.trim();
  if (name.includes('@')) {
    const { data, error } = await backendClient.auth.signInWithPassword({
      email: normalizeEmail(name),
      password: password.trim(),
    });
    requireNoError(error, '登录失败');
    console.info('[Auth] signIn succeeded:', {
      hasUser: Boolean(data.user),
      hasSession: Boolean(data.session),
    });
    return;
  }
  const { session } = await phonePasswordLogin(name, password.trim());
  const { error } = await backendClient.auth.setSession(session);
  requireNoError(error, '登录失败');
  console.info('[Auth] phone signIn succeeded:', { hasSession: true });
}

export async function signUp(email: string, password: string, displayName?: string): Promise<SignUpResult> {
  const name = displayName?.trim();
  const { data, error } = await backendClient.auth.signUp({
    email: normalizeEmail(email),
    password: password.trim(),
    options: name ? { data: { display_name: name } } : undefined,
  });
  requireNoError(error, '注册失败');
  console.info('[Auth] signUp completed:', {
    hasUser: Boolean(data.user),
    hasSession: Boolean(data.session),
  });
  return { user: data.user, session: data.session };
}

export async function sendRecoveryOtp(email: string): Promise<void> {
  const { error } = await backendClient.auth.resetPasswordForEmail(normalizeEmail(email));
  requireNoError(error, '验证码发送失败');
}

export async function verifyRecoveryOtp(email: string, code: string): Promise<void> {
  const { error } = await backendClient.auth.verifyOtp({
    email: normalizeEmail(email),
    token: code.trim(),
    type: 'recovery',
  });
  requireNoError(error, '验证码无效或已过期');
}

export async function updatePassword(user: AuthUser | null, password: string): Promise<AuthUser | null> {
  const { data, error } = await backendClient.auth.updateUser({
    password: password.trim(),
    data: passwordSetMetadata(user),
  });
  // The account has this password already.
  if (error?.code !== 'same_password') requireNoError(error, '密码重置失败');
  console.info('[Auth] password updated');
  return data.user;
}
