import { useState } from 'react';
import { type ImageFilter, imageFilters } from './images';

interface FilterMenuProps {
  filter: ImageFilter;
  onChange: (filter: ImageFilter) => void;
}

export function FilterMenu({ filter, onChange }: FilterMenuProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: closes the menu for the controls inside, which hold the focus.
    <div
      className="ag-filter"
      onBlur={(event) => {
        if (!event.currentTarget.contains(event.relatedTarget)) setOpen(false);
      }}
      onKeyDown={(event) => {
        if (event.key !== 'Escape' || !isOpen) return;
        event.preventDefault();
        setOpen(false);
      }}
    >
      <button
        type="button"
        className="ag-filter-button"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={(event) => {
          // Some web views give a tapped button no focus, and then the menu would never lose it.
          event.currentTarget.focus();
          setOpen(!isOpen);
        }}
      >
        {imageFilters[filter]}
        <span className="ag-filter-arrow" aria-hidden="true" />
      </button>
      {isOpen && (
        // A press that took the focus away would close the menu before its click.
        <div
          className="ag-filter-menu"
          role="menu"
          tabIndex={-1}
          onMouseDown={(event) => event.preventDefault()}
        >
          {Object.entries(imageFilters).map(([name, label]) => (
            <button
              key={name}
              type="button"
              role="menuitemradio"
              aria-checked={name === filter}
              onClick={() => {
                onChange(name as ImageFilter);
                setOpen(false);
              }}
            >
              {label}
            </button>
          ))}
        </div>
      )}
    </div>
  );
}
