export const WechatIcon = () => (
  <svg viewBox="0 0 32 32" aria-hidden="true">
    <path d="M16 6C9.4 6 4 10.3 4 15.6c0 3 1.7 5.7 4.4 7.4L7.6 27l4.3-2.3c1.3.3 2.7.5 4.1.5 6.6 0 12-4.3 12-9.6S22.6 6 16 6Z" />
    <circle cx="11.8" cy="14.5" r="1" />
    <circle cx="20.2" cy="14.5" r="1" />
  </svg>
);

export const MomentsIcon = () => (
  <svg viewBox="0 0 32 32" aria-hidden="true">
    <circle cx="16" cy="16" r="6.5" />
    {[0, 45, 90, 135, 180, 225, 270, 315].map((angle) => (
      <path key={angle} d="M16 6.5V3.5" transform={`rotate(${angle} 16 16)`} />
    ))}
  </svg>
);

export const CopyLinkIcon = () => (
  <svg viewBox="0 0 32 32" aria-hidden="true">
    <rect x="5" y="10" width="14" height="17" rx="3" />
    <path d="M9 15.5h6M9 19h6M9 22.5h4" />
    <path d="M12 6.8A2.8 2.8 0 0 1 14.8 4h9.4A2.8 2.8 0 0 1 27 6.8v12.4a2.8 2.8 0 0 1-2.8 2.8H23" />
  </svg>
);
