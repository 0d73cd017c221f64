import { useNavigate } from 'react-router';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { BackIcon } from '@/components/media/BackIcon';
import { CreativeVaultCard, type CreativeVaultCardProps } from './CreativeVaultCard';
import './BackWithVault.css';

interface BackWithVaultProps extends Pick<CreativeVaultCardProps, 'lang' | 'accent'> {
  /** By default, goes one step back in the history, or to `fallback` if the visit began on this page. */
  onBack?: () => void;
  fallback?: string;
  /** Opens the archive page by default. */
  onVault?: () => void;
  /** Shows the bar at the bottom of the screen instead of in the page's flow. */
  fixed?: boolean;
}

/** The bottom bar of the creation pages. */
export function BackWithVault({ onBack, fallback, onVault, lang, accent, fixed = true }: BackWithVaultProps) {
  const navigate = useNavigate();
  return (
    <div className="back-with-vault" data-fixed={fixed} data-bottom-bar={fixed || undefined}>
      <BackButton
        className="back-with-vault-back"
        label="back"
        icon={<BackIcon size={14} />}
        fallback={fallback}
        onClick={onBack}
      >
        BACK
      </BackButton>
      <CreativeVaultCard
        compact
        lang={lang}
        accent={accent}
        onClick={onVault ?? (() => navigate('/archive'))}
      />
    </div>
  );
}
