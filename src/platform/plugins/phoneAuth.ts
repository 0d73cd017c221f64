import { registerPlugin } from '../bridge';

export interface PhoneAuthStart {
  bffBaseUrl: string;
  templateId: string;
  displayName?: string;
  agreements: { slug: string; version: string }[];
}

export interface PhoneAuthResult {
  session: { access_token: string; refresh_token: string };
  phoneNumber: string;
}

/** Verifies the phone's number with the mobile network and signs its account in. */
export const VesaroPhoneAuth = registerPlugin<{
  start(options: PhoneAuthStart): Promise<PhoneAuthResult>;
}>('VesaroPhoneAuth');
