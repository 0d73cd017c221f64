import { useCallback, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react';
import { useTranslation } from 'react-i18next';
import { Navigate, useNavigate } from 'react-router';
import { ConflictDialog } from '@/components/overlays/ConflictDialog';
import { ThemeGlyph } from '@/components/theme/ThemeGlyph';
import { afterTwoFrames } from '@/lib/async/frames';
import { classNames } from '@/lib/dom/classNames';
import { useToast } from '@/lib/react/useToast';
import { chartsSavedAt, createChartStore, UNDO_MAX } from '@/services/insight/model/lifeChart/chartStore';
import { asLifeTheme, guideUrl } from '@/services/insight/model/lifeChart/themes';
import { useAuth } from '@/state/auth';
import { useLocalWork } from '@/state/localWork';
import { useTheme } from '@/state/theme';
import type { TextKey } from '@/texts/keys';
import { ChartDialogs, type OpenDialog } from './dialogs/ChartDialogs';
import { LifeChartCard } from './LifeChartCard';
import { IconButton, LifeIcon, TextButton } from './LifeIcon';
import { type ChartConflict, createProfileSync } from './profileSync';
import './styles/page.css';
import './styles/surface.css';

const TOAST_MS = 1200;
const THEME_TITLES = { aurora: 'theme_aurora', platinum: 'theme_platinum', light: 'theme_bright' } as const;

function Simulator({ userId }: { userId: string }) {
  const { t } = useTranslation('simulator');
  const navigate = useNavigate();
  const { profile, updateProfile } = useAuth();
  const { theme: appTheme, toggleTheme } = useTheme();
  const theme = asLifeTheme(appTheme);
  useLocalWork();
  const [store] = useState(createChartStore);
  const [conflict, setConflict] = useState<ChartConflict | null>(null);
  const [sync] = useState(() => createProfileSync(store, { userId, updateProfile, onConflict: setConflict }));
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const { toast, show } = useToast<TextKey<'simulator'>>(TOAST_MS);
  const showSaved = useCallback(
    () => show(store.getState().isKept ? 'toast_saved' : 'toast_not_saved'),
    [store, show],
  );
  const { charts, undoStack, viewStates, collapsedCharts, activeNodeCharts } = useSyncExternalStore(
    store.subscribe,
    store.getState,
  );

  const list = useRef<HTMLDivElement>(null);
  const scrollToEnd = () =>
    afterTwoFrames(() => list.current?.scrollTo({ top: list.current.scrollHeight, behavior: 'smooth' }));

  const isSaving = useSyncExternalStore(sync.subscribe, sync.isSaving);

  const profileData = profile?.life_simulator_data;
  useLayoutEffect(() => sync.load(profileData), [sync, profileData]);

  async function saveAll(): Promise<void> {
    store.saveLocally();
    show((await sync.save()) ? 'toast_synced' : 'toast_sync_failed');
  }

  function resolve(answered: ChartConflict, winner: 'local' | 'other'): void {
    sync.resolve(answered, winner);
    void saveAll();
  }

  function undo(): void {
    store.undo();
    show('toast_undone');
  }

  return (
    <main className="life-surface life-page life-page--in-app" data-theme={theme}>
      <header className="life-header">
        <div className="life-title-row">
          <IconButton icon="back" title={t('btn_back')} onClick={() => navigate('/discover-v2')} />
          <LifeIcon name="logo" />
          <h1>{t('title_simulator')}</h1>
          <div
            className={classNames(
              'life-toast',
              toast && 'visible',
              (toast?.message === 'toast_sync_failed' || toast?.message === 'toast_not_saved') && 'is-error',
            )}
            role="status"
          >
            {toast && t(toast.message)}
          </div>
          <button
            type="button"
            className="life-theme-button"
            title={t(THEME_TITLES[theme])}
            onClick={toggleTheme}
          >
            <ThemeGlyph theme={theme} />
          </button>
        </div>
        <div className="life-toolbar">
          <TextButton
            icon="add"
            className="life-button--primary"
            onClick={() => setDialog({ kind: 'create' })}
          >
            {t('btn_new_chart')}
          </TextButton>
          <TextButton icon="merge" onClick={() => setDialog({ kind: 'merge' })}>
            {t('btn_merge_overlay')}
          </TextButton>
          <TextButton icon="save" aria-busy={isSaving} onClick={saveAll}>
            {t(isSaving ? 'btn_global_saving' : 'btn_global_save')}
          </TextButton>
        </div>
      </header>
      <div ref={list} className="life-charts">
        {charts.map((chart) => (
          <LifeChartCard
            key={chart.id}
            {...{ store, chart, charts, theme }}
            view={viewStates.get(chart.id)}
            collapsed={collapsedCharts.includes(chart.id)}
            showMarkers={activeNodeCharts.includes(chart.id)}
            onOpenDialog={setDialog}
            onSaved={showSaved}
          />
        ))}
        {charts.length === 0 && (
          <div className="life-empty">
            <LifeIcon name="logo" />
            <h2>{t('empty_no_charts')}</h2>
            <p>{t('empty_description')}</p>
          </div>
        )}
      </div>
      <div className="life-floating" data-bottom-bar>
        <TextButton
          icon="undo"
          title={
            undoStack.length ? t('undo_tooltip', { n: undoStack.length, max: UNDO_MAX }) : t('undo_none')
          }
          disabled={undoStack.length === 0}
          onClick={undo}
        >
          {t('btn_undo')}
        </TextButton>
        <TextButton icon="guide" onClick={() => window.location.assign(guideUrl(theme))}>
          {t('btn_guide')}
        </TextButton>
      </div>
      {conflict && (
        <ConflictDialog
          savedAt={chartsSavedAt.read() ?? ''}
          otherSavedAt={conflict.profile.savedAt}
          differences={conflict.names}
          onKeepLocal={() => resolve(conflict, 'local')}
          onTakeOther={() => resolve(conflict, 'other')}
        />
      )}
      {dialog && (
        <ChartDialogs
          dialog={dialog}
          store={store}
          onSaved={showSaved}
          onAdded={scrollToEnd}
          onClose={() => setDialog(null)}
        />
      )}
    </main>
  );
}

export default function LifeSimulatorPage() {
  const { t } = useTranslation('simulator');
  const { user, loading } = useAuth();
  if (user && !loading) return <Simulator key={user.id} userId={user.id} />;
  return (
    <p className="life-empty">
      {t(loading ? 'loading_simulator' : 'redirecting')}
      {!loading && <Navigate to="/auth" replace />}
    </p>
  );
}
