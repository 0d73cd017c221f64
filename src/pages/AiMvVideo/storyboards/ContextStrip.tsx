/*
 * Puts the choices of the earlier steps into a definition list of four rows, reading stored cells
 * and two derived selectors. A row without a value shows the "not_selected" text, and its note
 * follows after a dot.
 */
import { useTranslation } from 'react-i18next';
import { formatDurationMs } from '@/services/mv/model/formatters';
import { mvTypeForRequest } from '../song/localizedMvTypes';
import { selectedScriptRecord, songDurationMs } from '../store/selectors';
import { useCells, useWorkspaceState } from '../store/useWorkspace';

/** A summary of the choices that were made in the earlier steps. */
export function ContextStrip() {
  const { t } = useTranslation('aiMvVideo');
  const { song, aspectRatio, mvTypeId, creativeBrief } = useCells(
    'song',
    'aspectRatio',
    'mvTypeId',
    'creativeBrief',
  );
  const durationMs = useWorkspaceState(songDurationMs);
  const scriptTitle = useWorkspaceState((state) => selectedScriptRecord(state)?.title);
  // Each entry is a label key, a value and a note. Value and note are independent: with no type
  // picked, a brief of "rain" still appears after the "not_selected" text, while a brief of blanks
  // is trimmed away and adds no dot.
  const items = [
    ['context_song', song?.title, formatDurationMs(durationMs, t('duration_loading'))],
    ['context_script', scriptTitle, ''],
    ['context_ratio', aspectRatio, ''],
    ['context_creative', mvTypeForRequest(mvTypeId)?.title, creativeBrief.trim()],
  ] as const;

  return (
    <dl className="mv-shots-context">
      {items.map(([labelKey, value, note]) => (
        <div key={labelKey}>
          <dt>{t(labelKey)}</dt>
          <dd>
            {value || t('not_selected')}
            {note && ` · ${note}`}
          </dd>
        </div>
      ))}
    </dl>
  );
}
