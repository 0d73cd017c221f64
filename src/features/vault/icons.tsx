import type { ReactNode } from 'react';
import { LineIcon } from '@/components/media/LineIcon';

function Icon({ size = 20, children }: { size?: number; children: ReactNode }) {
  return (
    <LineIcon size={size} strokeWidth={1.6}>
      {children}
    </LineIcon>
  );
}

/** A box with a dot in the colour `--cv-accent`. */
export const VaultBoxIcon = ({ size = 24 }: { size?: number }) => (
  <Icon size={size}>
    <rect x="3" y="4" width="18" height="5" rx="1.4" />
    <path d="M4.8 9v9.4A1.6 1.6 0 0 0 6.4 20h11.2a1.6 1.6 0 0 0 1.6-1.6V9" />
    <circle cx="12" cy="14.2" r="2" fill="var(--cv-accent, currentColor)" stroke="none" />
  </Icon>
);

export const NoteIcon = () => (
  <Icon size={26}>
    <path d="M9 17.5V6l10-2v11.5" />
    <circle cx="6.5" cy="17.5" r="2.5" />
    <circle cx="16.5" cy="15.5" r="2.5" />
  </Icon>
);

export const MicrophoneIcon = () => (
  <Icon size={14}>
    <rect x="9" y="3" width="6" height="11" rx="3" />
    <path d="M5.5 11.5a6.5 6.5 0 0 0 13 0M12 18v3" />
  </Icon>
);

export const CrossIcon = () => (
  <Icon>
    <path d="M6 6l12 12M18 6 6 18" />
  </Icon>
);

export const ChevronDownIcon = () => (
  <Icon size={18}>
    <path d="m6 9 6 6 6-6" />
  </Icon>
);

export const MoreIcon = () => (
  <Icon>
    <path d="M5.5 12h0M12 12h0M18.5 12h0" strokeWidth={3} />
  </Icon>
);

export const GripIcon = () => (
  <Icon size={18}>
    <path d="M9 6h0M15 6h0M9 12h0M15 12h0M9 18h0M15 18h0" strokeWidth={2.8} />
  </Icon>
);
