import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { DetailRows } from '../DetailRows';
import { detailRowsOf } from '../shotTexts';
import { Subshots } from './Subshots';

export function StoryboardReading({ storyboard }: { storyboard: MvStoryboard }) {
  return (
    <>
      <h2 className="mv-shot-detail-title">{storyboard.title}</h2>
      <p className="mv-shot-detail-text">{storyboard.final_text}</p>
      <DetailRows rows={detailRowsOf(storyboard)} />
      <Subshots
        storyboard={storyboard}
        renderSubshot={(subshot, label) => (
          <>
            <strong>{label}</strong>
            <p>{subshot.description}</p>
          </>
        )}
      />
      <ul className="mv-shot-detail-tags">
        {[...new Set(storyboard.tags)].map((tag) => (
          <li key={tag}>{tag}</li>
        ))}
      </ul>
    </>
  );
}
