import {
  capabilityUnavailableReason,
  isCapabilityAvailable,
  type MusicCapabilityKey,
  type MusicCapabilitySnapshot,
} from '@/services/music/model/capabilities';
import './fields.css';

interface CapabilityDotProps {
  capabilities: MusicCapabilitySnapshot;
  capability: MusicCapabilityKey;
}

/** Marks a button whose tool is switched off or unhealthy. */
export function CapabilityDot({ capabilities, capability }: CapabilityDotProps) {
  if (isCapabilityAvailable(capabilities, capability)) return null;
  const reason = capabilityUnavailableReason(capabilities, capability);
  return <span className="vm-alert-dot" role="img" aria-label={reason} title={reason} />;
}
