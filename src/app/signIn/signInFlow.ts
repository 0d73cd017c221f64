import { leaving } from './leaving';
import { passwordSignIn } from './passwordSignIn';
import { phoneSignIn } from './phoneSignIn';
import { recovery } from './recovery';
import { registration } from './registration';
import { createSignInDesk, type Surroundings } from './signInDesk';
import type { SignInTab } from './signInState';

export type SignInFlow = ReturnType<typeof createSignInFlow>;

/** Everything that the sign-in page does, without its screen. */
export function createSignInFlow(surroundings: Surroundings) {
  const desk = createSignInDesk(surroundings);
  const exit = leaving(desk, surroundings);

  return {
    ...phoneSignIn(desk),
    ...passwordSignIn(desk),
    ...registration(desk),
    ...recovery(desk),
    state: desk.state,
    subscribe: desk.subscribe,
    /** What was typed or ticked. */
    type: desk.set,
    typeInvitationCode: desk.typeInvitationCode,
    checkInvitationCode: (): void => void desk.validateInvitationField().catch(() => {}),
    switchTab: (tab: SignInTab): void => desk.set({ tab, agreed: false }),
    accountChanged: exit.look,

    start(): () => void {
      const stopDesk = desk.start();
      const stopLooking = desk.subscribe(exit.look);
      exit.look();
      return () => {
        stopLooking();
        exit.stop();
        stopDesk();
      };
    },
  };
}
