import { LOCAL_ANON_KEY } from '../cloud/auth/anonKey';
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
  if (profile) {
    await fetch(`${world.origin}${PROFILES}?id=eq.${account.profileId}`, {
      method: 'PATCH',
      headers: {
        ...world.headers,
        apikey: LOCAL_ANON_KEY,
        authorization: `Bearer ${account.session.access_token}`,
        'content-type': 'application/json',
      },
      body: JSON.stringify(profile),
    });
  }
  return openPhone({ world, account, shell, stored: { i18n_lang: lang } });
}
