import { LOCAL_ANON_KEY } from '../cloud/auth/anonKey.ts';
import { LOCAL_ORIGIN } from '../cloud/origin.ts';

/** Every build setting with its default; the README explains them. */
const defaults = {
  BACKEND_URL: '',
  BACKEND_ANON_KEY: '',
  API_BASE_URL: '',
  APP_WEB_HOST: '',
  /** The public web app, the bare domain and its www subdomain, separated by blanks. */
  PRODUCT_WEB_HOSTS: '',
  DISTRIBUTION_CHANNEL: 'official',
  MUSIC_CDN_HOST: '',
  OBJECT_STORAGE_HOST: '',
  /** The domain of all hosts of the object storage's provider. */
  OBJECT_STORAGE_DOMAIN: '',
  DOWNLOAD_MIRROR_DOMAIN: '',
  /** The mirrors below that domain, separated by blanks. */
  DOWNLOAD_MIRROR_HOSTS: '',
  /** Hosts of outside services that deliver sound and clips, separated by blanks. */
  OUTSIDE_MEDIA_HOSTS: '',
  /** The legal footer of the settings; a line whose value is unset is left out. */
  MAKER_NAME: '',
  APP_FILING_NUMBER: '',
  APP_FILING_URL: '',
  COMPLAINTS_EMAIL: '',
  /** Whom creators consult on the cooperation page; the line is left out when it is unset. */
  COOPERATION_WECHAT_ID: '',
  /** Where the web fonts' style sheet is asked for, and the origin of the font files. */
  WEB_FONT_STYLE_URL: '',
  WEB_FONT_FILE_ORIGIN: '',
};

export type BuildSettings = typeof defaults;

const localServices: Partial<BuildSettings> = {
  BACKEND_URL: LOCAL_ORIGIN,
  BACKEND_ANON_KEY: LOCAL_ANON_KEY,
  API_BASE_URL: LOCAL_ORIGIN,
  APP_WEB_HOST: 'web.vesaro.invalid',
  PRODUCT_WEB_HOSTS: 'web.vesaro.invalid vesaro.invalid www.vesaro.invalid',
  MAKER_NAME: 'VESARO',
  COMPLAINTS_EMAIL: 'report@vesaro.invalid',
  COOPERATION_WECHAT_ID: 'vesaro-partners',
  WEB_FONT_STYLE_URL: `${LOCAL_ORIGIN}/fonts/css2`,
  WEB_FONT_FILE_ORIGIN: LOCAL_ORIGIN,
};

/** The settings of a build: the environment's values over the defaults of its kind. */
export function buildSettings(mode: string, environment: Record<string, string | undefined>): BuildSettings {
  const base = { ...defaults, ...(mode === 'local-services' ? localServices : {}) };
  for (const name of Object.keys(base) as (keyof BuildSettings)[])
    base[name] = environment[name] ?? base[name];
  return base;
}
