/*
 * Provides the building blocks of the sidebar: a row to press, a row with a fact, and a section
 * that folds. The section's header is itself a pressable row, whose chevron is passed as a child.
 */
import { type ComponentProps, type ReactNode, useState } from 'react';
import { SidebarIcon, type SidebarIconName } from './SidebarIcon';

/**
 * Other button props are passed on after the defaults, so a className from the caller replaces the
 * row's own classes.
 */
interface SidebarItemProps extends ComponentProps<'button'> {
  icon: SidebarIconName;
  label: string;
  isDanger?: boolean;
}

/** A row that can be pressed. Its children are shown at the end of the row. */
export function SidebarItem({ icon, label, isDanger = false, children, ...button }: SidebarItemProps) {
  return (
    <button type="button" className={isDanger ? 'sidebar-item is-danger' : 'sidebar-item'} {...button}>
      <SidebarIcon name={icon} />
      <span className="sidebar-item-label">{label}</span>
      {children}
    </button>
  );
}

export function SidebarFact({ label, value }: { label: string; value: string }) {
  return (
    <p className="sidebar-fact">
      {label}
      <span>{value}</span>
    </p>
  );
}

interface SidebarSectionProps {
  icon: SidebarIconName;
  title: string;
  children: ReactNode;
}

export function SidebarSection({ icon, title, children }: SidebarSectionProps) {
  // Sections start folded. Folding removes the children from the page, and with them any state
  // they hold, while state in the component around the section survives.
  const [isExpanded, setExpanded] = useState(false);
  return (
    <section>
      <SidebarItem
        icon={icon}
        label={title}
        aria-expanded={isExpanded}
        onClick={() => setExpanded(!isExpanded)}
      >
        <SidebarIcon name="chevron" />
      </SidebarItem>
      {isExpanded && <div className="sidebar-section-body">{children}</div>}
    </section>
  );
}
