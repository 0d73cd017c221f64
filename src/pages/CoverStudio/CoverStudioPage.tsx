/*
 * Runs the cover studio for one song, playlist or free picture named by the address. The form,
 * together with the name and lyrics handed over by the previous page, becomes a request;
 * generation shows its results in a panel over the form, and a result can then be set as the
 * cover. Draft and results are tied to the target, and the way out depends on whether the user
 * came with a handover.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useSearchParams } from 'react-router';
import { usePageBack } from '@/components/layout/usePageBack';
import { useLeaveCoverStudio } from '@/components/media/useCoverStudio';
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
import { type ImageResultItem, targetKey } from '@/features/generation/model/imageResults';
import { BackWithVault } from '@/features/vault/BackWithVault';
import { readCoverSubject, VAULT_MUSIC_PATH } from '@/services/media/coverHandOff';
import { DEFAULT_IMAGE_QUEUE } from '@/services/media/model/imageQueues';
import { useKeptState } from '@/state/keptState';
import { PromptField, SourceField, TargetBanner, TitleField } from './CoverFields';
import { COVER_ASPECT, type CoverForm, type CoverTarget, coverRequest, readCoverTarget } from './model/cover';
import { useCoverSetting } from './useCoverSetting';

const coverRuns = imageRuns('vesaro_cover_results');

/**
 * Starting values for a target that has no kept draft.
 */
const NEW_FORM: CoverForm = {
  prompt: '',
  fromLyrics: false,
  n: 1,
  imageModel: DEFAULT_IMAGE_QUEUE,
  showTitle: true,
};

function CoverStudio({ target, isSavedSong }: { target: CoverTarget; isSavedSong: boolean }) {
  const { t } = useTranslation('developImage');
  const leavePage = usePageBack('/archive');
  const leaveFor = useLeaveCoverStudio();
  const { pathname, search } = useLocation();
  // Read once, when the component mounts, so later renders keep the same subject even if the
  // address changes. The path and query together identify the handover.
  const [handedOver] = useState(() => readCoverSubject(pathname + search));
  // Without a handover there is no name and there are no lyrics, so the banner stays general and
  // the lyrics option is disabled.
  const subject = handedOver ?? { name: '' };
  // The key contains the target, so a draft for one song does not turn up for another.
  const [form, setForm, forgetForm] = useKeptState(`cover:${targetKey(target)}`, NEW_FORM);
  // Builds on the current state, so two patches in quick succession both survive.
  const change = (patch: Partial<CoverForm>) => setForm((current) => ({ ...current, ...patch }));
  const generation = useImageGeneration(coverRuns, target);
  const request = coverRequest(form, subject);

  // The callback forgets results and draft before leaving, so the next visit for this target
  // starts fresh. It goes back to the vault only if the subject was handed over.
  const { settingId, hasFailed, setCover } = useCoverSetting(target, isSavedSong, () => {
    generation.forget();
    forgetForm();
    leaveFor(handedOver ? VAULT_MUSIC_PATH : '/archive');
  });
  const coverError = hasFailed ? t('cover_fail') : '';

  function goBack(): void {
    if (handedOver) leaveFor(VAULT_MUSIC_PATH);
    else leavePage();
  }

  // Nothing can be set without a target, or before the picture has a permanent address. Comparing
  // item ids disables just the button of the picture being saved and leaves the others usable.
  const coverButton = (item: ImageResultItem) =>
    target.type &&
    item.permanentUrl && (
      <button type="button" data-primary disabled={settingId === item.itemId} onClick={() => setCover(item)}>
        {t(settingId === item.itemId ? 'cover_saving' : 'cover_btn')}
      </button>
    );

  // The cover error is given to the results panel as well as to the page, because the open panel
  // covers the page. The aspect field offers a single ratio, so its handler has nothing to do.
  // Generating needs some text: the button stays disabled while the request's lyrics, or its
  // prompt if there are none, are blank.
  return (
    <Studio
      kicker={t('hero_kicker')}
      title={t('cover_studio_title')}
      subtitles={[t('hero_subtitle_1')]}
      isCovered={generation.results.open}
      overlay={
        <ResultsPanel
          generation={generation}
          title={t('cover_result_title')}
          waitingTitle={t('cover_result_waiting_title')}
          waitingText={t('cover_result_waiting')}
          aspectRatio={1}
          actionError={coverError}
          renderAction={coverButton}
          bottomBar={<BackWithVault fixed={false} onBack={generation.closeResults} />}
        />
      }
    >
      {target.type && <TargetBanner type={target.type} name={subject.name} />}
      {coverError && <p className="error-box">{coverError}</p>}
      <PromptField form={form} onChange={change} />
      {target.type === 'song' && (
        <SourceField form={form} hasLyrics={Boolean(subject.lyrics?.trim())} onChange={change} />
      )}
      <AspectField number="02" options={[COVER_ASPECT]} value={COVER_ASPECT} onChange={() => {}} />
      <CountField number="03" value={form.n} onChange={(n) => change({ n })} />
      <TitleField form={form} name={subject.name} onChange={change} />
      <QueueField number="05" value={form.imageModel} onChange={(imageModel) => change({ imageModel })} />
      <GenerateButton
        actionKey="image.cover.generate"
        queue={form.imageModel}
        count={form.n}
        generation={generation}
        disabled={!(request.lyrics || request.prompt).trim()}
        onClick={() => generation.generate(request)}
      />
      <BackWithVault fixed={false} onBack={goBack} />
    </Studio>
  );
}

export default function CoverStudioPage() {
  const [query] = useSearchParams();
  const target = readCoverTarget(query);

  // The key remounts the studio when the target changes, for example from song:1 to song:2.
  // Without it, the handover read at mount would still describe the previous song.
  return (
    <CoverStudio
      key={`${target.type}:${target.id}`}
      target={target}
      isSavedSong={query.get('saved') === '1'}
    />
  );
}
