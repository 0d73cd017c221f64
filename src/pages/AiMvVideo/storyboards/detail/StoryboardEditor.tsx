/*
 * Renders the form for a storyboard's texts, with the workspace's edit draft as the single source
 * of its values. Each change is written straight to the draft through changeEditDraft and comes
 * back as the edited prop, so the form holds no state of its own and saves nothing. The tags are
 * the exception: they are typed as one text that the workspace keeps apart from the draft. The
 * same form serves edits of a storyboard and of a version.
 */
import { useTranslation } from 'react-i18next';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import type { ShotTextField } from '@/services/mv/model/generation/storyboardEdits';
import type { MvSubshot } from '@/services/mv/model/generation/storyboardTiming';
import { TextField } from '../../controls/TextField';
import { type MvTextKey, mvText } from '../../store/texts';
import { useWorkspace, useWorkspaceState } from '../../store/useWorkspace';
import { changeEditDraft, changeTagsText } from '../actions/detailDialog';
import { optionsOf, SelectTile } from '../SelectTile';
import { MODE_LABELS } from '../shotTexts';
import { Subshots } from './Subshots';
import './StoryboardEditor.css';

/**
 * The order here is the order on screen, and the number limits the characters that can be entered.
 * The title, the final text and the tags are missing because they are placed separately, before
 * and after the subshots.
 */
const TEXT_FIELDS: [field: ShotTextField, label: MvTextKey, maxLength: number][] = [
  ['scene', 'storyboard_scene', 1200],
  ['characters', 'storyboard_characters_label', 1200],
  ['action', 'storyboard_action_label', 1200],
  ['expression', 'storyboard_expression_label', 1000],
  ['inner_activity', 'storyboard_inner_activity_label', 1200],
  ['camera', 'storyboard_camera', 1200],
  ['composition', 'storyboard_composition_label', 1000],
  ['lighting_color', 'storyboard_lighting_label', 1000],
  ['audio_sync', 'storyboard_audio_sync_label', 1000],
  ['transition', 'storyboard_transition', 1000],
  ['first_frame_description', 'storyboard_first_frame_description', 2000],
  ['middle_shot_description', 'storyboard_middle_description', 2400],
  ['last_frame_description', 'storyboard_last_frame_description', 2000],
];

interface StoryboardEditorProps {
  edited: MvStoryboard;
  /** The generation mode is read-only here; it is changed on the card. */
  showsMode: boolean;
  /**
   * Set on the fieldset, which turns off all native form controls inside it at once. The fields
   * therefore need no flag of their own.
   */
  disabled: boolean;
}

export function StoryboardEditor({ edited, showsMode, disabled }: StoryboardEditorProps) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  // The whole line as typed, not the storyboard's list of tags, so this field can't use bind.
  const tagsText = useWorkspaceState((state) => state.editTagsText);
  // Gives a text field its value and its change handler. The change names only that one field:
  // typing in the field for 'scene' sends { scene: text }.
  const bind = (field: ShotTextField) => ({
    value: edited[field],
    onChange: (text: string) => changeEditDraft(workspace, { [field]: text }),
  });
  // The draft takes subshots only as a whole list, so a change to one builds a new array. With
  // three subshots, editing the second copies that one and passes on the first and third as they
  // are.
  const bindSubshot = (subshot: MvSubshot, field: 'focus' | 'description') => ({
    value: subshot[field],
    // The subshot is found by object identity, so it must come from the same edited.subshots that
    // is mapped here. This holds because Subshots hands out the elements of that very list; a copy
    // would match nothing and the typed text would be lost.
    onChange: (text: string) =>
      changeEditDraft(workspace, {
        subshots: edited.subshots.map((other) => (other === subshot ? { ...other, [field]: text } : other)),
      }),
  });

  return (
    <fieldset className="mv-shot-editor" disabled={disabled}>
      <TextField oneLine label={t('storyboard_title_label')} maxLength={160} {...bind('title')} />
      {showsMode && (
        <SelectTile
          disabled
          label={t('generation_mode')}
          value={edited.generation_mode}
          options={optionsOf(MODE_LABELS, mvText)}
        />
      )}
      {TEXT_FIELDS.map(([field, labelKey, maxLength]) => (
        <TextField key={field} label={t(labelKey)} maxLength={maxLength} {...bind(field)} />
      ))}
      <Subshots
        storyboard={edited}
        renderSubshot={(subshot, label) => (
          <>
            <TextField oneLine label={label} maxLength={120} {...bindSubshot(subshot, 'focus')} />
            <TextField
              label={t('storyboard_subshot_description')}
              maxLength={2400}
              {...bindSubshot(subshot, 'description')}
            />
          </>
        )}
      />
      <TextField label={t('storyboard_final_text_label')} maxLength={3000} {...bind('final_text')} />
      <TextField
        oneLine
        label={t('script_tags_label')}
        maxLength={180}
        value={tagsText}
        onChange={(text) => changeTagsText(workspace, text)}
      />
    </fieldset>
  );
}
