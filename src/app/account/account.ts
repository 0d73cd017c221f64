import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { latestOnly } from '@/lib/async/latestOnly';
import { listenerList } from '@/lib/async/listeners';
import { succeeds } from '@/lib/async/succeeds';
import { within } from '@/lib/async/timeLimit';
import { disposeUserStores, rewriteRecords } from '@/lib/state/userStore';
import { isRecord, type JsonRecord, parseJson } from '@/lib/values';
import { backendClient, type Session } from '@/platform/backendClient';
import { hasEnded } from '@/platform/endedSessions';
import { accessTokenOf, parseStoredSession, SESSION_STORAGE_KEY } from '@/platform/sessionShapes';
import { readStoredSession } from '@/platform/storedSession';
import { switchLocalWork } from '@/services/account/localWork';
import { endSessionIfGone, isAccountDeleted } from '@/services/api/accessTokens';
import type { RestFilters } from '@/services/api/backendRest';
import { clearCoverHandOff } from '@/services/media/coverHandOff';
import type { AccountProfile, AuthUser } from '@/state/auth';
import { i18next } from '@/texts/setup';
import { type AccountEvent, accountReducer, startOfAccount } from './accountState';
import { updatePassword } from './credentials';
import { createLanguageSync } from './languageSync';
import { leaveAccount } from './leaveAccount';
import { fallbackProfileFromUser, knownProfile, profileFromRow } from './profileRecords';
import {
  missingRegion,
  readOrCreateProfileRow,
  saveChoices,
  saveProfileFields,
  unsavedChoices,
} from './storedProfile';

const SESSION_READ_MS = 4000;
const READY_AT_LATEST_MS = 5000;
/** After this the app opens with a stand-in for the profile, while the read goes on. */
const PROFILE_PATIENCE_MS = 4000;
/** The sign-in page opens meanwhile. */
const ENDED_TIP_MS = 4000;
const ENDED_CHECK_MS = 4000;

export type Account = ReturnType<typeof createAccount>;

/**
 * Keeps track of who is signed in and of their profile. It follows the backend client from `start`
 * until it is stopped.
 */
