import { useEffect, useRef, useState } from 'react';
import { type ImageFilter, imageFilters } from './images';

interface FilterMenuProps {
  filter: ImageFilter;
  onChange: (filter: ImageFilter) => void;
}

export function FilterMenu({ filter, onChange }: FilterMenuProps) {
  const [isOpen, setOpen] = useState(false);
  const element = useRef<HTMLDivElement>(null);
  const opener = useRef<HTMLButtonElement>(null);
  const close = () => {
    opener.current?.focus();
    setOpen(false);
  };

  useEffect(() => {
    if (!isOpen) return;
    const closeFromOutside = (event: Event) => {
      if (!element.current?.contains(event.target as Node)) setOpen(false);
    };
    // A tap beside the menu, or the focus moving on; taps don't move it in every web view.
    document.addEventListener('pointerdown', closeFromOutside);
    document.addEventListener('focusin', closeFromOutside);
    return () => {
      document.removeEventListener('pointerdown', closeFromOutside);
      document.removeEventListener('focusin', closeFromOutside);
    };
  }, [isOpen]);

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: closes the menu for the controls inside, which hold the focus.
    <div
      ref={element}
      className="ag-filter"
      onKeyDown={(event) => {
        if (event.key !== 'Escape' || !isOpen) return;
        event.preventDefault();
        close();
      }}
    >
      <button
        ref={opener}
        type="button"
        className="button button--small"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {imageFilters[filter]}
        <span className="ag-filter-arrow" aria-hidden="true" />
      </button>
      {isOpen && (
        <div className="ag-filter-menu" role="menu">
          {Object.entries(imageFilters).map(([name, label]) => (
            <button
              key={name}
              type="button"
              role="menuitemradio"
              aria-checked={name === filter}
              onClick={() => {
                onChange(name as ImageFilter);
                close();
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
