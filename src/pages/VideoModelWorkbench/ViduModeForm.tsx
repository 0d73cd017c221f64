/*
 * Builds the order form of the chosen mode: mode tabs, model, the controls that `layoutOf` lists,
 * errors and the order button. The values live in the workbench store and are fitted to the
 * current mode at each render, without being written back until something changes. Edits go
 * through `change` into the store. An order turns the drawn form into a payload and hands it to
 * the page.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { SelectInput, TextInput } from '@/features/mv/FormFields';
import { OrderButton } from '@/features/videoModel/OrderButton';
import { useLatest } from '@/lib/react/useLatest';
import type { JsonRecord } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import type { ViduCapabilities, ViduMode } from '@/services/mv/model/vidu';
import { FormControl } from './FormControl';
import { modeLabel } from './modeLabel';
import type { Control } from './model/controls';
import type { ChangeForm, ViduForm } from './model/form';
import { modelLabel } from './model/models';
import { layoutOf } from './model/modes';
import { applyChange, buildViduPayload } from './model/rules';
import { useWorkbenchStore } from './workbenchStore';
import './ViduModeForm.css';

const MAX_TITLE_LENGTH = 160;

interface ViduModeFormProps {
  capabilities: ViduCapabilities;
  /** Without a mode nothing shows, but the values are kept. */
  mode: ViduMode | undefined;
  onModeChange(id: string): void;
  /**
   * Takes the same two arguments as `onCreate`, so the question and the order concern the same
   * payload.
   */
  isBeingMade(mode: string, payload: JsonRecord): boolean;
  onCreate(mode: string, payload: JsonRecord): Promise<void>;
}

export function ViduModeForm({ capabilities, mode, onModeChange, isBeingMade, onCreate }: ViduModeFormProps) {
  const { t } = useTranslation('viduVideo');
  const store = useWorkbenchStore();
  const kept = useStore(store, (state) => state.form);
  const [submitting, setSubmitting] = useState(false);
  // An error that was shown doesn't show again at the next visit.
  useEffect(() => () => store.setState(({ form }) => ({ form: { ...form, error: '' } })), [store]);
  // The mode may change during an upload, whose images are then checked against the limits of the new one.
  const shownMode = useLatest(mode);
  // This return has to stay below the hooks, since React needs the same hooks in the same order at
  // every render.
  if (!mode) return null;

  // The default applies when `shownMode.current` is undefined, as when the mode vanished during an
  // upload; the mode of this render is then used.
  const inMode = (old: ViduForm, { id } = mode) => applyChange(old, { mode: id }, capabilities);
  const form = inMode(kept);
  const change: ChangeForm = (patch) =>
    store.setState((state) => {
      // Starts from the stored form and not from the `form` drawn above, so two changes between
      // renders both survive. A patch that is a function sees the form already fitted to the
      // newest mode.
      const old = inMode(state.form, shownMode.current);
      return { form: applyChange(old, typeof patch === 'function' ? patch(old) : patch, capabilities) };
    });

  const { settings, files, isComplete } = layoutOf(form);
  // Only number controls are checked here. With limits 1 and 16, a value of 0 or 17 blocks the
  // order, and so does NaN, since its comparisons are false.
  const isPossible = [...settings, ...files].every(
    (control) =>
      control.kind !== 'number' || (form[control.field] >= control.min && form[control.field] <= control.max),
  );
  const isVideo = mode.result_kind === 'video';
  const unavailableModels = capabilities.q3_models.filter(
    ({ available }) => mode.group === 'generate' && !available,
  );
  // The `unavailable:` prefix keeps these values apart from the ids in `mode.models`. The entries
  // are disabled, so they inform but can't be chosen.
  const modelOptions = [
    ...mode.models.map((value) => ({ value, label: modelLabel(value) })),
    ...unavailableModels.map(({ id, label }) => ({
      value: `unavailable:${id}`,
      label: `${label} · ${t('endpoint_unavailable')}`,
      disabled: true,
    })),
  ];
  const firstCheck = settings.findIndex(({ kind }) => kind === 'check');
  // Everything from the first checkbox on goes into a grid of its own, even controls of other
  // kinds. With five settings and the first checkbox at index 3, three stand above and two in that
  // grid. Without a checkbox the index is -1, and `slice(0, -1)` would lose the last control,
  // hence the length.
  const checkRowStart = firstCheck < 0 ? settings.length : firstCheck;
  const draw = (control: Control) => (
    <FormControl key={control.field} {...{ control, form, capabilities, change }} />
  );

  async function submit(): Promise<void> {
    setSubmitting(true);
    // Clears the last error before the new attempt. The values stay in the store after a failure,
    // so the order can be sent again.
    change({ error: '' });
    try {
      // `form` is the one drawn at the click, so edits made while the request runs don't alter
      // this order.
      await onCreate(form.mode, buildViduPayload(form));
    } catch (failure) {
      change({ error: errorText(failure, t('create_failed')) });
    }
    setSubmitting(false);
  }

  return (
    <section className="mv-form-card">
      <div className="vidu-modes" role="tablist" aria-label={t('mode_label')}>
        {capabilities.modes
          .filter(({ group }) => group === mode.group)
          .map(({ id }) => (
            <button
              key={id}
              type="button"
              role="tab"
              aria-selected={id === mode.id}
              onClick={() => onModeChange(id)}
            >
              {modeLabel(id)}
            </button>
          ))}
      </div>
      <div className="vidu-columns">
        <div className="mv-form-grid">
          {mode.models.length > 0 && (
            <SelectInput
              label={t('model_label')}
              value={form.model}
              options={modelOptions}
              onChange={(model) => change({ model })}
            />
          )}
          {isVideo && (
            <TextInput
              label={t('title_label')}
              value={form.title}
              maxLength={MAX_TITLE_LENGTH}
              onChange={(title) => change({ title })}
            />
          )}
          {settings.slice(0, checkRowStart).map(draw)}
          <div className="mv-form-grid">{settings.slice(checkRowStart).map(draw)}</div>
        </div>
        <div className="mv-form-grid">{files.map(draw)}</div>
      </div>
      <ErrorLine text={form.error} />
      {!capabilities.configured && <ErrorLine text={t('service_unavailable')} />}
      <OrderButton
        disabled={!capabilities.configured || submitting || !isComplete || !isPossible}
        isRepeat={() => isBeingMade(form.mode, buildViduPayload(form))}
        onOrder={submit}
      >
        {submitting ? t('submitting') : t(isVideo ? 'create_video' : 'get_recommendations')}
      </OrderButton>
    </section>
  );
}
