import { MemoIcon, type MemoIconName } from '@/features/memo/MemoIcon';
import { MemoDialog } from './MemoDialog';
import './MemoCard.css';

interface MemoCardProps {
  icon?: MemoIconName;
  title: string;
  paragraphs: string[];
  note?: string;
  /** Without it there is only one button. */
  cancelText?: string;
  okText?: string;
  onOk?(): void;
  onClose(): void;
}

/** Explains one thing: how a mode works, or what the microphone is for. */
export function MemoCard({
  icon = 'help',
  title,
  paragraphs,
  note,
  cancelText,
  okText = '知道了',
  onClose,
  onOk = onClose,
}: MemoCardProps) {
  return (
    <MemoDialog label={title} onClose={onClose}>
      <div className="dialog-body">
        <span className="memo-card-icon">
          <MemoIcon name={icon} size={26} />
        </span>
        <h2 className="memo-card-title">{title}</h2>
        {paragraphs.map((text) => (
          <p key={text} className="memo-card-text">
            {text}
          </p>
        ))}
        {note && <p className="memo-card-note">{note}</p>}
      </div>
      <div className="dialog-actions">
        {cancelText && (
          <button type="button" className="button" onClick={onClose}>
            {cancelText}
          </button>
        )}
        <button type="button" className="button button--primary" onClick={onOk}>
          {okText}
        </button>
      </div>
    </MemoDialog>
  );
}
