/*
 * Renders the form fields of an image batch (aspect ratio, number of images, queue) and the button
 * that starts it. The fields are controlled: they hold no state, and report a choice through
 * `onChange` for the parent to pass back as `value`. The button takes a queue and a count too, and
 * prices the batch from them.
 */
import { useTranslation } from 'react-i18next';
import {
  AUTO_ASPECT_RATIO,
  aspectValue,
  type ImageAspect,
  MAX_IMAGES_PER_BATCH,
} from '@/services/media/model/imageBatch';
import {
  IMAGE_GENERATION_QUEUES,
  type ImageQueue,
  normalizeImageQueue,
} from '@/services/media/model/imageQueues';
import { labelWithPointsCost } from '@/services/membership/prices';
import { useActionPrice } from '@/services/membership/useActionPrice';
import { useImageQueuePricing } from '../useImageQueuePricing';
import { ChoiceGroup } from './ChoiceGroup';
import { StudioSection } from './Studio';
import type { ImageGeneration } from './useImageGeneration';
import './BatchFields.css';

interface FieldProps<Value> {
  /** The number shown before the section's title. */
  number: string;
  value: Value;
  onChange(value: Value): void;
}

const ASPECT_COLUMNS = 5;
const ASPECT_BOX_PX = 42;
/**
 * Runs from 1 to the maximum inclusive, because the index starts at 0; a maximum of 4 would give
 * 1, 2, 3, 4.
 */
const COUNTS = Array.from({ length: MAX_IMAGES_PER_BATCH }, (_, index) => index + 1);

/**
 * Fits the aspect ratio into a square of 42 pixels by shrinking one side. A ratio of 2 gives 42 by
 * 21, a ratio of 0.5 gives 21 by 42, and 1 fills the square.
 */
function aspectBox(aspect: ImageAspect) {
  const ratio = aspectValue(aspect);
  return { width: ASPECT_BOX_PX * Math.min(1, ratio), height: ASPECT_BOX_PX / Math.max(1, ratio) };
}

/**
 * `options`, `value` and `onChange` pass through to the radio group unchanged; the section and the
 * group share one translated label.
 */
export function AspectField({
  number,
  ...choice
}: FieldProps<ImageAspect> & { options: readonly ImageAspect[] }) {
  const { t } = useTranslation('developImage');
  return (
    <StudioSection number={number} title={t('sec_aspect')}>
      <ChoiceGroup
        {...choice}
        label={t('sec_aspect')}
        columns={ASPECT_COLUMNS}
        renderOption={(aspect) => (
          <>
            <span className="image-aspect-box" data-auto={aspect === AUTO_ASPECT_RATIO}>
              <i style={aspectBox(aspect)} />
            </span>
            {aspect === AUTO_ASPECT_RATIO ? t('aspect_auto') : aspect}
          </>
        )}
      />
    </StudioSection>
  );
}

export function CountField({ number, ...choice }: FieldProps<number>) {
  const { t } = useTranslation('developImage');
  return (
    <StudioSection number={number} title={t('sec_batch')}>
      <ChoiceGroup {...choice} label={t('sec_batch')} options={COUNTS} />
    </StudioSection>
  );
}

/**
 * A select reports a plain string, so the value goes through `normalizeImageQueue` to become an
 * `ImageQueue` again.
 */
export function QueueField({ number, value, onChange }: FieldProps<ImageQueue>) {
  const { t } = useTranslation('developImage');
  return (
    <StudioSection number={number} title={t('sec_image_model')}>
      <select
        className="field"
        aria-label={t('select_image_model')}
        value={value}
        onChange={(event) => onChange(normalizeImageQueue(event.target.value))}
      >
        {IMAGE_GENERATION_QUEUES.map((queue) => (
          <option key={queue}>{queue}</option>
        ))}
      </select>
    </StudioSection>
  );
}

interface GenerateButtonProps {
  actionKey: 'image.develop.generate' | 'image.cover.generate';
  queue: ImageQueue;
  count: number;
  generation: ImageGeneration;
  /**
   * Has an effect only while no batch runs, since the busy button must stay usable to open the
   * results.
   */
  disabled: boolean;
  onClick(): void;
}

/**
 * Starts a batch. While it runs, the button opens the results instead; afterwards a second
 * button below does so.
 */
export function GenerateButton(props: GenerateButtonProps) {
  const { actionKey, queue, count, generation, disabled, onClick } = props;
  const { busy, hasResults, openResults } = generation;
  const { t } = useTranslation('developImage');
  // A queue without an entry in the pricing gives null rather than undefined.
  const unitPoints = useImageQueuePricing()[queue] ?? null;
  const price = useActionPrice(actionKey, { quantity: count, unitPoints });
  return (
    <>
      <button
        type="button"
        className="button button--primary button--wide"
        disabled={!busy && disabled}
        onClick={busy ? openResults : onClick}
      >
        {busy ? t('gen_busy') : labelWithPointsCost(t('gen_idle'), price)}
      </button>
      {hasResults && !busy && (
        <button type="button" className="button button--wide" onClick={openResults}>
          {t('show_results')}
        </button>
      )}
    </>
  );
}
