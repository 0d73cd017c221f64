/*
 * Shows how many ready storyboards are selected, with one checkbox that selects or clears them
 * through selectAllStoryboards.
 */
import { useTranslation } from 'react-i18next';
import { readyStoryboardIds } from '../store/storyboardSelection';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import { selectAllStoryboards, selectedReadyStoryboards } from './actions/selection';

export function SelectionBar() {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  // Both counts cover ready storyboards only. The box is ticked at 5 of 5 but not at 3 of 5, and 0
  // of 0 needs its own check, or it would look ticked with nothing to select.
  const { selected, total } = useWorkspaceState((state) => ({
    selected: selectedReadyStoryboards(state).length,
    total: readyStoryboardIds(state).length,
  }));
  return (
    <div className="mv-shots-selection">
      <label>
        <input
          type="checkbox"
          checked={total > 0 && selected === total}
          disabled={total === 0}
          onChange={(event) => selectAllStoryboards(workspace, event.target.checked)}
        />
        {t('select_all_ready_storyboards')}
      </label>
      <span>{t('selected_storyboard_count', { selected, total })}</span>
    </div>
  );
}
