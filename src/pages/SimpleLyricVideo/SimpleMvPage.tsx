/*
 * Builds the page where a song and a background image become a lyric video. useSimpleMv holds the
 * form, the error, the notice and the open dialog, and the components here render that state and
 * call its methods. A song or a background comes either from a local file through SourceActions or
 * from a library dialog, and both routes end in the same chooseAudio or chooseBackground. While a
 * video is being generated, the form's fields and buttons are disabled.
 */
import { useEffect, useReducer } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { MvVideoPlayer } from '@/components/media/MvVideoPlayer/MvVideoPlayer';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { SelectInput, TextInput } from '@/features/mv/FormFields';
import { MvPage } from '@/features/mv/MvPage';
import { MvPageHeader } from '@/features/mv/MvPageHeader';
import { BackWithVault } from '@/features/vault/BackWithVault';
import { useRevealTarget } from '@/lib/react/useArrivalFocus';
import { useObjectUrl } from '@/lib/react/useObjectUrl';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { useActionPrice } from '@/services/membership/useActionPrice';
import {
  SIMPLE_MV_ACTION_KEY,
  SIMPLE_MV_LAYOUTS,
  SIMPLE_MV_RATIOS,
  SIMPLE_MV_TITLE_MAX_LENGTH,
} from '@/services/mv/model/lyricsVideo';
import { useAuth } from '@/state/auth';
import { BackgroundDialog } from './BackgroundDialog';
import { backgroundName } from './form';
import { SimpleMvWaveform } from './SimpleMvWaveform';
import { SongDialog } from './SongDialog';
import { SourceActions } from './SourceActions';
import { useSimpleMv } from './useSimpleMv';
import './SimpleMvPage.css';

export default function SimpleMvPage() {
  // The fallback stands in as the key while nobody is signed in, so signing in or switching
  // accounts changes the key and React mounts a fresh SimpleMv with new state.
  const userId = useAuth().user?.id ?? '';
  // One user's title and files must not turn into the next one's draft.
  return <SimpleMv key={userId} userId={userId} />;
}

function SimpleMv({ userId }: { userId: string }) {
  const { t } = useTranslation('aiMvVideo');
  const navigate = useNavigate();
  const page = useSimpleMv(userId);
  const { form, generating, change } = page;
  const assetUrl = form.backgroundAsset?.imageUrl;
  // A local file comes first, through an object URL. A library image follows with its resolved
  // address, and its raw address is the last resort when resolving gives nothing. With both a
  // local file and a library image in the form, the local file is shown. The same value serves as
  // the poster of the finished video.
  const backgroundUrl = useObjectUrl(form.localBackgroundFile) || resolveImageUrl(assetUrl) || assetUrl;
  // Shared by both library dialogs. page.dialog holds one value at a time, so setting it to null
  // closes whichever is open, and the reset confirmation uses the same onClose to cancel.
  const dialogProps = { onError: page.setError, onClose: () => page.setDialog(null) };
  // Appears inside the generate button when there is a price and nothing is being generated.
  const price = useActionPrice(SIMPLE_MV_ACTION_KEY);
  // Counts the runs that have ended; the number is not shown, it just has to change.
  const [ends, countEnd] = useReducer((count: number) => count + 1, 0);
  // Returns countEnd as the effect's cleanup instead of calling it. React runs that cleanup when
  // generating goes from true to false, so ends becomes 1 after the first run and 2 after the
  // second. While generating is false no cleanup is registered, so the start of a run counts
  // nothing. Calling countEnd directly would count starts instead of ends.
  useEffect(() => (generating ? countEnd : undefined), [generating]);
  // Gives the reveal hook a changed value once a run is over. The ref sits on the result figure,
  // which is rendered only when form.result exists, so after a run that leaves no result it has no
  // element to point to.
  const result = useRevealTarget(ends);

  return (
    <>
      <MvPage>
        <MvPageHeader
          kicker={t('simple_mv_kicker')}
          title={t('simple_mv_entry_title')}
          intro={t('simple_mv_entry_desc')}
        />
        {page.notice && (
          <p className="simple-mv-notice" role="status">
            {t(`simple_mv_${page.notice}`)}
          </p>
        )}
        <div className="mv-form-card">
          <fieldset className="simple-mv-fields" disabled={generating}>
            <TextInput
              label={t('simple_mv_title_label')}
              placeholder={t('simple_mv_title_placeholder')}
              maxLength={SIMPLE_MV_TITLE_MAX_LENGTH}
              value={form.title}
              onChange={page.typeTitle}
            />
            <SourceActions
              form={form}
              onAudioFile={page.chooseAudio}
              onBackgroundFile={page.chooseBackground}
              onError={page.setError}
              onOpen={page.setDialog}
            />
          </fieldset>
          <SimpleMvWaveform form={form} />
          {backgroundUrl && (
            <img
              className="simple-mv-background"
              src={backgroundUrl}
              alt={backgroundName(form) || t('simple_mv_background_asset_fallback')}
              loading="lazy"
            />
          )}
          <p className="simple-mv-hint">{t('simple_mv_background_hint')}</p>
          <div className="mv-form-grid">
            <SelectInput
              half
              label={t('simple_mv_ratio_label')}
              value={form.ratio}
              options={SIMPLE_MV_RATIOS.map((value) => ({ value }))}
              disabled={generating}
              onChange={(ratio) => change({ ratio })}
            />
            <SelectInput
              half
              label={t('simple_mv_layout_label')}
              value={form.layout}
              options={SIMPLE_MV_LAYOUTS.map((value) => ({ value, label: t(`simple_mv_${value}`) }))}
              disabled={generating}
              onChange={(layout) => change({ layout })}
            />
          </div>
          <ErrorLine text={page.error} reveal />
          {form.result && (
            <figure ref={result} className="simple-mv-result">
              <MvVideoPlayer
                src={form.result.url}
                title={form.result.title}
                poster={backgroundUrl}
                aspectRatio="1:1"
                allowFullscreen
              />
              <figcaption>
                <strong dir="auto">{form.result.title}</strong>
                {form.result.vaultItemId && <span>{t('simple_mv_saved_to_vault')}</span>}
              </figcaption>
            </figure>
          )}
          {form.audioSong?.metadata.is_instrumental === true && (
            <p className="simple-mv-notice">{t('simple_mv_instrumental_hint')}</p>
          )}
          <div className="simple-mv-actions">
            <button type="button" className="button" disabled={generating} onClick={page.askToReset}>
              {t('simple_mv_reset')}
            </button>
            <button
              type="button"
              className="button button--primary"
              disabled={generating}
              onClick={page.generate}
            >
              <span>{t(generating ? 'simple_mv_generating' : 'simple_mv_generate')}</span>
              {!generating && price && <small>{price}</small>}
            </button>
          </div>
        </div>
        <AiContentLabel className="ai-mv-notice" kind="generated" notice="all_content_generated" plain />
      </MvPage>
      <BackWithVault accent="teal" onBack={() => navigate('/ai-mv-video')} />
      {page.dialog === 'songs' && (
        <SongDialog chosenId={form.audioSong?.id} onChoose={page.chooseAudio} {...dialogProps} />
      )}
      {page.dialog === 'images' && (
        <BackgroundDialog
          chosenId={form.backgroundAsset?.id}
          onChoose={page.chooseBackground}
          {...dialogProps}
        />
      )}
      <ConfirmDialog
        danger
        open={page.dialog === 'reset'}
        title={t('simple_mv_reset_title')}
        message={t('simple_mv_reset_message')}
        onCancel={dialogProps.onClose}
        onConfirm={page.reset}
      />
    </>
  );
}
