import './LoadingScreen.css';

/** Shown while the app checks whether a page may be opened. */
export function LoadingScreen({ text = 'VESARO · 加载中...' }: { text?: string }) {
  return (
    <div className="loading-screen" role="status">
      {text}
    </div>
  );
}
