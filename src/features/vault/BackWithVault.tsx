import { useNavigate } from 'react-router';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { BackIcon } from '@/components/media/BackIcon';
import { CreativeVaultCard, type CreativeVaultCardProps } from './CreativeVaultCard';
import './BackWithVault.css';

interface BackWithVaultProps extends Pick<CreativeVaultCardProps, 'lang' | 'accent'> {
  /** One step back in the history when left out; `fallback` is where a visit that began here leads. */
  onBack?: () => void;
  fallback?: string;
  /** Opens the archive page when left out. */
  onVault?: () => void;
  /** Over the bottom of the screen; otherwise in the page's flow. */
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
