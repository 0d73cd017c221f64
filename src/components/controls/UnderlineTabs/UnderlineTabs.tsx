import { formatBadgeCount } from '@/lib/numbers';
import './UnderlineTabs.css';

interface UnderlineTab<Id extends string> {
  id: Id;
  label: string;
  glyph?: string;
  /** A number above 0, or `true` for a dot. */
  badge?: number | boolean;
  badgeLabel?: string;
}

interface UnderlineTabsProps<Id extends string> {
  tabs: readonly UnderlineTab<Id>[];
  active: Id;
  /** The accessible name of the list. */
  label?: string;
  onSelect: (id: Id) => void;
}

export function UnderlineTabs<Id extends string>({
  tabs,
  active,
  label: name,
  onSelect,
}: UnderlineTabsProps<Id>) {
  return (
    <div className="underline-tabs" role="tablist" aria-label={name} data-keep-clear>
      {tabs.map(({ id, label, glyph, badge, badgeLabel }) => (
        <button
          key={id}
          type="button"
          role="tab"
          className="underline-tab"
          aria-selected={id === active}
          onClick={() => onSelect(id)}
        >
          <span className="underline-tab-content">
            {glyph && <span aria-hidden="true">{glyph}</span>}
            {label}
            {Boolean(badge) && (
              <span
                className="underline-tab-badge"
                {...(badgeLabel && { role: 'img', 'aria-label': badgeLabel })}
              >
                {typeof badge === 'number' && formatBadgeCount(badge)}
              </span>
            )}
          </span>
        </button>
      ))}
    </div>
  );
}
