import { useEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { MemoBackButton } from '@/features/memo/MemoBackButton';
import { ExportControls } from './ExportControls';
import { exportTimeTravelVideo } from './export/exportTimeTravelVideo';
import { PathControls } from './PathControls';
import { TravelStage } from './TravelStage';
import { createTravel } from './travel';
import '@/features/memo/memoTheme.css';
import './TimeTravel.css';

/** Flies a camera through an image group, and exports the flight as a video. */
export default function TimeTravel() {
  const [travel] = useState(createTravel);
  const stage = useRef<HTMLDivElement>(null);
  const visit = useRef<AbortSignal>(null);
  const status = useStore(travel.store, ({ isExporting, isPlaying }) => {
    if (isExporting) return '导出中';
    return isPlaying ? '预览中' : '编辑空间';
  });

  useEffect(() => {
    const controller = new AbortController();
    visit.current = controller.signal;
    const stop = travel.start();
    return () => {
      controller.abort();
      stop();
    };
  }, [travel]);

  const exportVideo = () =>
    exportTimeTravelVideo(travel, stage.current?.querySelector('canvas'), visit.current!);

  return (
    <main className="travel-page memo-theme">
      <header className="travel-header">
        <MemoBackButton />
        <div>
          <p>DOZI · TIME TRAVEL</p>
          <h1>时光穿梭</h1>
        </div>
        <span className="travel-status">{status}</span>
      </header>
      <div className="travel-layout">
        <TravelStage ref={stage} travel={travel} />
        <div className="travel-controls">
          <PathControls travel={travel} />
          <ExportControls travel={travel} onExport={exportVideo} />
        </div>
      </div>
    </main>
  );
}
