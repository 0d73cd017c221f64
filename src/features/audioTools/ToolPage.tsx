import { type ComponentProps, type ReactNode, useId } from 'react';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { BackWithVault } from '@/features/vault/BackWithVault';
import './ToolPage.css';

const WAVE_EMBLEM = (
  <svg viewBox="0 0 30 22" strokeWidth="1.8" aria-hidden="true">
    <path d="M2 9v4M7 5v12M12 1v20M17 6v10M22 3v16M27 9v4" />
  </svg>
);

interface ToolPageProps {
  title: ReactNode;
  emblem?: ReactNode;
  subtitle: string;
  accent: ComponentProps<typeof BackWithVault>['accent'];
  headerAction?: ReactNode;
  contentKind?: ComponentProps<typeof AiContentLabel>['kind'];
  children: ReactNode;
}

/** The layout of an audio tool: header, cards, AI notice and bottom bar. */
export function ToolPage({
  title,
  emblem = WAVE_EMBLEM,
  subtitle,
  accent,
  headerAction,
  contentKind = 'generated',
  children,
}: ToolPageProps) {
  return (
    <main className="tool-page audio-tool">
      <header className="audio-tool-header">
        <h1>
          {title}
          {emblem}
        </h1>
        <p>{subtitle}</p>
        {headerAction && <div className="audio-tool-action">{headerAction}</div>}
      </header>
      {children}
      <AiContentLabel kind={contentKind} notice="music_generated" plain className="audio-tool-notice" />
      <BackWithVault accent={accent} fallback="/music-studio" />
    </main>
  );
}

interface ToolCardProps {
  number: string;
  title: string;
  /** Shown when the card's service isn't available. */
  warning?: string | false;
  /** A short note at the end of the heading's row. */
  tag?: string;
  headerAction?: ReactNode;
  /** Omits the frame, for content that has its own cards. */
  bare?: boolean;
  children: ReactNode;
}

export function ToolCard({ number, title, warning, tag, headerAction, bare, children }: ToolCardProps) {
  const titleId = useId();
  return (
    <section className="audio-tool-card" data-bare={bare} aria-labelledby={titleId}>
      <header className="audio-tool-card-head">
        <span aria-hidden="true">{number}</span>
        <h2 id={titleId}>{title}</h2>
        {warning && <small data-warning>{warning}</small>}
        {tag && <small>{tag}</small>}
        {headerAction}
      </header>
      {children}
    </section>
  );
}
