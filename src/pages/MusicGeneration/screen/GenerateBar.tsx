import { useTranslation } from 'react-i18next';
import { FormIcon } from '@/features/generation/stylePicker/icons';
import { addTypedChips } from '@/features/generation/stylePicker/typedChips';
import { useSongPrice } from '@/features/generation/useSongPrice';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { capabilityUnavailableReason, isCapabilityAvailable } from '@/services/music/model/capabilities';
import { canGenerate, formProblem } from '../form/checks';
import { isInstrumental, SONG_COUNT } from '../form/form';
import { MUSIC_MODELS, modelCapability } from '../form/models';
import { useActions, useField, useForm, useMusicPage } from '../store/hooks';
import './GenerateBar.css';

const ARROW_PATH = 'M5 12h14m-6-6 6 6-6 6';

export function GenerateBar() {
  const { t } = useTranslation('music');
  const { generateMusic, setGenerationCount } = useActions();
  const capabilities = useMusicCapabilities();
  const model = useField('musicModel');
  const count = useMusicPage((state) => state.generationCount);
  const generating = useMusicPage((state) => state.generating);
  const hasResult = useMusicPage((state) => state.hasResult);
  const isReady = useForm(canGenerate);
  const problem = useForm(formProblem);
  const capability = modelCapability(model, useForm(isInstrumental));
  const isAvailable = isCapabilityAvailable(capabilities, capability);
  const missing = isReady || !problem ? '' : t(problem, { max: MUSIC_MODELS[model].maxLyricsLength });
  const hint = isAvailable ? missing : capabilityUnavailableReason(capabilities, capability);
  const { priceKey, hasFreeUses } = MUSIC_MODELS[model];
  const { price: cost, isUnread, confirmPrice } = useSongPrice(priceKey, { quantity: count, hasFreeUses });

  return (
    <section className="vm-generate">
      <p className="vm-generate-meta">
        <span>{t('cta_qty_label')}</span>
        {cost && (
          <span>
            {t('cta_cost_label')} <b>{cost}</b>
          </span>
        )}
        <span>
          {t('cta_eta_label')} {t(MUSIC_MODELS[model].etaKey)}
        </span>
      </p>
      <div className="vm-stepper">
        <button
          type="button"
          aria-label="减少数量"
          aria-disabled={count <= SONG_COUNT.min}
          onClick={() => setGenerationCount(Math.max(count - 1, SONG_COUNT.min))}
        >
          −
        </button>
        <output aria-label={t('cta_qty_label')}>{count}</output>
        <button
          type="button"
          aria-label="增加数量"
          aria-disabled={count >= SONG_COUNT.max}
          onClick={() => setGenerationCount(count + 1)}
        >
          +
        </button>
      </div>
      <button
        type="button"
        className="button button--primary vm-generate-button"
        disabled={generating || isUnread || !isAvailable || !isReady}
        onClick={() => {
          addTypedChips();
          void generateMusic(capabilities, confirmPrice);
        }}
      >
        <span>
          <span>
            {t(hasResult ? 'cta_btn_regenerate' : 'cta_gen_multi')}
            {cost && '\u00a0\u00a0'}
          </span>
          {cost && <small>{cost}</small>}
        </span>
        <FormIcon path={ARROW_PATH} />
      </button>
      {hint && !generating && <p className="vm-generate-hint">{hint}</p>}
    </section>
  );
}
