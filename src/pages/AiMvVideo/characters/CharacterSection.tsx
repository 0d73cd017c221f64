import { useReducer } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { MvImageModelSelect } from '@/features/mv/MvImageModelSelect/MvImageModelSelect';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import { useRevealTarget } from '@/lib/react/useArrivalFocus';
import type { MvCharacterImage } from '@/services/mv/model/generation/characterImage';
import { ActionButton } from '../controls/ActionButton';
import { StepSection } from '../controls/StepSection';
import type { Prices } from '../controls/usePrices';
import { askToDropScenes } from '../store/question';
import {
  characterGenerationCount,
  characterGenerationPending,
  scriptPageInteractionDisabled,
} from '../store/selectors';
import { useCells, useWorkspace, useWorkspaceState } from '../store/useWorkspace';
import {
  canGenerateCharacters,
  generateCharacterImages,
  regenerateCharacterImage,
} from './characterRequests';
import { editCharacterPrompt, openCharacterVault, selectCharacterImage } from './characterSelection';
import { MvCharacterDialogs } from './MvCharacterDialogs';
import { MvCharacterImageCard } from './MvCharacterImageCard';

const variantsByLead = (images: MvCharacterImage[]) =>
  [1, 2]
    .map((lead) => ({
      lead,
      variants: images
        .filter((image) => image.character_index === lead)
        .sort((a, b) => a.variant_index - b.variant_index),
    }))
    .filter(({ variants }) => variants.length > 0);

export function CharacterSection({ prices }: { prices: Prices }) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const cells = useCells(
    'characterMode',
    'characterImageModel',
    'characterImages',
    'characterError',
    'characterAssetsNeedReview',
    'selectedCharacters',
    'selectedScript',
    'regeneratingCharacterIds',
  );
  const { disabled, pending, canGenerate, count } = useWorkspaceState((state) => ({
    disabled: scriptPageInteractionDisabled(state),
    pending: characterGenerationPending(state),
    canGenerate: canGenerateCharacters(state),
    count: characterGenerationCount(state),
  }));
  const images = useMvProxiedImages(cells.characterImages);
  const [orders, countOrder] = useReducer((count: number) => count + 1, 0);
  const firstLead = useRevealTarget(orders);

  return (
    <StepSection number={3} title={t('character_assets_title')}>
      {cells.characterAssetsNeedReview && (
        <p className="mv-step-notice">{t('script_assets_review_notice')}</p>
      )}
      <p className="mv-step-note">{t('character_intro')}</p>
      <fieldset
        className="mv-step-switch"
        aria-label={t('character_source_aria')}
        disabled={disabled || pending}
      >
        <button
          type="button"
          aria-pressed={cells.characterMode === 'ai'}
          onClick={() => workspace.set({ characterMode: 'ai' })}
        >
          {t('character_mode_ai')}
        </button>
        <button
          type="button"
          aria-pressed={cells.characterMode === 'vault'}
          onClick={() => openCharacterVault(workspace)}
        >
          {t('character_mode_vault')}
        </button>
      </fieldset>
      <MvImageModelSelect
        value={cells.characterImageModel}
        disabled={disabled || pending}
        onChange={(characterImageModel) => workspace.set({ characterImageModel })}
      />
      <ActionButton
        primary
        disabled={disabled || !canGenerate}
        onClick={() => {
          void generateCharacterImages(workspace);
          countOrder();
        }}
      >
        {t(pending ? 'generating_character_scene' : 'generate_character_scene')}
      </ActionButton>
      <ErrorLine text={cells.characterError} />
      {pending && (
        <p className="mv-step-notice" role="status">
          {t('character_generating_hint', { count })}
        </p>
      )}
      {variantsByLead(cells.characterImages).map(({ lead, variants }) => (
        <MvCharacterImageCard
          key={`${cells.selectedScript}:${lead}`}
          ref={lead === 1 ? firstLead : undefined}
          variants={variants}
          images={images}
          selectedIds={cells.selectedCharacters}
          regeneratingIds={cells.regeneratingCharacterIds}
          disabled={disabled}
          generationPending={pending}
          price={prices.ofImages('mv.character.regenerate', cells.characterImageModel)}
          onOpen={(characterPreviewId) => workspace.set({ characterPreviewId })}
          onPromptChange={(id, prompt) => editCharacterPrompt(workspace, id, prompt)}
          onSelect={(id) =>
            cells.selectedCharacters.includes(id) ||
            askToDropScenes(workspace, () => selectCharacterImage(workspace, id))
          }
          onRegenerate={(image) => regenerateCharacterImage(workspace, image)}
        />
      ))}
      <MvCharacterDialogs />
    </StepSection>
  );
}
