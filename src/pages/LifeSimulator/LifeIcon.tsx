import type { ComponentProps } from 'react';
import { LIFE_ICONS, type LifeIconName } from '@/services/insight/model/lifeChart/icons';

export const LifeIcon = ({ name }: { name: LifeIconName }) => (
  <svg className="life-icon" data-icon={name} viewBox="0 0 24 24" aria-hidden="true">
    <path d={LIFE_ICONS[name]} />
  </svg>
);

interface LifeButtonProps extends ComponentProps<'button'> {
  icon: LifeIconName;
}

export const IconButton = ({ icon, title, ...button }: LifeButtonProps) => (
  <button type="button" className="life-icon-button" title={title} aria-label={title} {...button}>
    <LifeIcon name={icon} />
  </button>
);

export const TextButton = ({ icon, className = '', children, ...button }: LifeButtonProps) => (
  <button type="button" className={`life-button ${className}`} {...button}>
    <LifeIcon name={icon} />
    {children}
  </button>
);
