import { newWorld, openPhone, type PhoneOptions } from './phone';

export const PROFILES = '/rest/v1/user_profiles';

interface SignedInOptions extends Omit<PhoneOptions, 'world' | 'account'> {
  displayName?: string;
  /** Fields that the new account's profile already contains. */
  profile?: object;
  lang?: string;
}

/** The phone of a new account, in its own world. */
export async function signedInPhone({
  displayName,
  profile,
  lang = 'zh-CN',
  stored,
  ...options
}: SignedInOptions = {}) {
  const world = newWorld();
  const account = await world.createAccount({ displayName });
  if (profile) await world.updateProfile(account, profile);
  return {
    account,
    ...(await openPhone({ world, account, stored: { i18n_lang: lang, ...stored }, ...options })),
  };
}
