/*
 * Shows the candidates of one type from the catalog, or a placeholder while they load, after a
 * failure or when there are none. The checks run in order and the first that applies decides what
 * is rendered. The list asks the catalog for further pages, and the resize handle measures the
 * area through a ref and reports a height, which the caller passes back as heightPx.
 */
import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { VaultCandidateList } from '@/components/media/VaultCandidateList/VaultCandidateList';
import type { CandidateRef, PublishType } from '../model/candidate';
import type { Choice } from '../model/choice';
import { ResizeHandle } from './ResizeHandle';
import { toListItem } from './toListItem';
import type { CatalogState } from './useCatalog';

interface CandidateAreaProps {
  type: PublishType;
  catalog: CatalogState;
  choice: Choice;
  /** Set once the user has resized the area. */
  heightPx?: number;
  onResize: (heightPx: number) => void;
  onSelect: (candidate: CandidateRef) => void;
  onCreate: (type: PublishType) => void;
}

export function CandidateArea({
  type,
  catalog,
  choice,
  heightPx,
  onResize,
  onSelect,
  onCreate,
}: CandidateAreaProps) {
  const { t, i18n } = useTranslation('publishWork');
  const area = useRef<HTMLDivElement>(null);
  const candidates = catalog.candidates.filter((candidate) => candidate.type === type);

  // Loading more counts as loading only while this type has nothing to show; otherwise the list
  // stays in place and receives loadingMore.
  if (catalog.loading || (catalog.loadingMore && candidates.length === 0)) {
    return (
      <div className="publish-loading" aria-busy="true">
        <i />
        <i />
        <i />
      </div>
    );
  }
  if (catalog.loadError) {
    return (
      <Placeholder
        text={catalog.loadError}
        action={t('action.reload')}
        onAction={() => void catalog.reload()}
      />
    );
  }
  // Here the button resumes paging and doesn't reload the catalog. If some candidates are already
  // there, the list is shown even when paging has stalled.
  if (candidates.length === 0 && catalog.isStalled(type)) {
    return (
      <Placeholder
        text={t('error.load_candidates')}
        action={t('action.reload')}
        onAction={catalog.resumePaging}
      />
    );
  }
  // Nothing is called empty while more can be loaded: the list is then rendered without items, so
  // that it can still ask for the next page.
  if (candidates.length === 0 && !catalog.hasMore(type)) {
    return (
      <Placeholder
        text={t(`empty.${type}`)}
        action={t(`action.create_${type}`)}
        onAction={() => onCreate(type)}
      />
    );
  }

  // A height chosen by the user comes with maxHeight none, so that a maximum from the style sheet
  // doesn't cap it.
  return (
    <>
      <div
        ref={area}
        className="publish-candidates"
        style={heightPx ? { height: heightPx, maxHeight: 'none' } : undefined}
      >
        <VaultCandidateList
          type={type}
          items={candidates.map((candidate) => toListItem(candidate, choice, t, i18n.language))}
          hasMore={catalog.hasMore(type)}
          loadingMore={catalog.loadingMore}
          onLoadMore={() => void catalog.loadMore(type)}
          onSelect={onSelect}
        />
      </div>
      {type !== 'playlist' && (
        <ResizeHandle
          label={t('aria.resize_candidates', { type: t(`type.${type}`) })}
          area={area}
          onResize={onResize}
        />
      )}
    </>
  );
}

function Placeholder({ text, action, onAction }: { text: string; action: string; onAction: () => void }) {
  return (
    <div className="publish-placeholder">
      <p>{text}</p>
      <button type="button" className="button button--small" onClick={onAction}>
        {action}
      </button>
    </div>
  );
}
