/*
 * Offers the image queues in a labelled select that the parent controls. The browser reports a
 * choice as a plain string, which `normalizeImageQueue` turns into the type that `onChange`
 * expects.
 */
import { useTranslation } from 'react-i18next';
import {
  IMAGE_GENERATION_QUEUES,
  type ImageQueue,
  normalizeImageQueue,
} from '@/services/media/model/imageQueues';
import './MvImageModelSelect.css';

export interface MvImageModelSelectProps {
  /**
   * For a name that is not among the options, React selects the first one without calling
   * `onChange`.
   */
  value: string;
  onChange(name: ImageQueue): void;
  disabled?: boolean;
  className?: string;
}

export function MvImageModelSelect({
  value,
  onChange,
  disabled = false,
  className = '',
}: MvImageModelSelectProps) {
  const { t } = useTranslation('aiMvVideo');
  return (
    <label className={`mv-image-model ${className}`}>
      <span className="field-label">{t('select_image_model')}</span>
      <select
        className="field"
        aria-label={t('select_image_model')}
        value={value}
        disabled={disabled}
        onChange={(event) => onChange(normalizeImageQueue(event.target.value))}
      >
        {IMAGE_GENERATION_QUEUES.map((name) => (
          <option key={name}>{name}</option>
        ))}
      </select>
    </label>
  );
}
