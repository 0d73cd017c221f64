import { useTranslation } from 'react-i18next';
import type { MvScript, MvScriptScene } from '@/services/mv/model/generation/script';
import { DetailTags, DetailText } from '../controls/DetailDialog';
import { mvText } from '../store/texts';
import { MODE_LABELS } from '../storyboards/shotTexts';
import { hasSecondLead } from './actions/scriptEditor';

export const sceneLabel = (scene: MvScriptScene, index: number): string =>
  scene.label || mvText('script_scene_label', { index: index + 1 });

function Entry({ heading, text }: { heading: string[]; text: string }) {
  return (
    <div className="mv-script-detail-entry">
      <strong>{heading.filter(Boolean).join(' · ')}</strong>
      <p>{text}</p>
    </div>
  );
}

/** A script's text, read-only. */
export function ScriptText({ script }: { script: MvScript }) {
  const { t } = useTranslation('aiMvVideo');
  return (
    <>
      <DetailText title={script.title} text={script.body} />
      {script.scenes.length > 0 && <h3 className="mv-script-detail-heading">{t('script_scenes_title')}</h3>}
      {script.scenes.map((scene, index) => (
        <Entry
          key={scene.scene_id}
          heading={[sceneLabel(scene, index), scene.title]}
          text={scene.description}
        />
      ))}
      {script.segments.length > 0 && (
        <h3 className="mv-script-detail-heading">{t('script_segments_title')}</h3>
      )}
      {script.segments.map((segment, index) => (
        <Entry
          key={segment.segment_id}
          heading={[t('script_segment_label', { index: index + 1 }), t(MODE_LABELS[segment.generation_mode])]}
          text={segment.visual_description}
        />
      ))}
      <Entry heading={[t('protagonist_1_label')]} text={script.protagonist_1_description} />
      {hasSecondLead(script) && (
        <Entry heading={[t('protagonist_2_label')]} text={script.protagonist_2_description} />
      )}
      {script.duration_fit && <Entry heading={[t('duration_fit_label')]} text={script.duration_fit} />}
      <DetailTags tags={script.tags} />
    </>
  );
}
