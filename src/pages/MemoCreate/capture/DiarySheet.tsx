import { useEffect, useState } from 'react';
import { MemoIcon } from '@/features/memo/MemoIcon';
import { classNames } from '@/lib/dom/classNames';
import { useHeightDrag } from '@/lib/gestures/useHeightDrag';
import { tidyDiaryText } from '../model/tidyDiaryText';
import { CaptureButton } from './CaptureButton';
import './DiarySheet.css';

interface DiarySheetProps {
  /** Hides the pen button; an open sheet stays. */
  isHidden: boolean;
  onSave(text: string): void;
  onOpenChange(isShown: boolean): void;
}

const CLOSE_MS = 400;
const HEIGHT_VH = { initial: 40, min: 25, max: 80 };
const PLACEHOLDER =
  '在这里键入文字，或使用手机自带键盘的语音输入按钮口述你的心情…\n输入完成后可以点击 AI 整理让句子更通顺。';

const pxPerVh = () => window.innerHeight / 100;

function Sheet({
  isShown,
  onSave,
  onClose,
}: {
  isShown: boolean;
  onSave(text: string): void;
  onClose(): void;
}) {
  const [text, setText] = useState('');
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

  function save(): void {
    onSave(text.trim());
    onClose();
  }

  // The stage finds the sheet by its id and "show", and lifts the image above it.
  return (
    <section
      id="voiceSheet"
      className={classNames('diary-sheet', isShown && 'show')}
      style={{ height: `${heightVh}vh` }}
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
        onChange={(event) => setText(event.target.value)}
      />
      <div className="diary-sheet-actions">
        <button
          type="button"
          className="button button--small"
          disabled={isBlank}
          onClick={() => setText(tidyDiaryText(text))}
        >
          AI整理
        </button>
        <button type="button" className="button button--small" onClick={onClose}>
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
    </section>
  );
}

/** The pen button, and the sheet in which a diary text is written. */
export function DiarySheet({ isHidden, onSave, onOpenChange }: DiarySheetProps) {
  const [phase, setPhase] = useState<'closed' | 'open' | 'closing'>('closed');
  const isShown = phase === 'open';

  useEffect(() => {
    onOpenChange(isShown);
    document.body.classList.toggle('sheet-open', isShown);
    return () => document.body.classList.remove('sheet-open');
  }, [isShown, onOpenChange]);

  useEffect(() => {
    if (phase !== 'closing') return;
    const timer = setTimeout(() => setPhase('closed'), CLOSE_MS);
    return () => clearTimeout(timer);
  }, [phase]);

  return (
    <>
      <CaptureButton
        hidden={isHidden}
        aria-label="输入文字"
        onClick={() => phase === 'closed' && setPhase('open')}
      >
        <MemoIcon name="pen" size={26} />
      </CaptureButton>
      {phase !== 'closed' && <Sheet isShown={isShown} onSave={onSave} onClose={() => setPhase('closing')} />}
    </>
  );
}
