/*
 * Lets the user choose between one-step and two-step mode and confirm the choice with a button
 * that sets stepReady. chooseCoverMode sets stepReady back to false, so the button returns after
 * each choice and has to be pressed again. Without a source, the choices and the button are
 * disabled.
 */
import { useTranslation } from 'react-i18next';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { Choices } from '@/features/generation/Choices';
import { MusicCapabilityStatus } from '@/features/generation/MusicCapabilityStatus';
import { FormIcon } from '@/features/generation/stylePicker/icons';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { useActions, useField } from '../store/hooks';

const MODES = ['one_step', 'two_step'] as const;
const ARROW_PATH = 'M5 12h14m-6-6 6 6-6 6';

export function ModeSection() {
  const { t } = useTranslation('coverMusic');
  const { chooseCoverMode, updateForm } = useActions();
  const capabilities = useMusicCapabilities();
  // Can also change from outside this section: choosing the engine f2 switches to two_step.
  const mode = useField('coverMode');
  const isReady = useField('stepReady');
  // An empty address means no source. The button then stays visible, but its text asks for an
  // upload instead of offering the next step.
  const hasSource = useField('audioUrl') !== '';

  return (
    <ToolCard number="02" title={t('mode_section_title')} tag={t('mode_section_tip')}>
      <Choices
        variant="cards"
        label={t('mode_section_title')}
        value={mode}
        options={MODES.map((value) => ({
          value,
          label: t(`mode_${value}`),
          description: t(`mode_${value}_desc`),
          disabled: !hasSource,
        }))}
        onChange={chooseCoverMode}
      />
      <div>
        <MusicCapabilityStatus capability={capabilities.cover_preprocess} />
      </div>
      {!isReady && (
        <button
          type="button"
          className={hasSource ? 'button button--primary' : 'button'}
          disabled={!hasSource}
          onClick={() => updateForm({ stepReady: true })}
        >
          {t(hasSource ? 'next_step' : 'upload_first_hint')}
          {hasSource && <FormIcon path={ARROW_PATH} />}
        </button>
      )}
    </ToolCard>
  );
}
