import { registerPlugin } from '../bridge';

/** Opens the app's page in the phone maker's app store. */
export const market = registerPlugin<{
  open(options: { url: string; fallbackUrl?: string }): Promise<void>;
}>('VesaroMarket');
