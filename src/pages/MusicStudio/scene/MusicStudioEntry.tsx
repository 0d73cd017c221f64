import { useTranslation } from 'react-i18next';
import { guideAnchor, type StudioTool } from '../model/tools';
import { StudioIcon } from './StudioIcon';
import { SweepPiece } from './SweepPiece';
import './MusicStudioEntry.css';

/** What each piece adds to its entry's seed; the title's characters continue from the title's value. */
const PIECE_SEEDS = { title: 10, subtitle: 20, line: 25, button: 27, mark: 30, icon: 40 };

interface MusicStudioEntryProps {
  tool: StudioTool;
  seed: number;
  /** While this is set, the pieces are scattered and the entry ignores taps. */
  entering: boolean;
  onOpen: () => void;
}

export function MusicStudioEntry({ tool, seed, entering, onOpen }: MusicStudioEntryProps) {
  const { t, i18n } = useTranslation('music');
  const title = t(`${tool.texts}_big`);
  const subtitle = t(`${tool.texts}_small`);
  const seedOf = (piece: keyof typeof PIECE_SEEDS) => 10 * seed + PIECE_SEEDS[piece];
  const characters = [...title].map((character, index) => ({ character, seed: seedOf('title') + index }));

  return (
    <button
      type="button"
      className={`studio-entry studio-entry--${tool.id} studio-entry--${tool.align}`}
      lang={i18n.language}
      data-guide={guideAnchor(tool.id)}
      data-entering={entering || undefined}
      aria-label={`${title} · ${subtitle}`}
      onClick={onOpen}
    >
      <span className="studio-entry-head">
        <span className="studio-entry-title">
          {characters.map((piece) => (
            <SweepPiece key={piece.seed} seed={piece.seed}>
              {piece.character}
            </SweepPiece>
          ))}
        </span>
        {tool.mark && (
          <SweepPiece seed={seedOf('mark')}>
            <span className={`studio-entry-mark studio-entry-mark--${tool.mark}`} />
          </SweepPiece>
        )}
      </span>
      <SweepPiece seed={seedOf('subtitle')} className="studio-entry-subtitle">
        {subtitle}
      </SweepPiece>
      <SweepPiece seed={seedOf('line')} className="studio-entry-line">
        {t(`${tool.texts}_sub`)}
      </SweepPiece>
      <SweepPiece seed={seedOf('button')} className="studio-entry-action">
        <span className="studio-entry-pill">
          <span className="studio-entry-pill-dot" />
          {t(`${tool.texts}_cta`)}
          <span>→</span>
        </span>
      </SweepPiece>
      <SweepPiece seed={seedOf('icon')} className={`studio-entry-icon studio-entry-icon--${tool.icon}`}>
        <StudioIcon kind={tool.icon} />
      </SweepPiece>
    </button>
  );
}
