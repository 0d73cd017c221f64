import { useState } from 'react';
import { BackBar } from '@/components/layout/BackBar/BackBar';
import './CooperationView.css';

export default function CooperationView() {
  const [isLoaded, setLoaded] = useState(false);
  return (
    <div className="cooperation-view">
      <BackBar backLabel="返回" title="VESARO 合作共赢" />
      <iframe
        title="VESARO 合作共赢方案"
        src="/assets/cooperation/index.html?source=app"
        onLoad={() => setLoaded(true)}
      />
      {!isLoaded && (
        <p className="cooperation-view-cover" role="status">
          正在加载
        </p>
      )}
    </div>
  );
}
