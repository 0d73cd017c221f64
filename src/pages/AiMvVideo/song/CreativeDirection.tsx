/*
 * Shows the cards of the MV types, a stepper for the number of protagonists and, below them,
 * whatever brief field the parent supplies.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { EAGER_TYPE_COVER_COUNT, imageLoadingProps } from '@/features/mv/imageLoading';
import './CreativeDirection.css';

/** The translated texts and the cover on an MV type's card. */
interface MvTypeCard {
  id: string;
  title: string;
  desc: string;
  tags: readonly string[];
  cover: string;
  /**
   * Goes into the `data-tone` attribute for the stylesheet and has no effect on behaviour.
   */
  tone: string;
}

export interface CreativeDirectionProps {
  songPageLocked: boolean;
  mvTypes: readonly MvTypeCard[];
  /**
   * Compared with the ids of the cards. A value that matches none, such as an empty string, leaves
   * all cards unpressed.
   */
  selectedMvType: string;
  /**
   * The stepper has just these two values. Its buttons send the target number, 1 or 2, and not a
   * step up or down, so even a repeated press can't leave the range.
   */
  protagonistCount: 1 | 2;
  /**
   * Rendered as it is, without the lock being applied to it. The parent has to disable the field
   * itself, and null shows nothing.
   */
  briefField: ReactNode;
  /** Opens the type's details, where it can be selected. A press on the card doesn't select it. */
  onOpenMvType(id: string): void;
  onProtagonistCountChange(count: 1 | 2): void;
}

export function CreativeDirection(props: CreativeDirectionProps) {
  const { t } = useTranslation('aiMvVideo');
  const { songPageLocked: locked, protagonistCount } = props;

  // The cards stay enabled under the lock because they only open details; the stepper is disabled.
  // The covers with an index below `EAGER_TYPE_COVER_COUNT` get other loading attributes than the
  // rest. Their `alt` is empty since the title inside the button already names the card.
  return (
    <>
      <div className="mv-type-grid">
        {props.mvTypes.map(({ id, title, desc, tags, cover, tone }, index) => (
          <button
            key={id}
            type="button"
            className="mv-type-card"
            data-tone={tone}
            aria-pressed={id === props.selectedMvType}
            onClick={() => props.onOpenMvType(id)}
          >
            <img {...imageLoadingProps(index < EAGER_TYPE_COVER_COUNT)} src={cover} alt="" />
            <strong>{title}</strong>
            <span>{desc}</span>
            <small>{tags.join(' / ')}</small>
          </button>
        ))}
      </div>

      <div className="mv-lead-stepper">
        <span>{t('protagonist_count_title')}</span>
        <button
          type="button"
          className="icon-button"
          aria-label={t('protagonist_count_decrease')}
          disabled={locked || protagonistCount === 1}
          onClick={() => props.onProtagonistCountChange(1)}
        >
          −
        </button>
        <output>{protagonistCount}</output>
        <button
          type="button"
          className="icon-button"
          aria-label={t('protagonist_count_increase')}
          disabled={locked || protagonistCount === 2}
          onClick={() => props.onProtagonistCountChange(2)}
        >
          +
        </button>
      </div>

      {props.briefField}
    </>
  );
}
