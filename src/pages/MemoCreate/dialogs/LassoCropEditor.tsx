import { type PointerEvent, useEffect, useMemo, useRef, useState } from 'react';
import { Overlay } from '@/components/overlays/Overlay';
import { type CropPoint, isPolygon } from '@/features/particles/model/crop';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { lassoWidth } from '../model/lassoWidth';
import './LassoCropEditor.css';

interface LassoCropEditorProps {
  image: HTMLImageElement;
  /** The lasso in the image's pixels; null keeps the whole image. */
  onConfirm(points: CropPoint[] | null): void;
  /** Back and Escape discard the image. */
  onCancel(): void;
}

const PROMPT = '请在图像上滑动圈出保留区域';
/** A tap or a straight stroke encloses no visible area. */
const MIN_LASSO_WIDTH_PX = 4;
const MAX_WINDOW_SHARE = { width: 0.9, height: 0.65 };

/** Shrunk to fit, never enlarged. */
function displaySize({ naturalWidth: width, naturalHeight: height }: HTMLImageElement) {
  const scale = Math.min(
    (MAX_WINDOW_SHARE.width * window.innerWidth) / width,
    (MAX_WINDOW_SHARE.height * window.innerHeight) / height,
    1,
  );
  return { scale, width: Math.round(width * scale), height: Math.round(height * scale) };
}

/**
 * Takes one freehand loop around the part to keep. The image is drawn once; only the line over it changes.
 */
export function LassoCropEditor({ image, onConfirm, onCancel }: LassoCropEditorProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const { scale, ...size } = useMemo(() => displaySize(image), [image]);
  const [points, setPoints] = useState<CropPoint[]>([]);
  const [isDrawing, setDrawing] = useState(false);
  const drag = usePointerDrag();
  const isClosed = !isDrawing && isPolygon(points) && lassoWidth(points) * scale >= MIN_LASSO_WIDTH_PX;
  useEffect(() => canvas.current?.getContext('2d')?.drawImage(image, 0, 0), [image]);

  function beginStroke(event: PointerEvent): void {
    const { left, top } = event.currentTarget.getBoundingClientRect();
    const inImage = ({ x, y }: CropPoint) => ({ x: (x - left) / scale, y: (y - top) / scale });
    drag.begin(event, {
      swallowClick: false,
      onStart(at) {
        setPoints([inImage(at)]);
        setDrawing(true);
      },
      onMove: (at) => setPoints((stroke) => [...stroke, inImage(at)]),
      onFinish: () => setDrawing(false),
    });
  }

  const Stroke = isClosed ? 'polygon' : 'polyline';
  return (
    <Overlay className="memo-theme lasso-overlay" lockScroll closeOnBackdrop={false} onClose={onCancel}>
      <div className="lasso-editor" role="dialog" aria-modal="true" aria-label={PROMPT}>
        <p className="lasso-prompt">{PROMPT}</p>
        <div className="lasso-surface" style={size} onPointerDown={beginStroke}>
          <canvas ref={canvas} width={image.naturalWidth} height={image.naturalHeight} />
          {(isDrawing || isClosed) && (
            <svg aria-hidden="true">
              <Stroke points={points.map(({ x, y }) => `${x * scale},${y * scale}`).join(' ')} />
            </svg>
          )}
        </div>
        <div className="lasso-actions">
          <button type="button" className="button button--small" onClick={() => onConfirm(null)}>
            默认裁剪
          </button>
          <button type="button" className="button button--small" onClick={() => setPoints([])}>
            清除重画
          </button>
          <button
            type="button"
            className="button button--small button--primary"
            onClick={() => onConfirm(isClosed ? points : null)}
          >
            应用圈选
          </button>
        </div>
      </div>
    </Overlay>
  );
}
