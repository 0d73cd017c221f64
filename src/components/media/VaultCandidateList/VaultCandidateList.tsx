import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import { classNames } from '@/lib/dom/classNames';
import { observeNearViewport } from '@/lib/dom/nearViewport';
import { useLatest } from '@/lib/react/useLatest';
import { CachedImage } from '../CachedImage/CachedImage';
import { MvVideoPoster } from '../MvVideoPoster/MvVideoPoster';
import type { VaultCandidate } from './candidate';
import { identityOf, PAGE_SIZE, shownAfterChange, shownItems, twoColumns } from './paging';
import './VaultCandidateList.css';

export type { VaultCandidate } from './candidate';

const END_MARGIN_PX = 160;

interface VaultCandidateListProps {
  type: VaultCandidate['type'];
  items: VaultCandidate[];
  onSelect: (item: VaultCandidate) => void;
  onItemKeyDown?: (event: KeyboardEvent, item: VaultCandidate) => void;
  className?: string;
  onLoadMore?: () => void;
  hasMore?: boolean;
  loadingMore?: boolean;
}

/** Vault items to choose from, shown page by page as the user scrolls. */
export function VaultCandidateList(props: VaultCandidateListProps) {
  const { type, items, className, hasMore = false, loadingMore = false, onLoadMore } = props;
  const identity = identityOf(items);
  const [paging, setPaging] = useState({ identity, shown: Math.min(PAGE_SIZE, items.length) });
  let { shown } = paging;
  if (paging.identity.join('\n') !== identity.join('\n')) {
    shown = shownAfterChange(shown, paging.identity, identity);
    setPaging({ identity, shown });
  }

  const endMarker = useRef<HTMLDivElement>(null);
  const hidden = shown < items.length;
  const canLoad = hasMore && !loadingMore;
  const loadMore = useLatest(onLoadMore);
  const total = items.length;
  useEffect(() => {
    if (!endMarker.current || !(hidden || canLoad)) return;
    return observeNearViewport(endMarker.current, END_MARGIN_PX, () => {
      if (hidden) setPaging((now) => ({ ...now, shown: Math.min(total, shown + PAGE_SIZE) }));
      else loadMore.current?.();
    });
  }, [hidden, canLoad, total, shown, loadMore]);

  const visible = shownItems(items, shown);
  const card = (item: VaultCandidate) => (
    <CandidateCard
      key={`${item.type}:${item.id}`}
      item={item}
      onSelect={props.onSelect}
      onKeyDown={props.onItemKeyDown}
    />
  );
  return (
    <div className={`vault-candidate-list vault-candidate-list--${type}${className ? ` ${className}` : ''}`}>
      {type === 'mv'
        ? twoColumns(visible).map((column, i) => (
            <div key={i} className="vault-mv-column">
              {column.map(card)}
            </div>
          ))
        : visible.map(card)}
      {(hidden || canLoad) && (
        <div ref={endMarker} className="vault-candidate-load-more" aria-hidden="true" />
      )}
    </div>
  );
}

const CARD_CLASSES = {
  image: 'vault-image-card',
  mv: 'vault-mv-card',
  music: 'vault-media-card',
  playlist: 'vault-media-card',
};

interface CandidateCardProps {
  item: VaultCandidate;
  onSelect: (item: VaultCandidate) => void;
  onKeyDown?: (event: KeyboardEvent, item: VaultCandidate) => void;
}

function CandidateCard({ item, onSelect, onKeyDown }: CandidateCardProps) {
  const selectable = item.selectable !== false;
  const classes = classNames(CARD_CLASSES[item.type], item.selected && 'active', !selectable && 'disabled');
  const check = item.selected ? (item.selectionBadge ?? '✓') : '';
  return (
    <button
      type="button"
      className={classes}
      title={item.disabledReason || item.title}
      aria-label={item.title}
      aria-pressed={Boolean(item.selected)}
      disabled={!selectable}
      onClick={() => onSelect(item)}
      onKeyDown={(event) => onKeyDown?.(event, item)}
    >
      {item.type === 'mv' ? <MvStill item={item} /> : <Cover item={item} />}
      {item.type !== 'image' && (
        <span className={`vault-candidate-info${item.type === 'mv' ? ' vault-mv-card__copy' : ''}`}>
          <strong dir="auto">{item.title}</strong>
          {item.info && <small>{item.info}</small>}
        </span>
      )}
      {check && <span className="vault-candidate-check">{check}</span>}
      {item.cornerBadge && <span className="vault-candidate-corner-badge">{item.cornerBadge}</span>}
    </button>
  );
}

function Cover({ item }: { item: VaultCandidate }) {
  return (
    <span className="vault-candidate-cover">
      {item.coverUrl ? (
        <CachedImage
          cacheKey={`vault-candidate:${item.type}:${item.id}:cover`}
          src={item.coverUrl}
          loading="lazy"
          alt=""
        />
      ) : (
        <span>{item.fallbackLabel || item.title}</span>
      )}
    </span>
  );
}

function MvStill({ item }: { item: VaultCandidate }) {
  return (
    <MvVideoPoster
      src={item.mediaUrl ?? ''}
      imageSrc={item.coverUrl}
      aspectRatio={item.cardAspectRatio || item.aspectRatio || '3:4'}
      className="vault-mv-card__poster"
      cacheKey={`vault-candidate:${item.id}:mv-poster`}
    >
      {item.typeBadge && <span className="vault-mv-card__type">{item.typeBadge}</span>}
      {item.aspectRatio && <span className="vault-mv-card__ratio">{item.aspectRatio}</span>}
      {item.duration && <span className="vault-mv-card__duration">{item.duration}</span>}
    </MvVideoPoster>
  );
}
