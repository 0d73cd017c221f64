import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { BackBar } from '@/components/layout/BackBar/BackBar';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';

const LOAD_LIMIT_MS = 10_000;
/** The test reports before its document has loaded, so a document without it is an error page. */
const REPORT_LIMIT_MS = 500;

interface TestCoverProps {
  isLoaded: boolean;
  onRetry: () => void;
}

/** Lies over the frame until the test is there, which then has a way back of its own. */
export function TestCover({ isLoaded, onRetry }: TestCoverProps) {
  const { t } = useTranslation('mbti');
  const [isLate, setLate] = useState(false);

  useEffect(() => {
    const timer = setTimeout(() => setLate(true), isLoaded ? REPORT_LIMIT_MS : LOAD_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isLoaded]);

  return (
    <div className="mbti-test-cover">
      <BackBar backLabel={t('result_back_btn')} title={t('test_iframe_title')} />
      {isLate ? (
        <LoadFailed text={t('test_load_failed')} onRetry={onRetry} />
      ) : (
        <GlyphNotice glyph="✦" role="status">
          {t('test_loading')}
        </GlyphNotice>
      )}
    </div>
  );
}
