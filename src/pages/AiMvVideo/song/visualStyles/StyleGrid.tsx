import { useTranslation } from 'react-i18next';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { beyond } from '@/lib/gestures/dragIntent';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { type NamedStyle, styleImageKey } from './useVisualStyles';
import './StyleGrid.css';

interface StyleGridProps {
  styles: NamedStyle[];
  selectedStyleIds: readonly string[];
  isFull: boolean;
  disabled: boolean;
  onToggle(id: string): void;
  onPreview(style: NamedStyle): void;
}

const EAGER_THUMBNAILS = 6;
const DRAG_FROM_PX = 8;

export function StyleGrid({
  styles,
  selectedStyleIds,
  isFull,
  disabled,
  onToggle,
  onPreview,
}: StyleGridProps) {
  const { t } = useTranslation('aiMvVideo');
  // Only used to suppress the click at the end of a drag.
  const drag = usePointerDrag();

  return (
    <ul
      className="mv-style-grid"
      onPointerDown={(event) => drag.begin(event, { intent: beyond(DRAG_FROM_PX) })}
    >
      {styles.map((style, index) => {
        const { id, name } = style;
        const order = selectedStyleIds.indexOf(id) + 1;
        const isChosen = order > 0;
        const isBlocked = disabled || (isFull && !isChosen);
        return (
          <li
            key={id}
            className={`mv-style-card${isChosen ? ' is-chosen' : ''}${isBlocked ? ' is-blocked' : ''}`}
          >
            <button
              type="button"
              className="mv-style-card-image"
              aria-label={t('visual_style_preview_aria', { name })}
              onClick={() => style.original && onPreview(style)}
            >
              {style.thumbnail && (
                <CachedImage
                  cacheKey={styleImageKey(style, 'thumbnail')}
                  cacheMode="local-first"
                  src={style.thumbnail}
                  loading={index < EAGER_THUMBNAILS ? 'eager' : 'lazy'}
                  draggable={false}
                />
              )}
            </button>
            <label className="mv-style-card-choice">
              <input
                type="checkbox"
                checked={isChosen}
                disabled={isBlocked}
                aria-label={
                  isChosen
                    ? t('visual_style_remove_aria', { order, name })
                    : t('visual_style_select_aria', { name })
                }
                onChange={() => onToggle(id)}
              />
              <span>{name}</span>
            </label>
            {isChosen && (
              <span className="mv-style-card-order" aria-hidden="true">
                {order}
              </span>
            )}
          </li>
        );
      })}
    </ul>
  );
}
