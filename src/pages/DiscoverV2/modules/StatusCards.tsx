import './StatusCards.css';

export function DiscoverStatusCard({ onRetry }: { onRetry: () => void }) {
  return (
    <section className="dv2-status-card" role="status">
      <p className="dv2-kicker">MODULES</p>
      <h2>发现模块暂不可用</h2>
      <p className="dv2-status-text">当前没有返回可展示模块，请稍后重试。</p>
      <button type="button" className="button button--small" onClick={onRetry}>
        重试
      </button>
    </section>
  );
}

export function ModuleErrorCard({ title, onReload }: { title: string; onReload: () => void }) {
  return (
    <section className="dv2-status-card" role="alert">
      <p className="dv2-kicker">MODULE</p>
      <h2>{title}</h2>
      <p className="dv2-status-text">该模块渲染异常，已避免影响发现首页。</p>
      <button type="button" className="button button--small" onClick={onReload}>
        重新加载
      </button>
    </section>
  );
}
