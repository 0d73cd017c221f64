/*
 * Turns the bootstrap snapshot into the list of module cards. `listModules` decides what is shown
 * and in which order, and each entry gets a slot that joins its definition, translated texts and
 * showcase. Visibility flows down from `LazyViewport`: the texts are there from the start, while
 * the showcase waits until the card has come near the viewport. Opening and pinning go back up to
 * the shared module actions.
 */
import { Suspense, useMemo, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { BouncingDots } from '@/components/layout/BouncingDots/BouncingDots';
import { ErrorBoundary } from '@/components/layout/ErrorBoundary';
import { useAppBootstrap } from '@/state/bootstrap';
import { LazyViewport } from '../LazyViewport';
import { SHOWCASES } from '../showcases/showcases';
import { DiscoverModuleCard } from './DiscoverModuleCard';
import { definitionOf, MODULE_DEFINITIONS, type ModuleKey } from './definitions';
import { listModules, type ShownModule } from './moduleList';
import { DiscoverStatusCard, ModuleErrorCard } from './StatusCards';
import { useModuleActions } from './useModuleActions';

/**
 * The numbers are the endings of the translation keys, so each module needs three subtitle words.
 */
const SUBTITLE_WORDS = [1, 2, 3] as const;

interface ModuleSlotProps extends ShownModule {
  onOpen: () => void;
  onTogglePin?: (id: ModuleKey) => void;
}

/**
 * A showcase stays mounted once it has been near and is told through `active` when to rest. Its
 * own Suspense has no fallback, so loading leaves just the canvas empty and not the whole card.
 * The error boundary keeps a crash within this slot, and its reset key changes whenever the card
 * switches between active and idle.
 */
function ModuleSlot({ id, config, isPinned, onOpen, onTogglePin }: ModuleSlotProps) {
  const { t } = useTranslation('discover');
  // Created here because the card attaches it and the showcase reads it.
  const moduleRef = useRef<HTMLElement>(null);
  const { textPrefix } = MODULE_DEFINITIONS[id];
  const title = t(`${textPrefix}_title`);
  const Showcase = SHOWCASES[id];

  return (
    <LazyViewport>
      {(mounted, active) => (
        <ErrorBoundary
          label={`discover-module-${id}`}
          resetKey={`${id}:${active ? 'active' : 'idle'}`}
          fallback={(crash) => <ModuleErrorCard title={title} crash={crash} />}
        >
          <DiscoverModuleCard
            id={id}
            title={title}
            subtitle={SUBTITLE_WORDS.map((word) => t(`${textPrefix}_subtitle_${word}`))}
            description={t(`${textPrefix}_desc`)}
            dividerGlyph={definitionOf(id).dividerGlyph}
            moduleRef={moduleRef}
            navigateTo={onOpen}
            threadType={config.thread_type}
            threadKey={config.thread_key}
            isPinned={isPinned}
            onTogglePin={onTogglePin}
          >
            <Suspense>
              {mounted && <Showcase active={active} moduleRef={moduleRef} onOpen={onOpen} />}
            </Suspense>
          </DiscoverModuleCard>
        </ErrorBoundary>
      )}
    </LazyViewport>
  );
}

export function DiscoverModules({ showPageToast }: { showPageToast: (message: string) => void }) {
  const { t } = useTranslation();
  const { snapshot, loading, ensureBootstrap } = useAppBootstrap();
  const { openModule, togglePinnedModule } = useModuleActions(showPageToast);
  // Recomputed only for a new snapshot. Without a snapshot there is no list, and nothing is
  // rendered.
  const modules = useMemo(() => snapshot && listModules(snapshot), [snapshot]);

  // Only an empty list gets here, not a missing one. Modules that are already listed stay on
  // screen during a later load.
  if (modules?.length === 0) {
    return loading ? (
      <BouncingDots label={t('player.loading')} />
    ) : (
      <DiscoverStatusCard onRetry={() => ensureBootstrap({ force: true })} />
    );
  }
  return modules?.map((module) => (
    <ModuleSlot
      key={module.id}
      {...module}
      onOpen={() => openModule(module.id)}
      onTogglePin={togglePinnedModule}
    />
  ));
}
