import { ErrorLine } from '@/components/controls/ErrorLine';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import {
  type VaultCandidate,
  VaultCandidateList,
} from '@/components/media/VaultCandidateList/VaultCandidateList';
import { Dialog } from '@/components/overlays/Dialog';
import { KickerTitle } from './KickerTitle';
import './VaultPickerDialog.css';

interface VaultPickerDialogProps {
  kicker: string;
  title: string;
  /** The accessible name; the title by default. */
  label?: string;
  type: VaultCandidate['type'];
  candidates: VaultCandidate[];
  hasMore: boolean;
  loading: boolean;
  error: string;
  /** The error is the list's: its page can be asked for again. */
  isListError?: boolean;
  /** What is under way. */
  status: string;
  emptyText: string;
  onLoadMore(): void;
  onSelect(candidate: VaultCandidate): void;
  onClose(): void;
}

/** Picks one item from a paged list of the vault; open while it is mounted. */
export function VaultPickerDialog(props: VaultPickerDialogProps) {
  const { kicker, title, label = title, candidates, loading, error, status } = props;
  // After a failure the list would ask again at once, without end.
  const hasMore = props.hasMore && !error;
  const isEmpty = candidates.length === 0 && !loading && !hasMore && !error;

  return (
    <Dialog label={label} title={<KickerTitle kicker={kicker} title={title} />} onClose={props.onClose}>
      <div className="dialog-body mv-vault-picker">
        <VaultCandidateList
          type={props.type}
          items={candidates}
          hasMore={hasMore}
          loadingMore={loading}
          onLoadMore={props.onLoadMore}
          onSelect={props.onSelect}
        />
      </div>
      <footer className="mv-vault-picker-state">
        {error && props.isListError ? (
          <LoadFailed small text={error} onRetry={props.onLoadMore} />
        ) : (
          <ErrorLine text={error} />
        )}
        {(status || isEmpty) && (
          <p className="ai-mv-hint" role="status">
            {status || props.emptyText}
          </p>
        )}
      </footer>
    </Dialog>
  );
}
