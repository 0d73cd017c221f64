/**
 * Draws a gold warning triangle that screen readers skip, so the warning itself must be given as
 * text.
 */
export function WarningIcon() {
  return (
    <svg width="14" height="14" viewBox="0 0 16 16" fill="none" stroke="var(--gold)" aria-hidden="true">
      <path
        d="M8 2.2 14.4 13.4H1.6ZM8 6.4v3.4M8 11.6v.1"
        strokeWidth="1.3"
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </svg>
  );
}
