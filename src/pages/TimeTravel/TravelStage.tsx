import type { Ref } from 'react';
import { Link } from 'react-router';
import { useStore } from 'zustand';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { ParticleStage } from '@/features/particles/ParticleStage';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { stageParamsOf } from '@/services/memo/model/imageGroup';
import { interpolateCameraPose } from './model/cameraPath';
import { frameIn } from './model/ratios';
import type { Travel } from './travel';
import './TravelStage.css';

/** The group as the camera sees it at the playhead, under the frame of the video. */
export function TravelStage({ travel, ref }: { travel: Travel; ref: Ref<HTMLDivElement> }) {
  const { images, group, isLoading, hasFailed, isExporting, keyframes, playhead, ratio } = useStore(
    travel.store,
  );
  const percent = frameIn(100, ratio);
  useRetryOnWake(hasFailed, travel.retry);

  return (
    <div ref={ref} className="travel-stage">
      {hasFailed && <LoadFailed text="图片组读取失败，请稍后重试" onRetry={travel.retry} />}
      {images.length > 0 && (
        <ParticleStage
          {...stageParamsOf(group)}
          images={images}
          currentIndex={0}
          cameraPose={interpolateCameraPose(keyframes, playhead)}
          readOnly
          scaleSprites
          enableObserveGestures={!isExporting}
        />
      )}
      {images.length === 0 && !hasFailed && (
        <p>{isLoading ? '正在读取图片组…' : <Link to="/memo/diary">请先在 DOZI 参数面板保存图片组</Link>}</p>
      )}
      <div
        className="travel-stage-frame"
        role="img"
        aria-label={`最终画幅 ${ratio}`}
        style={{ width: `${percent.width}%`, height: `${percent.height}%` }}
      />
    </div>
  );
}
