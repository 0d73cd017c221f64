import { registerPlugin } from '../bridge';

/** Opens the phone maker's market at the app's page. */
export const market = registerPlugin<{
  open(options: { url: string; fallbackUrl?: string }): Promise<void>;
}>('VesaroMarket');
