import type { ComponentProps } from 'react';
import type { AssemblyKey } from '../FullScreen/assembly';
import { Icon } from '../Icon';
import './Controls.css';

interface IconButtonProps extends ComponentProps<'button'> {
  icon: ComponentProps<typeof Icon>['name'];
  size: number;
  label: string;
  assemblyKey?: AssemblyKey;
}

export function IconButton({ icon, size, label, assemblyKey, ...button }: IconButtonProps) {
  return (
    <button type="button" aria-label={label} title={label} data-assembly={assemblyKey} {...button}>
      <Icon name={icon} size={size} />
    </button>
  );
}
