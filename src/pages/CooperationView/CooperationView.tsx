/*
 * Shows the cooperation page in a frame below a back bar. A loading notice covers it until
 * useFrameLink supplies a post that isn't null, which serves as the sign that the frame is ready.
 */
import { BackBar } from '@/components/layout/BackBar/BackBar';
import { useFrameLink } from '@/lib/react/useFrameLink';
import { useLocalWork } from '@/state/localWork';
import './CooperationView.css';

export default function CooperationView() {
  const urlOf = useLocalWork();
  const { post, frameProps } = useFrameLink();
  const isLoaded = post !== null;
  return (
    <div className="cooperation-view">
      <BackBar backLabel="返回" title="VESARO 合作共赢" />
      <iframe
        {...frameProps}
        title="VESARO 合作共赢方案"
        src={urlOf('/assets/cooperation/index.html?source=app')}
      />
      {!isLoaded && (
        <p className="cooperation-view-cover" role="status">
          正在加载
        </p>
      )}
    </div>
  );
}
