import { useTranslation } from 'react-i18next';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import {
  MBTI_THEME_SWATCHES,
  type MbtiTheme,
  nextMbtiResultTheme,
} from '@/services/insight/model/mbtiThemes';

interface MbtiResultHeaderProps {
  theme: MbtiTheme;
  onThemeChange(theme: MbtiTheme): void;
  onBack(): void;
}

export function MbtiResultHeader({ theme, onThemeChange, onBack }: MbtiResultHeaderProps) {
  const { t } = useTranslation('mbti');
  return (
    <header className="mbti-header">
      <BackButton className="back-btn mbti-result-header-back" onClick={onBack}>
        {t('result_back_btn')}
      </BackButton>
      <button
        type="button"
        className="theme-switcher"
        onClick={() => onThemeChange(nextMbtiResultTheme(theme))}
      >
        {t(`theme_${theme}_label`)}
        <span className="theme-swatch" style={{ background: MBTI_THEME_SWATCHES[theme] }} />
      </button>
    </header>
  );
}