export function createAccount() {
  let state = startOfAccount;
  const { subscribe, notify } = listenerList();
  const signIns = latestOnly();
  const profileLoads = latestOnly();
  let runningLoad: { authUid: string; done: Promise<void> } | null = null;
  /** Outlives its session, to ask why that has ended. */
  let lastToken = '';

  function dispatch(event: AccountEvent): void {
    const { user: before, profile: former } = state;
    state = accountReducer(state, event);
    const hasLeft = before && before.id !== state.user?.id;
    if (hasLeft) disposeUserStores();
    // A session can also end without a sign-out on this page: it expires, or another tab signs out.
    if (hasLeft || event.type === 'noSignIn') clearCoverHandOff();
    if (state.user && state.user.id !== before?.id) switchLocalWork(state.user.id);
    const { profile } = state;
    if (profile && state.profileStored && profile !== former) {
      knownProfile.write(profile.auth_id, { id: profile.id, region_code: profile.region_code });
    }
    notify();
  }

  const accountId = () => state.user?.id ?? null;
  /** Saves in the background; a failure is only logged. */
  function saveNote(authUid: string, fields: JsonRecord): void {
    saveChoices(authUid, fields).then(
      () => dispatch({ type: 'profileSaved', authUid, fields }),
      (error) => console.warn(`[Auth] 写回 ${Object.keys(fields).join(', ')} 失败:`, error),
    );
  }
  const language = createLanguageSync(accountId, (preferred) => {
    const authUid = accountId();
    if (authUid) saveNote(authUid, { preferred_language: preferred });
  });

  async function readProfile(user: AuthUser, isCurrent: () => boolean): Promise<void> {
    const shownLanguage = i18next.language;
    const standIn = (hasFailed: boolean) => {
      const profile = { ...fallbackProfileFromUser(user), ...knownProfile.read(user.id) };
      dispatch({ type: 'profileMissed', profile, hasFailed });
    };
    const patience = setTimeout(() => {
      if (!isCurrent()) return;
      standIn(false);
      dispatch({ type: 'settled' });
    }, PROFILE_PATIENCE_MS);
    try {
      const { row: stored, created } = await readOrCreateProfileRow(user, i18next.language, isCurrent);
      if (!isCurrent()) return;
      const unsaved = unsavedChoices(user.id, stored);
      if (unsaved) saveNote(user.id, unsaved);
      const row = stored && { ...stored, ...unsaved };
      if (row && !created) {
        const region = missingRegion(row, i18next.language);
        if (region) saveNote(user.id, { region_code: region });
        // A language that was chosen during the read is newer.
        if (i18next.language === shownLanguage) language.adopt(row);
      }
      if (row) return dispatch({ type: 'profileLoaded', profile: profileFromRow(user, row) });
    } catch (error) {
      if (!isCurrent()) return;
      console.error('[Auth] fetchProfile failed, fallback profile will be used:', error);
    } finally {
      clearTimeout(patience);
    }
    void endSessionIfGone();
    standIn(true);
  }

  /** Start-up and the client's events report the same sign-in several times, so they share one load. */
  function loadProfile(user: AuthUser, { afresh = false } = {}): Promise<void> {
    if (!afresh && runningLoad?.authUid === user.id) return runningLoad.done;
    const done = readProfile(user, profileLoads.begin());
    runningLoad = { authUid: user.id, done };
    const forget = () => {
      if (runningLoad?.done === done) runningLoad = null;
    };
    done.then(forget, forget);
    return done;
  }

  /** Drops running loads, whose results would sign the account in again. */
  function dropRunning(): void {
    signIns.end();
    profileLoads.end();
    runningLoad = null;
  }

  async function takeUser(user: AuthUser): Promise<void> {
    const isCurrent = signIns.begin();
    dispatch({ type: 'signedIn', user });
    await loadProfile(user);
    if (isCurrent()) dispatch({ type: 'settled' });
  }

  function takeNobody(): void {
    dropRunning();
    if (state.user) void followEnd(lastToken, state.user.id);
    dispatch({ type: 'noSignIn' });
  }

  async function readFirstSession(): Promise<void> {
    const isCurrent = signIns.begin();
    const user = await firstUser();
    // An event of the client came first and is newer.
    if (!isCurrent()) return;
    if (user) await takeUser(user);
    else takeNobody();
  }

  async function authChanged(event: string, session: Session | null): Promise<void> {
    console.info('[Auth] onAuthStateChange:', event, { hasUser: Boolean(session?.user) });
    if (session?.user) {
      // A token refresh that finishes after the sign-out still reports its account.
      if (hasEnded(session.access_token)) return;
      lastToken = session.access_token;
      if (state.user?.id === session.user.id && state.profileStored) {
        console.info(`[Auth] ${event} 且用户未变、profile 已加载，跳过 fetchProfile`);
        signIns.end();
        dispatch({ type: 'signedIn', user: session.user });
        dispatch({ type: 'settled' });
        return;
      }
      await takeUser(session.user);
      return;
    }
    const userBefore = state.user;
    // The client removes a session that has ended. One that couldn't be renewed on a bad line is still stored.
    if (accessTokenOf(parseStoredSession(await readStoredSession()))) {
      console.warn('[Auth] SIGNED_OUT 但安全 storage 有有效 token，判定为误报，保持登录状态');
      dispatch({ type: 'handled' });
    } else if (state.user === userBefore) takeNobody();
  }

  return {
    state: () => state,
    subscribe,

    start(): () => void {
      const readyTimer = setTimeout(() => {
        if (state.authReady) return;
        console.warn('[Auth] authReady 5s timeout fallback fired');
        dispatch({ type: 'settled' });
      }, READY_AT_LATEST_MS);
      const stopLanguage = language.start();
      // The client awaits its listeners before it hands out a new token, so the listener must return at once.
      const { data } = backendClient.auth.onAuthStateChange((event, session) => {
        void authChanged(event, session);
      });
      const storageChanged = ({ key, newValue }: StorageEvent) => {
        const isCleared = key === null;
        if (isCleared) rewriteRecords();
        // The client tells other tabs about a sign-in, but this app's sign-out only empties the storage.
        if (isCleared || (key === SESSION_STORAGE_KEY && newValue === null)) {
          void authChanged('SIGNED_OUT', null);
        }
      };
      window.addEventListener('storage', storageChanged);
      void readFirstSession();
      return () => {
        window.removeEventListener('storage', storageChanged);
        clearTimeout(readyTimer);
        stopLanguage();
        data.subscription.unsubscribe();
        dropRunning();
      };
    },

    async signOut(): Promise<void> {
      await leaveAccount(accountId());
      dropRunning();
      dispatch({ type: 'signedOut' });
    },

    async reloadProfile(options?: { afresh?: boolean }): Promise<AccountProfile | null> {
      if (state.user) await loadProfile(state.user, options);
      return state.profile;
    },

    async updateProfile(
      { id: _id, auth_id: _authId, ...fields }: JsonRecord,
      condition?: RestFilters,
    ): Promise<void> {
      const { user } = state;
      if (!user) throw new Error('未登录');
      if (Object.keys(fields).length > 0) {
        await saveProfileFields(user, fields, i18next.language, condition);
        // Shows the new values even if the read that follows fails.
        dispatch({ type: 'profileSaved', authUid: user.id, fields });
      }
      if (accountId() === user.id) await loadProfile(user, { afresh: true });
    },

    async updatePassword(password: string): Promise<void> {
      try {
        const user = await updatePassword(state.user, password);
        if (user) dispatch({ type: 'userChanged', user });
      } catch (error) {
        // Whoever has to choose a password can do nothing else, not even sign in again.
        void endSessionIfGone();
        throw error;
      }
    },
  };
}

/** Whoever has deleted the account must not be asked to sign in again, nor leave its data on this device. */
async function followEnd(token: string, authUid: string): Promise<void> {
  const check = isAccountDeleted(token);
  const isDeleted = await within(ENDED_CHECK_MS, check, () => false);
  const reason = isDeleted ? 'account_deletion.errors.account_not_found' : 'error.session_ended';
  showPassingTip(i18next.t(reason, { ns: 'common' }), ENDED_TIP_MS);
  if (!(await check)) return;
  const profileId = knownProfile.read(authUid)?.id;
  const { purgeLocalAccountData } = await import('@/services/account/accountPurge');
  await succeeds(purgeLocalAccountData(authUid, profileId));
}

/** The user of the client's session, or of the stored one when the client is slow or fails. */
async function firstUser(): Promise<AuthUser | null> {
  try {
    const { data, error } = await within(SESSION_READ_MS, backendClient.auth.getSession(), () => {
      throw new Error('getSession_timeout');
    });
    if (error) throw error;
    return data.session?.user ?? null;
  } catch (error) {
    const reason = error instanceof Error ? error.message : error;
    console.warn('[Auth] getSession timeout/error, reading secure session storage:', reason);
    const stored = parseJson(await readStoredSession().catch(() => null));
    return isRecord(stored) && isRecord(stored.user) && stored.access_token
      ? (stored.user as unknown as AuthUser)
      : null;
  }
}
