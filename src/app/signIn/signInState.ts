import type { AppAgreement } from '@/services/account/agreements';
import type { InvitationValidation, PendingInvitation } from '@/services/tasks/invitations';
import { type CodeBoxes, emptyBoxes } from './codeBoxes';
import { pendingRecoveryState } from './pendingRecovery';
import type { readPendingSignupOtp } from './pendingSignupOtp';
import { readTypedTexts } from './typedTexts';

export type SignInTab = 'phone' | 'login' | 'register';

/** The fields of the forms. */
export type FieldName =
  | 'identifier'
  | 'loginPassword'
  | 'displayName'
  | 'email'
  | 'password'
  | 'confirmation'
  | 'forgotEmail'
  | 'newPassword'
  | 'newConfirmation';

export interface SignInState {
  view: 'auth' | 'forgot';
  tab: SignInTab;
  registerStep: 'form' | 'otp';
  /** "first" asks a new account for its first password. */
  forgotStep: 'email' | 'otp' | 'reset' | 'first';

  identifier: string;
  loginPassword: string;

  displayName: string;
  email: string;
  password: string;
  confirmation: string;

  forgotEmail: string;
  newPassword: string;
  newConfirmation: string;

  /** What the last attempt was refused for, until the user types. */
  refused: { field: FieldName } | null;

  agreements: AppAgreement[];
  agreementsLoaded: boolean;
  agreed: boolean;

  invitationCode: string;
  invitation: InvitationValidation | null;
  validatingInvitation: boolean;
  pendingInvitation: PendingInvitation | null;

  boxes: CodeBoxes;
  /**
   * Incremented whenever the boxes were emptied for a new code, so that the focus returns to the first one.
   */
  boxesRound: number;
  codeEmail: string;
  resendInSeconds: number;

  submitting: boolean;
  /** The mobile network is verifying the phone number. */
  verifying: boolean;
  /** The service registers the phone's number only with a name. */
  asksName: boolean;
  /**
   * A sign-in is between two steps: the account may be signed in already, but the page must not be left yet.
   */
  busy: boolean;
  /** A mailed code has signed the user in, but the new password isn't set yet. */
  recovering: boolean;
  /** What has succeeded. It decides where the page leads. */
  arrival: 'login' | 'registration' | null;

  toast: { message: string; visible: boolean };
}

export function startState(
  pendingInvitation: PendingInvitation | null,
  signup: ReturnType<typeof readPendingSignupOtp>,
): SignInState {
  const awaitsCode = signup.email !== '';
  return {
    view: 'auth',
    tab: awaitsCode ? 'register' : 'phone',
    registerStep: awaitsCode ? 'otp' : 'form',
    forgotStep: 'email',
    identifier: '',
    loginPassword: '',
    displayName: '',
    email: '',
    password: '',
    confirmation: '',
    forgotEmail: '',
    newPassword: '',
    newConfirmation: '',
    refused: null,
    agreements: [],
    agreementsLoaded: false,
    agreed: false,
    invitationCode: '',
    invitation: null,
    validatingInvitation: false,
    pendingInvitation,
    boxes: emptyBoxes,
    boxesRound: 0,
    codeEmail: signup.email,
    resendInSeconds: signup.resendIn,
    submitting: false,
    verifying: false,
    asksName: false,
    busy: false,
    recovering: false,
    arrival: null,
    toast: { message: '', visible: false },
    ...readTypedTexts(pendingInvitation),
    ...pendingRecoveryState(),
  };
}

export const clearedFlags = { busy: false, recovering: false, arrival: null } as const;
