import type { ReactNode } from 'react';
import { type ColumnCount, nextColumnCount } from './cardSizes';

interface BrowseToolbarProps {
  /** The filter, or what stands in its place. */
  children: ReactNode;
  count: number;
  columns: ColumnCount;
  onColumns: (columns: ColumnCount) => void;
}

export function BrowseToolbar({ children, count, columns, onColumns }: BrowseToolbarProps) {
  return (
    <div className="ag-toolbar">
      {children}
      <span className="ag-count">{count} 张</span>
      <button
        type="button"
        className="ag-columns"
        title={`${columns} 列 · 点击切换`}
        aria-label={`当前${columns}列，点击切换`}
        onClick={() => onColumns(nextColumnCount(columns))}
      >
        {Array.from({ length: columns }, (_, index) => (
          <span key={index} />
        ))}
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
