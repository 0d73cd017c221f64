/**
 * Masks phone numbers and e-mail addresses for display, keeping just a few characters at the ends.
 */
const HIDDEN = '****';

const keepEnds = (text: string, head: number, tail: number): string =>
  `${text.slice(0, head)}${HIDDEN}${text.slice(-tail)}`;

/** Returns an empty text if there are no digits. */
export function maskPhone(phone: string): string {
  const digits = phone.replace(/\D/g, '');
  if (!digits) return '';
  // Two digits from each end would reveal all four.
  if (digits.length <= 4) return HIDDEN;
  if (digits.startsWith('86') && digits.length > 11) return `+86 ${keepEnds(digits.slice(2), 3, 4)}`;
  return digits.length >= 7 ? keepEnds(digits, 3, 4) : keepEnds(digits, 2, 2);
}

export function maskEmail(email: string): string {
  if (!email) return '';
  const [local, domain] = email.split('@');
  // Without a name or a domain, the text is masked as a whole: 'nobody' becomes 'no****dy'.
  if (!local || !domain) return email.length > 4 ? keepEnds(email, 2, 2) : HIDDEN;
  return `${local[0]}***${local.length > 1 ? local.at(-1) : ''}@${domain}`;
}
