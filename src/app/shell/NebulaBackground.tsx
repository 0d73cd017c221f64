import './NebulaBackground.css';

export function NebulaBackground() {
  return <div className="nebula-bg" />;
}
