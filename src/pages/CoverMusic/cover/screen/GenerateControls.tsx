/*
 * Draws the engine choice, the reset button and the button that orders a cover at the shown price.
 * Price and availability follow the selected engine. The form is read from the store, and
 * submitting calls generateCover, which tests the engine, the description and the lyrics once more
 * before it orders. Reset passes through useDiscardQuestion, whose dialog is rendered at the end.
 */
import { useTranslation } from 'react-i18next';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { Choices } from '@/features/generation/Choices';
import { MusicCapabilityStatus } from '@/features/generation/MusicCapabilityStatus';
import { addTypedChips } from '@/features/generation/stylePicker/typedChips';
import { useSongPrice } from '@/features/generation/useSongPrice';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { isCapabilityAvailable } from '@/services/music/model/capabilities';
import { ActionRow } from '../../layout/ActionRow';
import { isComplete } from '../form/engines';
import { hasTypedLyrics } from '../form/jobResults';
import { useActions, useCover, useField } from '../store/hooks';
import './GenerateControls.css';

/**
 * The order here is the order of the cards.
 */
const ENGINES = ['f1', 'f2'] as const;

/** The engine picker, reset, and the button that makes a cover. */
export function GenerateControls({ label }: { label: string }) {
  const { t } = useTranslation('coverMusic');
  const { chooseCoverEngine, generateCover, resetCoverForm } = useActions();
  const capabilities = useMusicCapabilities();
  const engine = useField('coverEngine');
  // A run in writingLyrics doesn't count, so a cover can be ordered while new lyrics are being
  // written.
  const isReady = useCover(
    ({ form, preprocessing, generating }) => isComplete(form) && !preprocessing && !generating,
  );
  // The key changes with the engine: for f1 it is music.cover.generate.f1. confirmPrice is handed
  // to generateCover, and the order is dropped if it doesn't confirm.
  const { price, isUnread, confirmPrice } = useSongPrice(`music.cover.generate.${engine}`);
  // Spaces alone don't count as text, and neither do selected moods or genres.
  const hasText = useCover(({ form }) => form.inspiration.trim() !== '' || hasTypedLyrics(form));
  const [reset, discardQuestion] = useDiscardQuestion(hasText, resetCoverForm);

  return (
    <div className="cm-generate">
      <p>
        {t('cover_model_label')}
        <MusicCapabilityStatus capability={capabilities[engine]} />
      </p>
      <Choices
        variant="cards"
        label={t('cover_model_label')}
        value={engine}
        options={ENGINES.map((value) => ({
          value,
          label: t(`cover_model_${value}`),
          disabled: !isCapabilityAvailable(capabilities, value),
        }))}
        onChange={chooseCoverEngine}
      />
      <ActionRow
        secondaryLabel={t('reset')}
        onSecondary={reset}
        label={label}
        cost={price}
        disabled={!isReady || isUnread || !isCapabilityAvailable(capabilities, engine)}
        onSubmit={() => {
          // Has to come first: generateCover reads the form as soon as it is called, so a chip
          // added afterwards would be missing from the order.
          addTypedChips();
          void generateCover(capabilities, confirmPrice);
        }}
      />
      {discardQuestion}
    </div>
  );
}
