/** An outline on a 24 × 24 grid, in the colour of the text. */
export const LineIcon = ({ path, size = 16 }: { path: string; size?: number }) => (
  <svg
    viewBox="0 0 24 24"
    width={size}
    height={size}
    fill="none"
    stroke="currentColor"
    strokeWidth={1.8}
    strokeLinecap="round"
    strokeLinejoin="round"
    aria-hidden="true"
  >
    <path d={path} />
  </svg>
);

export const CheckIcon = ({ size }: { size?: number }) => (
  <LineIcon path="m5 12.5 4.5 4.5L19 7.5" size={size} />
);

export const PlusIcon = () => <LineIcon path="M12 5v14M5 12h14" size={13} />;

export const RemoveIcon = () => <LineIcon path="m6 6 12 12M18 6 6 18" size={11} />;

export const ChevronIcon = () => <LineIcon path="m6 9 6 6 6-6" size={18} />;
