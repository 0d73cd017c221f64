import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { OrderButton } from '@/features/videoModel/OrderButton';
import type { ChangeAssets } from '@/features/videoModel/useAssetUpload';
import type { useViduTasks } from '@/features/videoModel/useViduTasks';
import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import { friendlyErrorMessage } from '@/services/membership/errors';
import {
  DEFAULT_ONE_CLICK_FORM,
  isLipSyncMode,
  ONE_CLICK_LIMITS,
  type OneClickMvForm,
  referenceProblem,
} from '@/services/mv/model/oneClickMv';
import { useAuth } from '@/state/auth';
import { AssetPicker } from './AssetPicker';
import { OneClickAssetSection } from './OneClickAssetSection';
import { type AssetTarget, isComplete, offeredRatios, payloadOf } from './rules';
import { ModeTabs, Settings } from './Settings';
import { StepCard } from './StepCard';
import './SetupForm.css';

/**
 * The form outlives a reload, because its uploads are a lot of work. `error` outlives the page, to show what
 * failed meanwhile.
 */
const formStoreOf = userStore(
  () => ({
    form: DEFAULT_ONE_CLICK_FORM as OneClickMvForm,
    submitting: false,
    error: '',
    /** The ids of the failed tasks that were shown: each failure is told at one visit only. */
    toldFailures: undefined as string | undefined,
  }),
  userRecord({
    key: (userId) => `vesaro_one_click_mv:${userId}`,
    parse(json) {
      const { form, toldFailures } = asRecord(json);
      return {
        form: { ...DEFAULT_ONE_CLICK_FORM, ...asRecord(form) },
        toldFailures: typeof toldFailures === 'string' ? toldFailures : undefined,
      };
    },
  }),
);

const SECTIONS = {
  images: { mediaType: 'image', label: 'mv_images', hint: 'one_click_mv_image_hint' },
  faces: { mediaType: 'image', label: 'lip_ref_images', hint: 'one_click_mv_face_hint' },
  audios: { mediaType: 'audio', label: 'music_audio', hint: 'one_click_mv_audio_hint' },
} as const;

export function SetupForm({ service }: { service: ReturnType<typeof useViduTasks> }) {
  const { t } = useTranslation('viduVideo');
  const { configured, aspect_ratios } = service.capabilities;
  const ratios = offeredRatios(aspect_ratios);
  const store = formStoreOf(useAuth().user?.id ?? '');
  const { form: kept, submitting, error } = useStore(store);
  // An error that was shown doesn't show again at the next visit.
  useEffect(() => () => store.setState({ error: '' }), [store]);
  const form = ratios.includes(kept.aspectRatio) ? kept : { ...kept, aspectRatio: ratios[0]! };
  const setForm = (update: (old: OneClickMvForm) => OneClickMvForm) =>
    store.setState((state) => ({ form: update(state.form) }));
  const [pickerTarget, setPickerTarget] = useState<AssetTarget | null>(null);
  const failedTasks = service.tasks.filter(({ status }) => status === 'failed');
  const failedIds = failedTasks.map(({ id }) => id).join(' ');
  // On a new device, older failures are no news either.
  const [toldBefore] = useState(() => store.getState().toldFailures ?? failedIds);
  useEffect(() => {
    if (service.hasLoaded) store.setState({ toldFailures: failedIds });
  }, [service.hasLoaded, failedIds, store]);
  const canSubmit = configured && !submitting && isComplete(form);
  const problem = referenceProblem(form.premiumMode, form.images.length, form.faces.length);

  const change = (patch: Partial<OneClickMvForm>) => setForm((old) => ({ ...old, ...patch }));
  const changeAssets =
    (target: AssetTarget): ChangeAssets =>
    (update) =>
      setForm((old) => ({ ...old, [target]: update(old[target]).slice(0, ONE_CLICK_LIMITS[target]) }));

  const section = (target: AssetTarget) => (
    <OneClickAssetSection
      label={t(SECTIONS[target].label)}
      hint={t(SECTIONS[target].hint)}
      mediaType={SECTIONS[target].mediaType}
      assets={form[target]}
      max={ONE_CLICK_LIMITS[target]}
      disabled={submitting}
      onChange={changeAssets(target)}
      onOpenVault={() => setPickerTarget(target)}
    />
  );

  async function submit(): Promise<void> {
    store.setState({ submitting: true, error: '' });
    try {
      await service.create('one_click_mv', payloadOf(form));
    } catch (failure) {
      store.setState({ error: errorText(failure, t('create_failed')) });
    }
    store.setState({ submitting: false });
  }

  return (
    <StepCard number={1} title={t('one_click_mv_setup_title')} description={t('one_click_mv_setup_desc')}>
      <ModeTabs form={form} change={change} />
      <Settings form={form} change={change} ratios={ratios} />
      {section('images')}
      {isLipSyncMode(form.premiumMode) && section('faces')}
      {section('audios')}
      <p className="one-click-readiness" data-ready={canSubmit}>
        {t(form.audios.length === 1 ? 'one_click_mv_audio_ready' : 'one_click_mv_need_audio')}
        {' · '}
        {t(`one_click_mv_${problem ?? 'ready_refs'}`, { count: form.images.length })}
      </p>
      <ErrorLine text={error} />
      {service.hasLoaded ? (
        <ErrorLine text={configured ? service.error : t('service_unavailable')} />
      ) : (
        <LoadFailed small text={service.error} onRetry={service.refresh} />
      )}
      <OrderButton
        disabled={!canSubmit}
        isRepeat={() => service.isBeingMade('one_click_mv', payloadOf(form))}
        onOrder={submit}
      >
        {t(submitting ? 'submitting' : 'one_click_mv_generate')}
      </OrderButton>
      {failedTasks
        .filter(({ id }) => !toldBefore.includes(id))
        .map(({ id, settings, error_message }) => (
          <ErrorLine
            key={id}
            text={[
              settings?.title,
              friendlyErrorMessage(error_message, t('status_failed')),
              t('points_returned'),
            ]
              .filter(Boolean)
              .join(' · ')}
          />
        ))}
      {service.isRunning && (
        <p className="one-click-pending" role="status">
          {t('one_click_mv_result_pending')}
        </p>
      )}
      {pickerTarget && (
        <AssetPicker
          mediaType={SECTIONS[pickerTarget].mediaType}
          onImport={(asset) => changeAssets(pickerTarget)((held) => [...held, asset])}
          onClose={() => setPickerTarget(null)}
        />
      )}
    </StepCard>
  );
}
