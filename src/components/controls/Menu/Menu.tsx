import type { ReactNode } from 'react';
import { PopupMenu } from '../PopupMenu';
import './Menu.css';

export interface MenuItem {
  id: string;
  label: string;
  onSelect?: () => void;
  /** Set it on every item of a menu in which one option is selected. */
  checked?: boolean;
  disabled?: boolean;
  danger?: boolean;
}

interface MenuProps {
  items: readonly MenuItem[];
  /** Below a text button, or to the left of an icon button and growing upwards. */
  placement: 'below' | 'beside';
  /** The accessible name of an icon button. */
  label?: string;
  tooltip?: string;
  disabled?: boolean;
  /** The button's content. */
  children: ReactNode;
}

/** The menu grows upwards. Where the scrolling area leaves no room for that, it opens downwards. */
function turnDownWithoutRoom(menu: HTMLElement | null): void {
  let area = menu?.parentElement;
  while (area && getComputedStyle(area).overflowY === 'visible') area = area.parentElement;
  const edge = area?.getBoundingClientRect().top ?? 0;
  menu?.toggleAttribute('data-down', menu.getBoundingClientRect().top < edge);
}

/** A popup menu, made from a list of items. */
export function Menu({ items, placement, label, tooltip, disabled, children }: MenuProps) {
  const isBelow = placement === 'below';
  return (
    <PopupMenu
      className={`menu menu--${placement}`}
      menuClassName="menu-list"
      menuRef={isBelow ? undefined : turnDownWithoutRoom}
      trigger={{
        className: isBelow ? 'button button--small menu-select' : 'icon-button',
        'aria-label': label,
        title: tooltip,
        disabled,
        children,
      }}
    >
      {(close) =>
        items.map((item) => (
          <Item
            key={item.id}
            item={item}
            onClick={() => {
              close();
              item.onSelect?.();
            }}
          />
        ))
      }
    </PopupMenu>
  );
}

function Item({ item, onClick }: { item: MenuItem; onClick: () => void }) {
  const { label, checked, disabled, danger } = item;
  const role =
    checked === undefined ? { role: 'menuitem' } : { role: 'menuitemradio', 'aria-checked': checked };
  return (
    <button
      type="button"
      className="menu-item"
      {...role}
      data-danger={danger}
      disabled={disabled}
      onClick={onClick}
    >
      {label}
    </button>
  );
}
