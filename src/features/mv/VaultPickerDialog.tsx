import type { ReactNode } from 'react';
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
  /** Whether the error comes from loading the list, so that a retry button is shown. */
  isListError?: boolean;
  /** Describes what is in progress, or an empty string. */
  status: string;
  emptyText: ReactNode;
  onLoadMore(): void;
  onSelect(candidate: VaultCandidate): void;
  onClose(): void;
}

/** A dialog for picking an item from a paged list of the vault. It is open while mounted. */
export function VaultPickerDialog(props: VaultPickerDialogProps) {
  const { kicker, title, label = title, candidates, loading, error, status } = props;
  // With `hasMore`, the list would repeat a failed request at once, in an endless loop.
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
