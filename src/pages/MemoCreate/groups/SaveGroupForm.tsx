/*
 * Lets the user name a group and tick the canvas images that go into it. The name is held by the
 * parent, while the selection lives here as positions in `images`. Until the user changes the
 * selection, all images count as ticked.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { fitInSquare } from '@/lib/canvas/imageCanvas';
import type { CanvasImage } from '@/services/memo/canvas/load';

interface SaveGroupFormProps {
  images: CanvasImage[];
  name: string;
  isBusy: boolean;
  errorLine: ReactNode;
  onName(name: string): void;
  /**
   * The name arrives trimmed and not empty. The indices are positions in `images`, in ascending
   * order and at least one, because the save button is disabled otherwise.
   */
  onSave(name: string, indices: number[]): void;
  onClose(): void;
}

const MAX_NAME_LENGTH = 120;
const THUMBNAIL_EDGE_PX = 400;

/** Drawn from the loaded element, since its object URL has been released. */
function Thumbnail({ img }: { img: HTMLImageElement }) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const { width, height } = fitInSquare(img, THUMBNAIL_EDGE_PX);
  // Setting the width or height of a canvas clears it, so a change of either has to draw the image
  // again. `drawImage` returns nothing, so the effect has no cleanup.
  useEffect(
    () => canvas.current?.getContext('2d')?.drawImage(img, 0, 0, width, height),
    [img, width, height],
  );
  return <canvas ref={canvas} width={width} height={height} />;
}

export function SaveGroupForm(props: SaveGroupFormProps) {
  const { images, name, isBusy, errorLine, onName, onSave, onClose } = props;
  // Undefined until the user first changes the selection. If positions 0 and 2 of three images are
  // ticked and a fourth image arrives, the counts 3 and 4 differ, and all four are selected again.
  const [selection, setSelection] = useState<{ imageCount: number; indices: number[] }>();
  const all = images.map((_, index) => index);
  // The positions are only valid for the number of images that they were chosen from.
  const selected = selection?.imageCount === images.length ? selection.indices : all;
  const isAllSelected = selected.length === images.length;

  // The image count is stored with each selection, as the check above depends on it.
  const select = (indices: number[]) => setSelection({ imageCount: images.length, indices });
  // The selection is rebuilt from `all`, which keeps it in canvas order without duplicates: with 0
  // and 2 selected, ticking 1 gives 0, 1, 2 and not 0, 2, 1.
  const tick = (ticked: number, isOn: boolean) =>
    select(all.filter((index) => (index === ticked ? isOn : selected.includes(index))));

  return (
    <>
      <div className="dialog-body image-group-body">
        <label>
          <span className="field-label">图片组名称</span>
          <input
            className="field"
            // biome-ignore lint/a11y/noAutofocus: it appears at a tap, only to be typed into.
            autoFocus
            maxLength={MAX_NAME_LENGTH}
            placeholder="例如：春日照片"
            value={name}
            onChange={(event) => onName(event.target.value)}
          />
        </label>
        <div className="image-group-selection">
          选择当前空间中的图片
          <button type="button" onClick={() => select(isAllSelected ? [] : all)}>
            {isAllSelected ? '取消全选' : '全选'}
          </button>
        </div>
        {images.length === 0 && <p className="image-group-empty">当前空间还没有图片</p>}
        <div className="image-group-grid">
          {images.map(({ id, img }, index) => (
            <label key={id} className="image-group-thumbnail" data-selected={selected.includes(index)}>
              <Thumbnail img={img} />
              <input
                type="checkbox"
                aria-label={`图片 ${index + 1}`}
                checked={selected.includes(index)}
                onChange={(event) => tick(index, event.target.checked)}
              />
              <span>#{index + 1}</span>
            </label>
          ))}
        </div>
        {errorLine}
      </div>
      <div className="dialog-actions">
        <button type="button" className="button" onClick={onClose}>
          取消
        </button>
        <button
          type="button"
          className="button button--primary"
          disabled={isBusy || !name.trim() || selected.length === 0}
          onClick={() => onSave(name.trim(), selected)}
        >
          {isBusy ? '保存中…' : '保存图片组'}
        </button>
      </div>
    </>
  );
}
