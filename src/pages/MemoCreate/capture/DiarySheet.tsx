import { useEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { MemoIcon } from '@/features/memo/MemoIcon';
import { borrowFocus } from '@/lib/dom/borrowFocus';
import { classNames } from '@/lib/dom/classNames';
import { keepTabInside } from '@/lib/dom/keepTabInside';
import { useHeightDrag } from '@/lib/gestures/useHeightDrag';
import { useLayer } from '@/lib/react/useLayer';
import { writeDiaryText } from '../editor/diaryDraft';
import type { EditorStore } from '../editor/state';
import { useMemoTitle } from '../editor/useMemoTitle';
import { tidyDiaryText } from '../model/tidyDiaryText';
import { CaptureButton } from './CaptureButton';
import './DiarySheet.css';

interface DiarySheetProps {
  store: EditorStore;
  /** Hides the pen button, but not an open sheet. */
  isHidden: boolean;
  onSave(text: string): void;
  onOpenChange(isShown: boolean): void;
}

const CLOSE_MS = 400;
const HEIGHT_VH = { initial: 40, min: 25, max: 80 };
const PLACEHOLDER =
  '在这里键入文字，或使用手机自带键盘的语音输入按钮口述你的心情…\n输入完成后可以点击 AI 整理让句子更通顺。';

const pxPerVh = () => window.innerHeight / 100;

function Sheet({ store, onSave }: Pick<DiarySheetProps, 'store' | 'onSave'>) {
  const isShown = useStore(store, (state) => state.isSheetOpen);
  const text = useStore(store, (state) => state.diaryText);
  const [, , forgetTitle] = useMemoTitle('diary');
  const [heightVh, setHeightVh] = useState(HEIGHT_VH.initial);
  const handle = useHeightDrag({
    measure: () => ({
      height: heightVh * pxPerVh(),
      min: HEIGHT_VH.min * pxPerVh(),
      max: HEIGHT_VH.max * pxPerVh(),
    }),
    onResize: (heightPx) => setHeightVh(heightPx / pxPerVh()),
  });
  const isBlank = !text.trim();

  const close = () => store.setState({ isSheetOpen: false });
  const sheet = useRef<HTMLElement>(null);
  useLayer(isShown, close, { element: sheet });

  useEffect(() => {
    if (!isShown) return;
    const returnFocus = borrowFocus(sheet.current!);
    const releaseTab = keepTabInside(sheet.current!);
    return () => {
      releaseTab();
      returnFocus();
    };
  }, [isShown]);

  function save(): void {
    onSave(text.trim());
    close();
  }

  const [cancel, discardQuestion] = useDiscardQuestion(!isBlank, () => {
    writeDiaryText(store, '');
    forgetTitle();
    close();
  });

  // The stage looks for this id and the class "show", and lifts the image above the sheet.
  return (
    <section
      ref={sheet}
      id="voiceSheet"
      className={classNames('diary-sheet', isShown && 'show')}
      style={{ height: `${heightVh}vh` }}
      role="dialog"
      aria-modal="true"
      aria-label="输入文字"
      inert={!isShown}
      data-bottom-bar={isShown || undefined}
    >
      <div className="bottom-sheet-handle" onPointerDown={handle.onPointerDown} />
      <label className="diary-sheet-status" htmlFor="diary-sheet-text">
        日记编辑模块
      </label>
      <textarea
        id="diary-sheet-text"
        className="diary-sheet-text"
        placeholder={PLACEHOLDER}
        value={text}
        onChange={(event) => writeDiaryText(store, event.target.value)}
      />
      <div className="diary-sheet-actions">
        <button
          type="button"
          className="button button--small"
          disabled={isBlank}
          onClick={() => writeDiaryText(store, tidyDiaryText(text))}
        >
          AI整理
        </button>
        <button type="button" className="button button--small" onClick={cancel}>
          取消
        </button>
        <button
          type="button"
          className="button button--small button--primary"
          disabled={isBlank}
          onClick={save}
        >
          保存日记
        </button>
      </div>
      {discardQuestion}
    </section>
  );
}

/** The pen button, and the sheet in which a diary text is written. */
export function DiarySheet({ store, isHidden, onSave, onOpenChange }: DiarySheetProps) {
  const isShown = useStore(store, (state) => state.isSheetOpen);
  const [isRendered, setRendered] = useState(isShown);
  if (isShown && !isRendered) setRendered(true);

  useEffect(() => {
    onOpenChange(isShown);
    document.body.classList.toggle('sheet-open', isShown);
    return () => document.body.classList.remove('sheet-open');
  }, [isShown, onOpenChange]);

  useEffect(() => {
    if (isShown) return;
    const timer = setTimeout(() => setRendered(false), CLOSE_MS);
    return () => clearTimeout(timer);
  }, [isShown]);

  return (
    <>
      <CaptureButton
        hidden={isHidden}
        aria-label="输入文字"
        onClick={() => store.setState({ isSheetOpen: true })}
      >
        <MemoIcon name="pen" size={26} />
      </CaptureButton>
      {isRendered && <Sheet store={store} onSave={onSave} />}
    </>
  );
}
