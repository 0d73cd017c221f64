import type { ReactNode } from 'react';
import { LineIcon } from '@/components/media/LineIcon';

/** Line icons in the colour of the surrounding text. */
function TabIcon({ children }: { children: ReactNode }) {
  return (
    <LineIcon size={24} strokeWidth={1.5}>
      {children}
    </LineIcon>
  );
}

const Dot = ({ x = 12, y = 12, r = 1.4 }: { x?: number; y?: number; r?: number }) => (
  <circle cx={x} cy={y} r={r} fill="currentColor" stroke="none" />
);

/** A spark. */
export const InspirationIcon = () => (
  <TabIcon>
    <Dot r={1.9} />
    <path d="M12 3.2v4M12 16.8v4M4.4 7.6l3.5 2M16.1 14.4l3.5 2M4.4 16.4l3.5-2M16.1 9.6l3.5-2" />
  </TabIcon>
);

const RING = [0, 60, 120, 180, 240, 300].map((degrees) => {
  const angle = ((degrees - 90) * Math.PI) / 180;
  return { x: Math.cos(angle), y: Math.sin(angle) };
});

/** A dot and its six neighbours. */
export const ExploreIcon = () => (
  <TabIcon>
    <Dot r={1.9} />
    <path
      opacity="0.45"
      strokeWidth="1.1"
      d={RING.map(({ x, y }) => `M${12 + 3.4 * x} ${12 + 3.4 * y}L${12 + 6 * x} ${12 + 6 * y}`).join('')}
    />
    {RING.map(({ x, y }) => (
      <circle key={`${x} ${y}`} cx={12 + 7.9 * x} cy={12 + 7.9 * y} r="1.75" strokeWidth="1.3" />
    ))}
  </TabIcon>
);

export const MusicIcon = () => (
  <TabIcon>
    <path d="M9 17.6V6.2l10.2-2v11.4M9 9.6l10.2-2" />
    <ellipse cx="6.5" cy="17.6" rx="2.5" ry="2.1" />
    <ellipse cx="16.7" cy="15.6" rx="2.5" ry="2.1" />
  </TabIcon>
);

/** A four-pointed star. */
export const EditionIcon = () => (
  <TabIcon>
    <path d="M12 2.8c.9 5.6 3.6 8.3 9.2 9.2-5.6.9-8.3 3.6-9.2 9.2-.9-5.6-3.6-8.3-9.2-9.2 5.6-.9 8.3-3.6 9.2-9.2Z" />
  </TabIcon>
);

/** A shield with a plus. */
export const GuardianIcon = () => (
  <TabIcon>
    <path d="M12 2.9l7.4 2.7v5.6c0 4.6-2.9 8.1-7.4 9.9-4.5-1.8-7.4-5.3-7.4-9.9V5.6Z" />
    <path d="M12 8.4v6.4M8.8 11.6h6.4" />
  </TabIcon>
);

/** Two rings with the four points of a compass. */
export const CirclesIcon = () => (
  <TabIcon>
    <circle cx="12" cy="12" r="7.2" />
    <circle cx="12" cy="12" r="3" />
    <path d="M12 2.4v2.4M12 19.2v2.4M2.4 12h2.4M19.2 12h2.4" />
  </TabIcon>
);

/** A heart with a plus. */
export const MatchIcon = () => (
  <TabIcon>
    <path d="M12 20.2C6.6 16.5 3.2 13.2 3.2 9.1a4.7 4.7 0 0 1 8.8-2.3 4.7 4.7 0 0 1 8.8 2.3c0 4.1-3.4 7.4-8.8 11.1Z" />
    <path d="M12 9.4v5M9.5 11.9h5" />
  </TabIcon>
);

export const MyIcon = () => (
  <TabIcon>
    <circle cx="12" cy="8" r="4.1" />
    <path d="M4.2 20.4c.7-4.1 3.7-6.3 7.8-6.3s7.1 2.2 7.8 6.3" />
  </TabIcon>
);

/** A sprout. */
export const GrowIcon = () => (
  <TabIcon>
    <path d="M12 21v-9.4" />
    <path d="M12 13.6c-4.6 0-7.3-2.3-7.6-7 4.7.1 7.3 2.5 7.6 7Z" />
    <path d="M12 11.4c.1-4.4 2.6-7.3 7.8-7.6.1 5-2.9 7.7-7.8 7.6Z" />
  </TabIcon>
);

/** A page with a folded corner and two lines. */
export const ArchiveIcon = () => (
  <TabIcon>
    <path d="M13.8 3H7.2A1.7 1.7 0 0 0 5.5 4.7v14.6A1.7 1.7 0 0 0 7.2 21h9.6a1.7 1.7 0 0 0 1.7-1.7V7.7Z" />
    <path d="M13.8 3v4.7h4.7M8.9 12.4h6.2M8.9 16.2h6.2" />
  </TabIcon>
);

/** A cabinet whose knob has its own colour. */
export const VaultIcon = () => (
  <TabIcon>
    <path d="M4.2 8.2h15.6v10.6a1.4 1.4 0 0 1-1.4 1.4H5.6a1.4 1.4 0 0 1-1.4-1.4Z" />
    <path d="M3.2 4.2h17.6v4H3.2ZM4.2 14.2h15.6" />
    <circle className="floating-vault-knob" cx="12" cy="11.2" r="1.2" stroke="none" />
  </TabIcon>
);
