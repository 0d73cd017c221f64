import type { ReactNode } from 'react';
import { useNavigate } from 'react-router';

interface ArchiveSectionProps {
  glyph: string;
  title: string;
  /** Shown above the veil. */
  notice?: ReactNode;
  /** Covers the content, which is then a sample, with a veil and this link to unlock it. */
  unlock?: { label: string; path: string };
  children: ReactNode;
}

export function ArchiveLink({
  path,
  isPrimary,
  children,
}: {
  path: string;
  isPrimary?: boolean;
  children: string;
}) {
  const navigate = useNavigate();
  return (
    <button
      type="button"
      className={isPrimary ? 'button button--primary' : 'button'}
      onClick={() => navigate(path)}
    >
      {children}
    </button>
  );
}

export function ArchiveSection({ glyph, title, notice, unlock, children }: ArchiveSectionProps) {
  return (
    <section className="soul-section">
      <h2 className="soul-section-title">
        <span aria-hidden="true">{glyph}</span>
        {title}
      </h2>
      {notice}
      {unlock ? (
        <div className="soul-locked">
          <div className="soul-locked-sample" aria-hidden="true">
            {children}
          </div>
          <ArchiveLink path={unlock.path} isPrimary>
            {unlock.label}
          </ArchiveLink>
        </div>
      ) : (
        children
      )}
    </section>
  );
}
