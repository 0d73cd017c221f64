import type { AppAgreement } from '@/services/account/agreements';
import './AgreementCheckbox.css';

interface AgreementCheckboxProps {
  id: string;
  agreements: AppAgreement[];
  loaded: boolean;
  checked: boolean;
  disabled?: boolean;
  onCheckedChange: (checked: boolean) => void;
  onOpen: (agreement: AppAgreement) => void;
  /** Loads the agreements again after a failure. */
  onReload: () => void;
}

export function AgreementCheckbox({
  id,
  agreements,
  loaded,
  checked,
  disabled = false,
  onCheckedChange,
  onOpen,
  onReload,
}: AgreementCheckboxProps) {
  return (
    <div className="agreement-check">
      <input
        id={id}
        type="checkbox"
        checked={checked}
        disabled={disabled || !loaded || agreements.length === 0}
        onChange={(event) => onCheckedChange(event.currentTarget.checked)}
      />
      <div className="agreement-check-text">
        <label htmlFor={id}>我已阅读并同意</label>
        {agreements.map((agreement, index) => (
          <span key={agreement.slug} className="agreement-name">
            <button type="button" className="agreement-link" onClick={() => onOpen(agreement)}>
              《{agreement.title}》
            </button>
            {index < agreements.length - 1 && '、'}
          </span>
        ))}
        {!loaded && <p className="agreement-check-loading">正在加载协议...</p>}
        {loaded && agreements.length === 0 && (
          <button type="button" className="agreement-link" onClick={onReload}>
            APP 协议加载失败，点击重试
          </button>
        )}
      </div>
    </div>
  );
}
