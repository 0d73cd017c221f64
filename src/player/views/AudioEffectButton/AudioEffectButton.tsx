import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import { useAudioEffect } from '../../effects/useAudioEffect';
import type { AssemblyKey } from '../FullScreen/assembly';
import { Icon } from '../Icon';
import { AudioEffectMenu } from './AudioEffectMenu';
import './AudioEffectButton.css';

interface AudioEffectButtonProps {
  className?: string;
  disabled?: boolean;
  assemblyKey?: AssemblyKey;
}

/** A tap turns an active effect off. While none is active, it opens the presets. */
export function AudioEffectButton({ className, disabled = false, assemblyKey }: AudioEffectButtonProps) {
  const { t } = useTranslation('common');
  const effect = useAudioEffect();
  const trigger = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  if (!effect.available) return null;

  const isOn = effect.preset !== 'off';
  const label = t('player.audio_effect_current', {
    preset: t(`player.audio_effect_presets.${effect.preset}`),
  });

  return (
    <div className={classNames('gmp-audio-effect', className)}>
      <button
        ref={trigger}
        type="button"
        className={classNames('gmp-audio-effect-trigger', isOn && 'active')}
        title={label}
        aria-label={label}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        data-assembly={assemblyKey}
        disabled={disabled || effect.busy}
        onClick={() => {
          if (isOn) effect.clear();
          setOpen(!isOn && !isOpen);
        }}
      >
        <Icon name="wave" size={20} className="gmp-audio-effect-icon" />
      </button>
      {isOpen && <AudioEffectMenu effect={effect} trigger={trigger} onClose={() => setOpen(false)} />}
    </div>
  );
}
