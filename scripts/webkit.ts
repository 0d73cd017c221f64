import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { installDebianPackages } from './debianPackages';

export const MINI_BROWSER = '/usr/lib/x86_64-linux-gnu/webkit2gtk-4.1/MiniBrowser';

const PROGRAMS = [
  MINI_BROWSER,
  ...['WebKitWebDriver', 'WPEWebDriver', 'cog', 'xvfb-run'].map((name) => `/usr/bin/${name}`),
];

const PACKAGES = [
  ...['webkit2gtk-driver', 'wpewebkit-driver', 'cog'],
  ...['xvfb', 'xauth', 'dbus', 'at-spi2-core', 'locales', 'fonts-noto-cjk'],
  ...['gstreamer1.0-plugins-good', 'gstreamer1.0-plugins-bad', 'gstreamer1.0-libav'],
];

/** Whether Debian's builds of the iPhone's engine are there, an old and a new one. */
export const hasWebKit = (): boolean => PROGRAMS.every((program) => existsSync(program));

/** Some tests run in it, too, where it can be installed. */
export function installWebKit(): void {
  if (!hasWebKit()) installDebianPackages('WebKit', PACKAGES);
  if (hasWebKit()) spawnSync('localedef', ['-i', 'zh_CN', '-f', 'UTF-8', 'zh_CN.UTF-8']);
  else console.info("Without Debian's WebKit, the journey on an iPhone is skipped.");
}
