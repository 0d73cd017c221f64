import { type ComponentProps, type ReactNode, useId } from 'react';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { BackWithVault } from '@/features/vault/BackWithVault';
import './ToolPage.css';

interface ToolPageProps {
  title: string;
  subtitle: string;
  accent: ComponentProps<typeof BackWithVault>['accent'];
  headerAction?: ReactNode;
  children: ReactNode;
}

/** The frame of an audio tool: its header, its cards, the AI notice and the bottom bar. */
export function ToolPage({ title, subtitle, accent, headerAction, children }: ToolPageProps) {
  return (
    <main className="audio-tool">
      <header className="audio-tool-header">
        <h1>
          {title}
          <svg viewBox="0 0 30 22" aria-hidden="true">
            <path d="M2 9v4M7 5v12M12 1v20M17 6v10M22 3v16M27 9v4" />
          </svg>
        </h1>
        <p>{subtitle}</p>
        {headerAction && <div className="audio-tool-action">{headerAction}</div>}
      </header>
      {children}
      <AiContentLabel kind="generated" notice="music_generated" plain className="audio-tool-notice" />
      <BackWithVault accent={accent} />
    </main>
  );
}

interface ToolCardProps {
  number: string;
  title: string;
  /** Says that the card's service is down. */
  warning?: string | false;
  children: ReactNode;
}

export function ToolCard({ number, title, warning, children }: ToolCardProps) {
  const titleId = useId();
  return (
    <section className="audio-tool-card" aria-labelledby={titleId}>
      <header className="audio-tool-card-head">
        <span aria-hidden="true">{number}</span>
        <h2 id={titleId}>{title}</h2>
        {warning && <small>{warning}</small>}
      </header>
      {children}
    </section>
  );
}
