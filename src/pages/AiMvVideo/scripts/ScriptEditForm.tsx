import { useTranslation } from 'react-i18next';
import { GrowingTextArea } from '@/components/controls/GrowingTextArea';
import type { MvScript, MvScriptScene } from '@/services/mv/model/generation/script';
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

  const bind = (value: string, maxLength: number, change: (text: string) => void) => ({
    className: 'field',
    value,
    maxLength,
    disabled,
    onChange: (event: { target: { value: string } }) => change(event.target.value),
  });
  const changeScene = (changed: MvScriptScene, changes: Partial<MvScriptScene>) =>
    changeScriptDraft(workspace, {
      scenes: draft.scenes.map((scene) => (scene === changed ? { ...scene, ...changes } : scene)),
    });

  return (
    <>
      <label className="mv-script-detail-field">
        <span className="field-label">{t('script_title_label')}</span>
        <input
          {...bind(draft.title, MAX_LENGTHS.title, (title) => changeScriptDraft(workspace, { title }))}
        />
      </label>
      {longFields.map(({ field, label, maxLength }) => (
        <div key={field} className="mv-script-detail-field">
          <span className="field-label">{t(label)}</span>
          <GrowingTextArea
            aria-label={t(label)}
            {...bind(draft[field], maxLength, (text) => changeScriptDraft(workspace, { [field]: text }))}
          />
        </div>
      ))}
      {draft.scenes.length > 0 && <h3>{t('script_scenes_title')}</h3>}
      {draft.scenes.map((scene, index) => (
        <div key={scene.scene_id} className="mv-script-detail-field">
          <span className="field-label">{sceneLabel(scene, index)}</span>
          <input
            aria-label={sceneLabel(scene, index)}
            {...bind(scene.title, MAX_LENGTHS.sceneTitle, (title) => changeScene(scene, { title }))}
          />
          <GrowingTextArea
            aria-label={`${sceneLabel(scene, index)} · ${t('script_scenes_title')}`}
            {...bind(scene.description, MAX_LENGTHS.sceneDescription, (description) =>
              changeScene(scene, { description }),
            )}
          />
        </div>
      ))}
      <label className="mv-script-detail-field">
        <span className="field-label">{t('script_tags_label')}</span>
        <input {...bind(scriptTagsText, MAX_LENGTHS.tags, (text) => changeScriptTags(workspace, text))} />
      </label>
    </>
  );
}
