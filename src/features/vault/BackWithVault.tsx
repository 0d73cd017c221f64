import { useNavigate } from 'react-router';
import { usePageBack } from '@/components/layout/usePageBack';
import { CreativeVaultCard, type CreativeVaultCardProps } from './CreativeVaultCard';
import { ChevronLeftIcon } from './icons';
import './BackWithVault.css';

interface BackWithVaultProps extends Pick<CreativeVaultCardProps, 'lang' | 'accent'> {
  /** One step back in the history when left out. */
  onBack?: () => void;
  /** Opens the archive page when left out. */
  onVault?: () => void;
  /** Over the bottom of the screen; otherwise in the page's flow. */
  fixed?: boolean;
}

/** The bottom bar of the creation pages. */
export function BackWithVault({ onBack, onVault, lang, accent, fixed = true }: BackWithVaultProps) {
  const navigate = useNavigate();
  const goBack = usePageBack();
  return (
    <div className="back-with-vault" data-fixed={fixed} data-bottom-bar={fixed || undefined}>
      <button type="button" className="back-with-vault-back" aria-label="back" onClick={onBack ?? goBack}>
        <ChevronLeftIcon size={14} />
        BACK
      </button>
      <CreativeVaultCard
        compact
        lang={lang}
        accent={accent}
        onClick={onVault ?? (() => navigate('/archive'))}
      />
    </div>
  );
}
