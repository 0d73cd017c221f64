import { newWorld, openPhone, type PhoneOptions } from './phone';

export const PROFILES = '/rest/v1/user_profiles';

interface SignedInOptions extends Pick<PhoneOptions, 'shell'> {
  /** Fields that the new account's profile already has. */
  profile?: object;
  lang?: string;
}

export async function signedInPhone({ profile, lang = 'zh-CN', shell }: SignedInOptions = {}) {
  const world = newWorld();
  const account = await world.createAccount();
  if (profile) await world.updateProfile(account, profile);
  return openPhone({ world, account, shell, stored: { i18n_lang: lang } });
}
