import { invitationEntry } from './invitationEntry';
import { leaving } from './leaving';
import { mailedCodes } from './mailedCodes';
import { passwordSignIn } from './passwordSignIn';
import { phoneSignIn } from './phoneSignIn';
import { recovery } from './recovery';
import { registration } from './registration';
import type { SignInTab } from './signInState';
import { createSignInStore, type Dependencies } from './signInStore';

export type SignInFlow = ReturnType<typeof createSignInFlow>;

/** The logic of the sign-in page, without its view. */
export function createSignInFlow(dependencies: Dependencies) {
  const store = createSignInStore(dependencies);
  const codes = mailedCodes(store);
  const invitation = invitationEntry(store);
  const forgotten = recovery(store, codes, invitation);
  const exit = leaving(store, dependencies);

  return {
    ...phoneSignIn(store, invitation),
    ...passwordSignIn(store, codes),
    ...registration(store, codes, invitation),
    ...forgotten,
    state: store.state,
    subscribe: store.subscribe,
    type: store.type,
    typeInvitationCode: invitation.typeInvitationCode,
    checkInvitationCode: invitation.checkInvitationCode,
    switchTab: (tab: SignInTab): void => store.set({ tab, agreed: false }),
    reloadAgreements: store.reloadMissingAgreements,

    accountChanged(): void {
      forgotten.leaveEndedSession();
      exit.check();
    },

    start(): () => void {
      const stops = [
        store.start(),
        invitation.start(),
        codes.start(),
        store.subscribe(exit.check),
        exit.stop,
      ];
      exit.check();
      return () => {
        for (const stop of stops) stop();
      };
    },
  };
}
