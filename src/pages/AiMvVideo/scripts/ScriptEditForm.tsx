import { useTranslation } from 'react-i18next';
import type { MvScript, MvScriptScene } from '@/services/mv/model/generation/script';
import { TextField } from '../controls/TextField';
import type { MvTextKey } from '../store/texts';
import { useCells, useWorkspace } from '../store/useWorkspace';
import { changeScriptDraft, changeScriptTags } from './actions/scriptEditor';
import { sceneLabel } from './ScriptText';

const MAX_LENGTHS = { title: 120, sceneTitle: 160, sceneDescription: 1600, tags: 180 };

const LONG_FIELDS = [
  { field: 'body', label: 'script_body_label', maxLength: 4000 },
  { field: 'protagonist_1_description', label: 'protagonist_1_label', maxLength: 1200 },
  { field: 'protagonist_2_description', label: 'protagonist_2_label', maxLength: 1200 },
  { field: 'duration_fit', label: 'duration_fit_label', maxLength: 1200 },
] as const satisfies { field: keyof MvScript; label: MvTextKey; maxLength: number }[];

interface ScriptEditFormProps {
  draft: MvScript;
  showsSecondLead: boolean;
  disabled: boolean;
}

export function ScriptEditForm({ draft, showsSecondLead, disabled }: ScriptEditFormProps) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { scriptTagsText } = useCells('scriptTagsText');
  const longFields = LONG_FIELDS.filter(
    ({ field }) => showsSecondLead || field !== 'protagonist_2_description',
  );

  const bind = (value: string, maxLength: number, onChange: (text: string) => void) => ({
    value,
    maxLength,
    disabled,
    onChange,
  });
  const changeScene = (changed: MvScriptScene, changes: Partial<MvScriptScene>) =>
    changeScriptDraft(workspace, {
      scenes: draft.scenes.map((scene) => (scene === changed ? { ...scene, ...changes } : scene)),
    });

  return (
    <>
      <TextField
        oneLine
        label={t('script_title_label')}
        {...bind(draft.title, MAX_LENGTHS.title, (title) => changeScriptDraft(workspace, { title }))}
      />
      {longFields.map(({ field, label, maxLength }) => (
        <TextField
          key={field}
          label={t(label)}
          {...bind(draft[field], maxLength, (text) => changeScriptDraft(workspace, { [field]: text }))}
        />
      ))}
      {draft.scenes.length > 0 && <h3 className="mv-script-detail-heading">{t('script_scenes_title')}</h3>}
      {draft.scenes.map((scene, index) => (
        <div key={scene.scene_id} className="mv-script-detail-scene">
          <TextField
            oneLine
            label={sceneLabel(scene, index)}
            {...bind(scene.title, MAX_LENGTHS.sceneTitle, (title) => changeScene(scene, { title }))}
          />
          <TextField
            hidesLabel
            label={`${sceneLabel(scene, index)} · ${t('script_scenes_title')}`}
            {...bind(scene.description, MAX_LENGTHS.sceneDescription, (description) =>
              changeScene(scene, { description }),
            )}
          />
        </div>
      ))}
      <TextField
        oneLine
        label={t('script_tags_label')}
        {...bind(scriptTagsText, MAX_LENGTHS.tags, (text) => changeScriptTags(workspace, text))}
      />
    </>
  );
}
