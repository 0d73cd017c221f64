/** The time zone in which the server computes days and quotas, and the region for a new profile. */

const MAX_ZONE_LENGTH = 64;

/**
 * A region with several zones lists them in one string, separated by single spaces. Each zone may
 * stand under one region only, because the reversed map below keeps just the last one.
 */
const REGION_ZONES: Record<string, string> = {
  CN: 'Asia/Shanghai Asia/Chongqing Asia/Harbin Asia/Urumqi',
  HK: 'Asia/Hong_Kong',
  MO: 'Asia/Macau',
  TW: 'Asia/Taipei',
  JP: 'Asia/Tokyo',
  KR: 'Asia/Seoul',
  SG: 'Asia/Singapore',
  TH: 'Asia/Bangkok',
  IN: 'Asia/Kolkata',
  AE: 'Asia/Dubai',
  ID: 'Asia/Jakarta',
  MY: 'Asia/Kuala_Lumpur',
  PH: 'Asia/Manila',
  VN: 'Asia/Ho_Chi_Minh',
  GB: 'Europe/London',
  FR: 'Europe/Paris',
  DE: 'Europe/Berlin',
  IT: 'Europe/Rome',
  ES: 'Europe/Madrid',
  NL: 'Europe/Amsterdam',
  BE: 'Europe/Brussels',
  AT: 'Europe/Vienna',
  SE: 'Europe/Stockholm',
  NO: 'Europe/Oslo',
  FI: 'Europe/Helsinki',
  DK: 'Europe/Copenhagen',
  PL: 'Europe/Warsaw',
  RU: 'Europe/Moscow',
  TR: 'Europe/Istanbul',
  PT: 'Europe/Lisbon',
  CH: 'Europe/Zurich',
  CZ: 'Europe/Prague',
  US: 'America/New_York America/Chicago America/Denver America/Los_Angeles',
  CA: 'America/Toronto America/Vancouver America/Montreal',
  BR: 'America/Sao_Paulo',
  MX: 'America/Mexico_City',
  AR: 'America/Buenos_Aires',
  CO: 'America/Bogota',
  CL: 'America/Santiago',
  PE: 'America/Lima',
  AU: 'Australia/Sydney Australia/Melbourne Australia/Brisbane',
  NZ: 'Pacific/Auckland',
  FJ: 'Pacific/Fiji',
  EG: 'Africa/Cairo',
  NG: 'Africa/Lagos',
  ZA: 'Africa/Johannesburg',
  KE: 'Africa/Nairobi',
};

/**
 * The same table by zone: "Asia/Urumqi" gives CN. Names must match exactly.
 */
const ZONE_REGIONS = new Map(
  Object.entries(REGION_ZONES).flatMap(([region, zones]) => zones.split(' ').map((zone) => [zone, region])),
);

/**
 * Zones that were found to be valid. Checking one creates a formatter, which takes milliseconds on a phone.
 */
const validZones = new Set<string>();

/**
 * The constructor throws a RangeError for an unknown zone, and that is the whole test. Only
 * successes are remembered, so an invalid zone is tried again on each call.
 */
export function isValidTimeZone(zone: string): boolean {
  // Comes first, so that an overlong text neither costs a formatter nor enters the set.
  if (!zone || zone.length > MAX_ZONE_LENGTH) return false;
  if (validZones.has(zone)) return true;
  try {
    new Intl.DateTimeFormat('en', { timeZone: zone }).format(new Date());
    validZones.add(zone);
    return true;
  } catch {
    return false;
  }
}

export function detectDeviceTimeZone(): string | null {
  try {
    const zone = new Intl.DateTimeFormat().resolvedOptions().timeZone;
    return isValidTimeZone(zone) ? zone : null;
  } catch {
    return null;
  }
}

let clientOverride = '';
/**
 * A null name is cached too, so a device without a valid zone isn't asked again for every request.
 */
let deviceZone: { name: string | null; offset: number } | null = null;

/** The time-zone provider publishes its effective zone here, for callers outside the component tree. */
export function setClientTimeZoneOverride(zone: string): void {
  clientOverride = zone;
  // Makes the next lookup detect the device's zone anew, even if the offset is the same.
  deviceZone = null;
}

/** The device's zone, cached for the requests, and read again when the clock's UTC offset changes. */
function lastingDeviceTimeZone(): string | null {
  const offset = new Date().getTimezoneOffset();
  // Before the first detection the left side is undefined, which differs from every offset, so the
  // zone is read then as well.
  if (deviceZone?.offset !== offset) deviceZone = { name: detectDeviceTimeZone(), offset };
  return deviceZone.name;
}

export function getEffectiveTimeZone(): string {
  // "UTC" counts as no choice: on a device in Asia/Taipei the result is Asia/Taipei. Any other
  // override is returned as it was set, without a check.
  if (clientOverride && clientOverride !== 'UTC') return clientOverride;
  return lastingDeviceTimeZone() ?? 'UTC';
}

export const timezoneHeaders = (): { 'X-Client-Timezone': string } => ({
  'X-Client-Timezone': getEffectiveTimeZone(),
});

/** "zh-Hans-CN" gives CN; a tag without a region gives null. */
export function regionFromLanguageTag(tag: string): string | null {
  // The first part is the language and is dropped, else "en" would be read as a region. In
  // "es-419" no later part has two letters, so the result is null.
  const region = tag
    .split('-')
    .slice(1)
    .findLast((part) => /^[a-z]{2}$/i.test(part));
  return region?.toUpperCase() ?? null;
}

export function isValidRegionCode(code: string): boolean {
  const region = code.trim().toUpperCase();
  if (!/^[A-Z]{2}$/.test(region)) return false;
  try {
    // For a code without a name, `of` returns the code itself, and for "ZZ" a placeholder name.
    // Both are refused.
    const name = new Intl.DisplayNames(['en'], { type: 'region' }).of(region);
    return Boolean(name) && name !== region && name !== 'Unknown Region';
  } catch {
    // Where region names aren't supported, the two-letter form alone decides.
    return true;
  }
}

export const regionFromTimeZone = (zone: string): string | null =>
  isValidTimeZone(zone) ? (ZONE_REGIONS.get(zone) ?? null) : null;

/**
 * The browser's language goes first, then the given tag, then the clock's zone. With "zh", "en"
 * and Asia/Taipei the result is TW.
 */
export function detectRegionCode(languageTag: string): string | null {
  return (
    regionFromLanguageTag(navigator.language ?? '') ??
    regionFromLanguageTag(languageTag) ??
    regionFromTimeZone(detectDeviceTimeZone() ?? '')
  );
}
