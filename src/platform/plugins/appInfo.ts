import { App } from '@capacitor/app';

/** Version and build of the installed app, as reported by the shell. */
export async function installedAppInfo(): Promise<{ version: unknown; build: unknown }> {
  const { version, build } = await App.getInfo();
  return { version, build };
}
