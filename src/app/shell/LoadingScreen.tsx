import './LoadingScreen.css';

/** Stands while it is still open whether a page may be shown. */
export function LoadingScreen({ text = 'VESARO · 加载中...' }: { text?: string }) {
  return (
    <div className="loading-screen" role="status">
      {text}
    </div>
  );
}
