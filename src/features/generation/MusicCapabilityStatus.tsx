import { useTranslation } from 'react-i18next';
import { capabilityStateLabel, type MusicCapability } from '@/services/music/model/capabilities';
import './MusicCapabilityStatus.css';

interface MusicCapabilityStatusProps {
  capability: MusicCapability;
  /** Shows the reason only in the tooltip. */
  compact?: boolean;
}

/** Shows whether a server feature is available, and if not, why. */
export function MusicCapabilityStatus({ capability, compact = false }: MusicCapabilityStatusProps) {
  const { t } = useTranslation('music');
  const label = t(`music_capability_state_${capabilityStateLabel(capability)}`);
  const reason = capability.reason || (capability.enabled ? '' : t('music_capability_unavailable'));

  return (
    <span
      className={`music-capability-status state-${capability.state}${compact ? ' compact' : ''}`}
      role="img"
      title={reason || undefined}
      aria-label={reason ? `${label}: ${reason}` : label}
    >
      <span className="music-capability-dot" aria-hidden="true" />
      {label}
      {reason && !compact && <small className="music-capability-reason">{reason}</small>}
    </span>
  );
}
