import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { StudioSection } from '@/features/generation/images/Studio';
import { atOnce } from '@/lib/gestures/dragIntent';
import { useSliderDrag } from '@/lib/gestures/useSliderDrag';
import { useDropTarget } from './imageInput';
import type { SourceImage } from './model/renderPixelArt';
import { Tabs } from './Tabs';
import { type PixelArt, STATUS_TYPES } from './usePixelArt';
import './Preview.css';

export const PREVIEW_VIEWS = ['result', 'original', 'compare'] as const;
export type PreviewView = (typeof PREVIEW_VIEWS)[number];

export interface PreviewState {
  view: PreviewView;
  /** Where the compare view is divided, from 0 at the left to 1. */
  divider: number;
}

interface PreviewProps extends PreviewState {
  art: PixelArt;
  onChange(patch: Partial<PreviewState>): void;
}

function Info({ art: { source, result } }: { art: PixelArt }) {
  const { t } = useTranslation('styleImage');
  if (!source) return t('info_waiting');
  if (!result) return `${source.image.width}×${source.image.height}`;
  return t('info_done', {
    ow: result.originalWidth,
    oh: result.originalHeight,
    gw: result.gridWidth,
    gh: result.gridHeight,
    colors: result.paletteSize,
    ms: result.elapsedMs,
  });
}

/** Mounted only while it is visible: a photo's second full-size canvas would double the cost of every run. */
function Original({ image }: { image: SourceImage }) {
  const { t } = useTranslation('styleImage');
  const canvas = useRef<HTMLCanvasElement>(null);
  useLayoutEffect(() => canvas.current?.getContext('2d')?.drawImage(image, 0, 0), [image]);
  return (
    <canvas
      ref={canvas}
      width={image.width}
      height={image.height}
      role="img"
      aria-label={t('view_original')}
      className="style-preview-original"
    />
  );
}

/**
 * The source lies over the pixel art and is clipped differently in each view, so no canvas is ever copied.
 */
export function Preview({ art, view, divider, onChange }: PreviewProps) {
  const { t } = useTranslation('styleImage');
  const { source, result, status } = art;
  const dropTarget = useDropTarget(art.loadFile);
  const { onPointerDown } = useSliderDrag({
    intent: atOnce,
    disabled: view !== 'compare',
    onRatio: (ratio) => onChange({ divider: ratio }),
  });
  const shown = view === 'original' && source ? source.image : null;
  const ratio = result ? result.gridWidth / result.gridHeight : 1;
  const layout = {
    '--ratio': shown ? shown.width / shown.height : ratio,
    '--divider': `${divider * 100}%`,
  } as CSSProperties;

  return (
    <StudioSection number="02" title={t('sec_create_image')}>
      <Tabs
        label={t('sec_preview')}
        tabs={PREVIEW_VIEWS}
        current={view}
        nameOf={(tab) => t(`view_${tab}`)}
        onChange={(tab) => onChange({ view: tab })}
      />
      <div className="style-preview">
        <p className="style-preview-info">
          <Info art={art} />
        </p>
        <div className="style-preview-area" {...dropTarget}>
          {!source && (
            <p className="style-preview-hint">
              <span aria-hidden="true">⊞</span>
              {t('drop_title')}
              <small>{t('drop_subtitle')}</small>
            </p>
          )}
          <div
            className="style-preview-pair"
            data-view={view}
            data-plain={result?.isPlain}
            hidden={!result}
            style={layout}
            onPointerDown={onPointerDown}
          >
            <canvas ref={art.outputCanvas} role="img" aria-label={t('view_result')} />
            {source && view !== 'result' && <Original image={source.image} />}
            {view === 'compare' && <span className="style-preview-divider" />}
          </div>
        </div>
        <p className="style-preview-status" data-type={STATUS_TYPES[status]}>
          <span role="status">{t(status, { ms: result?.elapsedMs })}</span>
          <span className="style-preview-file">{source?.name || t('file_empty')}</span>
        </p>
      </div>
    </StudioSection>
  );
}
