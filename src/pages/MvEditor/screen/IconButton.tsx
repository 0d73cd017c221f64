import type { ComponentProps } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '@/lib/dom/classNames';
import type { EditorTextKey } from '../editorApi';
import { MvEditorIcon, type MvEditorIconName } from './MvEditorIcon';

interface IconButtonProps extends ComponentProps<'button'> {
  icon: MvEditorIconName;
  labelKey: EditorTextKey;
}

export function IconButton({ icon, labelKey, className, ...button }: IconButtonProps) {
  const { t } = useTranslation('aiMvVideo');
  return (
    <button
      type="button"
      className={classNames('icon-button', className)}
      aria-label={t(labelKey)}
      {...button}
    >
      <MvEditorIcon name={icon} />
    </button>
  );
}
