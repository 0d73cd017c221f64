/*
 * Lays out a storyboard's texts, detail rows, subshots and tags for reading only, and shares the
 * Subshots frame with the editor, so that headings, times and cut points look the same in both
 * forms.
 */
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { DetailTags, DetailText } from '../../controls/DetailDialog';
import { DetailRows } from '../DetailRows';
import { detailRowsOf } from '../shotTexts';
import { Subshots } from './Subshots';

export function StoryboardReading({ storyboard }: { storyboard: MvStoryboard }) {
  return (
    <>
      <DetailText title={storyboard.title} text={storyboard.final_text} />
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
      <DetailTags tags={storyboard.tags} />
    </>
  );
}
