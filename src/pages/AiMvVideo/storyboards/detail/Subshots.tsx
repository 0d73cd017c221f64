/*
 * Lays out a storyboard's subshots in order, with a heading, times and a marker at each cut, and
 * leaves the content of each one to the caller's renderSubshot. That lets the reading view put
 * plain text and the editor put input fields into the same frame.
 */
import { Fragment, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { formatMsAsSeconds } from '@/services/mv/model/formatters';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { type MvSubshot, subshotTimeRange } from '@/services/mv/model/generation/storyboardTiming';
import './Subshots.css';

interface SubshotsProps {
  storyboard: MvStoryboard;
  /**
   * Receives the finished label, with number and focus, so callers needn't build it.
   */
  renderSubshot(subshot: MvSubshot, label: string): ReactNode;
}

function SubshotTime({ subshot }: { subshot: MvSubshot }) {
  const range = subshotTimeRange(subshot);
  // A subshot without a usable time range is still listed, just without its time.
  if (!range) return null;
  const [start, end, length] = [range.startMs, range.endMs, range.durationMs].map(formatMsAsSeconds);
  return <span className="mv-subshots-time">{`${start} - ${end} · ${length}`}</span>;
}

export function Subshots({ storyboard: { subshots, production_mode }, renderSubshot }: SubshotsProps) {
  const { t } = useTranslation('aiMvVideo');
  // Without subshots the heading is left out too.
  if (subshots.length === 0) return null;
  // Numbers start at 1, and an empty focus is replaced by a default text, so clearing the focus
  // field in the editor still leaves a full label.
  const labelOf = (subshot: MvSubshot, index: number) =>
    `${t('storyboard_subshot_label', { index: index + 1 })} · ${subshot.focus || t('storyboard_subshot_focus_default')}`;
  // The cut marker stands between subshots: three subshots give two markers, none before the
  // first. The sequence serves as the key, so it must be unique within the storyboard, and it
  // keeps an input in place while its text changes.
  return (
    <section className="mv-subshots">
      <h3>
        {t(
          production_mode?.shot_structure === 'multi_shot'
            ? 'storyboard_multi_shots'
            : 'storyboard_single_shot',
        )}
      </h3>
      {subshots.map((subshot, index) => (
        <Fragment key={subshot.sequence}>
          {index > 0 && <span className="mv-subshots-cut">{t('storyboard_cut_point')}</span>}
          <SubshotTime subshot={subshot} />
          {renderSubshot(subshot, labelOf(subshot, index))}
        </Fragment>
      ))}
    </section>
  );
}
