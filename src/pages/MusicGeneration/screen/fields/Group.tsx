import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { isEnglish } from '@/texts/languages';
import { GuideButton, type GuideKind } from './GuideButton';
import './fields.css';

interface GroupProps {
  label: string;
  /** Shown after the label; the English interface shows it instead of the label. */
  english?: string;
  guide?: GuideKind;
  /** Shown at the end of the label's line. */
  aside?: ReactNode;
  children: ReactNode;
}

/** A labelled part of a panel or card. */
export function Group({ label, english, guide, aside, children }: GroupProps) {
  const { i18n } = useTranslation('music');
  const isBilingual = english && !isEnglish(i18n.language);
  return (
    <div className="vm-group">
      <div className="vm-group-head">
        <h3>
          {isBilingual ? label : (english ?? label)} {isBilingual && <small>{english}</small>}
        </h3>
        {guide && <GuideButton kind={guide} />}
        {aside && <span className="vm-group-aside">{aside}</span>}
      </div>
      {children}
    </div>
  );
}
