import { latestOnly } from '@/lib/async/latestOnly';
import { wait } from '@/lib/async/timeLimit';
import { errorText } from '@/services/api/errorText';
import {
  bindInvitation,
  type PendingInvitation,
  savePendingInvitation,
  validateInvitationCode,
} from '@/services/tasks/invitations';
import type { SignInStore } from './signInStore';

const PROFILE_WAIT_MS = 8000;
const PROFILE_POLL_MS = 100;

export type InvitationEntry = ReturnType<typeof invitationEntry>;

/** The invitation code of a new user: checked while it is typed, and bound to the new account. */
export function invitationEntry({ account, state, set, type, t }: SignInStore) {
  const validations = latestOnly();
  let runningCheck: { code: string; outcome: Promise<PendingInvitation | null> } | null = null;

  async function checkInvitation(code: string): Promise<PendingInvitation | null> {
    const isCurrent = validations.begin();
    set({ validatingInvitation: true });
    try {
      const invitation = await validateInvitationCode(code);
      if (!isCurrent()) return null;
      const pendingInvitation = savePendingInvitation(invitation.code, state().pendingInvitation);
      set({ invitation, pendingInvitation, invitationCode: invitation.code });
      return pendingInvitation;
    } catch (error) {
      if (isCurrent()) set({ invitation: null });
      throw error;
    } finally {
      if (isCurrent()) {
        runningCheck = null;
        set({ validatingInvitation: false });
      }
    }
  }

  /**
   * Checks the typed code and stores it. Resolves to null without a code, or when the code was
   * changed meanwhile. Leaving the field and submitting the form need the same check at almost the
   * same time, so they share it.
   */
  async function validateInvitationField(): Promise<PendingInvitation | null> {
    const code = state().invitationCode.trim();
    if (!code) return null;
    if (runningCheck?.code !== code) runningCheck = { code, outcome: checkInvitation(code) };
    return runningCheck.outcome;
  }

  const checkInvitationCode = (): void => void validateInvitationField().catch(() => {});

  function dropCheck(): void {
    validations.end();
    runningCheck = null;
  }

  /** An invitation is bound to the profile, which a new account gets only after its sign-in. */
  async function untilProfileMade(): Promise<void> {
    const latest = Date.now() + PROFILE_WAIT_MS;
    while (!account().profile && Date.now() < latest) await wait(PROFILE_POLL_MS);
  }

  return {
    untilProfileMade,
    validateInvitationField,
    checkInvitationCode,

    typeInvitationCode(text: string): void {
      dropCheck();
      type({ invitationCode: text, invitation: null, validatingInvitation: false });
    },

    /** Binds the invitation to the new account. Resolves to the message to show about it, if any. */
    async bindInvitationMessage(pending: PendingInvitation | null): Promise<string> {
      if (!pending) return '';
      await untilProfileMade();
      try {
        const { status } = await bindInvitation(pending);
        return t(status === 'qualified' ? 'invitation_bound' : 'invitation_under_review');
      } catch (error) {
        return errorText(error, t('invitation_bind_failed'));
      }
    },

    start(): () => void {
      checkInvitationCode();
      return dropCheck;
    },
  };
}
