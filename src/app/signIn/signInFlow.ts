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

/** Everything that the sign-in page does, without its screen. */
export function createSignInFlow(surroundings: Dependencies) {
  const desk = createSignInStore(surroundings);
  const codes = mailedCodes(desk);
  const invitation = invitationEntry(desk);
  const exit = leaving(desk, surroundings);

  return {
    ...phoneSignIn(desk, invitation),
    ...passwordSignIn(desk),
    ...registration(desk, codes, invitation),
    ...recovery(desk, codes),
    state: desk.state,
    subscribe: desk.subscribe,
    /** What was typed or ticked. */
    type: desk.set,
    typeInvitationCode: invitation.typeInvitationCode,
    checkInvitationCode: invitation.checkInvitationCode,
    switchTab: (tab: SignInTab): void => desk.set({ tab, agreed: false }),
    accountChanged: exit.look,

    start(): () => void {
      const stops = [desk.start(), invitation.start(), codes.start(), desk.subscribe(exit.look), exit.stop];
      exit.look();
      return () => {
        for (const stop of stops) stop();
      };
    },
  };
}
