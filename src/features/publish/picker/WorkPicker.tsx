/*
 * Shows one tab for each work type and, below the tabs, the candidates of the type that is
 * expanded. The catalog and the choice come in as props, and clicks go out through onTab, onSelect
 * and onCreate, so the selection itself is kept by the caller. The one piece of state held here is
 * the height of each candidate area. Warnings and load errors appear between the tabs and that
 * area.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { candidateDisabledText } from '../candidates/display';
import { type CandidateRef, knownCount, PUBLISH_TYPES, type PublishType } from '../model/candidate';
import type { Choice, Entry } from '../model/choice';
import { CandidateArea } from './CandidateArea';
import type { CatalogState } from './useCatalog';
import './WorkPicker.css';

interface WorkPickerProps {
  catalog: CatalogState;
  choice: Choice;
  /** While a work is being published, the selection can't change. */
  isLocked: boolean;
  onTab: (type: PublishType) => void;
  onSelect: (candidate: CandidateRef) => void;
  /** Opens the page on which works of this type are created. */
  onCreate: (type: PublishType) => void;
}

export function WorkPicker({ catalog, choice, isLocked, onTab, onSelect, onCreate }: WorkPickerProps) {
  const { t } = useTranslation('publishWork');
  // Kept here because CandidateArea is keyed by its type and mounts afresh when the type changes.
  // A height set for one type is thus still there when its tab is expanded again; until then the
  // type has no entry and heightPx is undefined.
  const [heights, setHeights] = useState<Partial<Record<PublishType, number>>>({});
  // The active and the expanded type are separate values, as a tab can be selected while no area
  // is open. The warning shows only while its own type is expanded.
  const { activeType, expandedType, warning } = choice;

  return (
    <section className="publish-picker" aria-label={t('aria.pick_work')} inert={isLocked}>
      <div className="publish-tabs" role="tablist" aria-label={t('aria.work_type')}>
        {PUBLISH_TYPES.map((type) => (
          <button
            key={type}
            type="button"
            role="tab"
            className="publish-tab"
            aria-selected={type === activeType}
            aria-expanded={type === expandedType}
            onClick={() => onTab(type)}
          >
            {t(`type.${type}`)}
            <small>
              {knownCount(
                catalog.candidates.filter((candidate) => candidate.type === type),
                catalog.isPartial(type),
              )}
            </small>
          </button>
        ))}
      </div>
      {catalog.loadError && !expandedType && (
        <LoadFailed small text={catalog.loadError} onRetry={catalog.reload} />
      )}
      {warning && warning.type === expandedType && <EntryWarning entry={warning} />}
      {expandedType && (
        <CandidateArea
          key={expandedType}
          type={expandedType}
          catalog={catalog}
          choice={choice}
          heightPx={heights[expandedType]}
          onResize={(heightPx) => setHeights((others) => ({ ...others, [expandedType]: heightPx }))}
          onSelect={onSelect}
          onCreate={onCreate}
        />
      )}
    </section>
  );
}

/**
 * Without a source, the title falls back to the name of the type and the text says that the source
 * wasn't found.
 */
function EntryWarning({ entry: { type, source } }: { entry: Entry }) {
  const { t } = useTranslation('publishWork');
  return (
    <div className="publish-entry-warning" role="alert">
      <strong>{t('entry.blocked_title', { title: source?.title ?? t(`type.${type}`) })}</strong>
      <p>{source ? candidateDisabledText(source, t) : t('entry.source_not_found')}</p>
    </div>
  );
}
