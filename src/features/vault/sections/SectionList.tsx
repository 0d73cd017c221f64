import { type PointerEvent, type ReactNode, useId, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ChevronDownIcon, GripIcon } from '../icons';
import type { VaultSection, VaultSectionId } from '../model/sectionOrder';
import { countText } from '../model/stats';
import { useSectionDrag } from './useSectionDrag';
import type { Sections } from './useSections';
import './SectionList.css';

interface SectionContent {
  count: number;
  /** True if only some of the items have been loaded and counted. */
  hasMore?: boolean;
  body: ReactNode;
}

interface SectionListProps {
  sections: Sections;
  contents: Record<VaultSectionId, SectionContent>;
}

/**
 * The collapsible sections in the user's order. A closed section stays mounted, so it opens without loading.
 */
export function SectionList({ sections, contents }: SectionListProps) {
  const list = useRef<HTMLDivElement>(null);
  const { dragging, onGripPress, consumeGuard } = useSectionDrag(list, sections);

  return (
    <div ref={list} className="vault-sections">
      {sections.order.map((section, index) => (
        <Section
          key={section.id}
          section={section}
          {...contents[section.id]}
          isOpen={sections.isOpen(section.id)}
          isDragged={dragging?.from === index}
          dropMark={dragging?.target === index ? (dragging.from < index ? 'below' : 'above') : undefined}
          onGripPress={(event) => onGripPress(event, index)}
          onToggle={(isOpen) => consumeGuard() || sections.setOpen(section.id, isOpen)}
        />
      ))}
    </div>
  );
}

interface SectionProps extends SectionContent {
  section: VaultSection;
  isOpen: boolean;
  isDragged: boolean;
  /** The edge at which a dragged section would be dropped. */
  dropMark?: 'above' | 'below';
  onGripPress: (event: PointerEvent) => void;
  onToggle: (isOpen: boolean) => void;
}

function Section({
  section,
  count,
  hasMore,
  body,
  isOpen,
  isDragged,
  dropMark,
  onGripPress,
  onToggle,
}: SectionProps) {
  const { t } = useTranslation('memo');
  const bodyId = useId();
  // A section that was never open must not play the closing animation.
  const [wasOpen, setWasOpen] = useState(false);
  if (isOpen && !wasOpen) setWasOpen(true);

  return (
    <section className="vault-section" data-open={isOpen} data-dragged={isDragged} data-drop-mark={dropMark}>
      <button
        type="button"
        className="vault-section-head"
        aria-expanded={isOpen}
        aria-controls={bodyId}
        onClick={() => onToggle(!isOpen)}
      >
        <span
          className="vault-section-grip"
          title={isOpen ? undefined : t('vault.drag_reorder')}
          aria-hidden="true"
          onPointerDown={isOpen ? undefined : onGripPress}
        >
          <GripIcon />
        </span>
        <span className="vault-section-title">{t(section.titleKey)}</span>
        {count > 0 && <span className="vault-section-count">{countText(count, hasMore)}</span>}
        <ChevronDownIcon />
      </button>
      <div id={bodyId} className="vault-section-body" data-animated={wasOpen} inert={!isOpen}>
        <div className="vault-section-content">{body}</div>
      </div>
    </section>
  );
}
