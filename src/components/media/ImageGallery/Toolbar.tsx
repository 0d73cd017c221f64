import type { ReactNode } from 'react';
import { type ColumnCount, nextColumnCount } from './cardSizes';

interface BrowseToolbarProps {
  /** The filter, or what replaces it. */
  children: ReactNode;
  /** Null when it is unknown. */
  count: number | null;
  /** Whether there are more images than have been loaded. */
  hasMore: boolean;
  columns: ColumnCount;
  onColumns: (columns: ColumnCount) => void;
}

/** Drawn with a frame, because two bars alone would look like a pause symbol. */
function ColumnsIcon({ columns }: { columns: ColumnCount }) {
  const dividers = Array.from(
    { length: columns - 1 },
    (_, index) => `M${1 + (20 * (index + 1)) / columns} 3v16`,
  );
  return (
    <svg viewBox="0 0 22 22" width="22" height="22" aria-hidden="true">
      <rect x="1" y="3" width="20" height="16" rx="3" />
      <path d={`M1 11h20${dividers.join('')}`} />
    </svg>
  );
}

export function BrowseToolbar({ children, count, hasMore, columns, onColumns }: BrowseToolbarProps) {
  return (
    <div className="ag-toolbar">
      {children}
      <span className="ag-count">{count !== null && `${count}${hasMore ? '+' : ''} 张`}</span>
      <button
        type="button"
        className="icon-button ag-columns"
        title={`${columns} 列 · 点击切换`}
        onClick={() => onColumns(nextColumnCount(columns))}
      >
        <span className="sr-only">{`当前${columns}列，点击切换`}</span>
        <ColumnsIcon columns={columns} />
      </button>
    </div>
  );
}

export function PickerToolbar({ title, onCancel }: { title: string; onCancel?: () => void }) {
  return (
    <div className="ag-toolbar">
      <h3 className="ag-picker-title">{title}</h3>
      {onCancel && (
        <button type="button" className="ag-cancel" onClick={onCancel}>
          ✕ 取消
        </button>
      )}
    </div>
  );
}
