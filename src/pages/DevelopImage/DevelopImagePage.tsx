/*
 * Builds the image studio page, where a prompt, optional reference images and a few settings
 * become one batch request. The form hook holds the values, and the reference and mention hooks
 * write their edits back to it through callbacks. On submit, generate resolves the references and
 * passes the request to the generation hook, whose results appear in a panel over the form.
 */
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import {
  AspectField,
  CountField,
  GenerateButton,
  QueueField,
} from '@/features/generation/images/BatchFields';
import { imageRuns } from '@/features/generation/images/imageRuns';
import { ResultsPanel } from '@/features/generation/images/ResultsPanel';
import { Studio } from '@/features/generation/images/Studio';
import { useImageGeneration } from '@/features/generation/images/useImageGeneration';
import { BackWithVault } from '@/features/vault/BackWithVault';
import { aspectValue, DEVELOP_ASPECT_RATIOS, type SubjectReference } from '@/services/media/model/imageBatch';
import { PromptSection } from './PromptSection';
import { ReferenceSection } from './ReferenceSection';
import { subjectOf } from './references';
import { useDevelopForm } from './useDevelopForm';
import { usePromptMentions } from './usePromptMentions';
import { useReferences } from './useReferences';

/**
 * Created once for the module, so it keeps its identity across renders and mounts.
 */
const developRuns = imageRuns('vesaro_develop_image_results');

export default function DevelopImagePage() {
  const { t } = useTranslation('developImage');
  const navigate = useNavigate();
  const { form, change, update } = useDevelopForm();
  // The callback receives an edit function, not a finished list, and applies it to the form's
  // current references. An edit that completes late therefore does not undo changes made in the
  // meantime.
  const references = useReferences(form.references, (edit) =>
    update((now) => ({ ...now, references: edit(now.references) })),
  );
  // The reference count goes in with the prompt, because a mention points to a reference by its
  // position.
  const mentions = usePromptMentions(form.prompt, references.list.length, (prompt) => change({ prompt }));
  const generation = useImageGeneration(developRuns);

  async function generate(): Promise<void> {
    const subjects: SubjectReference[] = [];
    for (const [index, reference] of form.references.entries()) {
      // Resolved one after another in form order, so the first reference that cannot be resolved
      // is the one reported.
      const subject = await subjectOf(reference);
      // One lost reference stops the whole run. Leaving it out would shift the positions that
      // mentions rely on: without the second of three, the third would become the second.
      if (!subject) return window.alert(t('err_reference_lost', { n: index + 1 }));
      subjects.push(subject);
    }
    generation.generate({
      prompt: form.prompt,
      aspect_ratio: form.aspect,
      n: form.n,
      image_model: form.imageModel,
      subject_references: subjects.length > 0 ? subjects : null,
    });
  }

  // The button stays disabled for a blank prompt and while references are compressing. Of the two
  // back bars, the one in the panel closes the results and the other leaves the page.
  return (
    <Studio
      kicker={t('hero_kicker')}
      title={t('hero_title')}
      subtitles={[t('hero_subtitle_1'), t('hero_subtitle_2')]}
      isCovered={generation.results.open}
      overlay={
        <ResultsPanel
          generation={generation}
          title={t('result_title')}
          waitingTitle={t('result_waiting_title')}
          waitingText={t('result_waiting')}
          aspectRatio={aspectValue(form.aspect)}
          bottomBar={<BackWithVault fixed={false} onBack={generation.closeResults} />}
        />
      }
    >
      <PromptSection mentions={mentions} references={references.list} />
      <ReferenceSection mentions={mentions} references={references} />
      <AspectField
        number="02"
        options={DEVELOP_ASPECT_RATIOS}
        value={form.aspect}
        onChange={(aspect) => change({ aspect })}
      />
      <CountField number="03" value={form.n} onChange={(n) => change({ n })} />
      <QueueField number="04" value={form.imageModel} onChange={(imageModel) => change({ imageModel })} />
      <GenerateButton
        actionKey="image.develop.generate"
        queue={form.imageModel}
        count={form.n}
        generation={generation}
        disabled={!form.prompt.trim() || references.compressing}
        onClick={generate}
      />
      <BackWithVault fixed={false} onBack={() => navigate('/discover-v2')} />
    </Studio>
  );
}
