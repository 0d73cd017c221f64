/*
 * Lets the user name the song and have its lyrics generated or type them. The form's lyricsMode
 * decides which half is mounted: the version choice with the generate button, or the text box.
 * Title, lyrics, hint, error and offer are read from the page's store, and changes go back through
 * its actions; only the open state of the confirm dialog is kept locally. Leaving the text box for
 * the AI tab goes through that dialog if there are lyrics, since confirming it calls clearLyrics.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { Choices } from '@/features/generation/Choices';
import { LyricsOffer } from '@/features/generation/LyricsOffer';
import { FormIcon } from '@/features/generation/stylePicker/icons';
import { labelWithPointsCost } from '@/services/membership/prices';
import { useActionPrice } from '@/services/membership/useActionPrice';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { isCapabilityAvailable } from '@/services/music/model/capabilities';
import { hasDirection } from '../../form/checks';
import { lyricsVersionsOf, MAX_TITLE_LENGTH } from '../../form/form';
import { useActions, useField, useForm, useMusicPage } from '../../store/hooks';
import { CapabilityDot } from './CapabilityDot';
import { LyricsBox } from './TextBoxes';
import './LyricsEditor.css';

/**
 * Keyed by the version values in the store. These texts bypass t, so they read the same in each
 * interface language.
 */
const VERSION_LABELS = { v0: 'V0 默认', v1: 'V1 专业', v2: 'V2 专业' };
const NOTE_PATH = 'M9 18V6l11-2v12M9 18a3 3 0 1 1-6 0 3 3 0 0 1 6 0m11-2a3 3 0 1 1-6 0 3 3 0 0 1 6 0';

/**
 * The title is kept beside the form in the store, not in it, hence useMusicPage instead of
 * useField.
 */
function SongTitleRow() {
  const { t } = useTranslation('music');
  // Called with the text alone, setSongTitle falls back to titleGeneratedByAi = false, so a single
  // typed character marks the title as the user's own.
  const { setSongTitle } = useActions();
  return (
    <label className="vm-song-title">
      {t('song_title_label')}
      <input
        className="field"
        placeholder={t('song_title_ph')}
        maxLength={MAX_TITLE_LENGTH}
        value={useMusicPage((state) => state.songTitle)}
        onChange={(event) => setSongTitle(event.target.value)}
      />
    </label>
  );
}

function AiLyrics() {
  const { t } = useTranslation('music');
  const { generateLyrics, setLyricsVersion } = useActions();
  const capabilities = useMusicCapabilities();
  const mode = useField('creationMode');
  // switchCreationMode turns a chosen v2 into v1 when simple mode begins, so a version picked in
  // pro mode does not carry over as v2.
  const version = useMusicPage((state) => state.lyricsVersion);
  const isBusy = useMusicPage((state) => state.lyricsBusy);
  // Pro mode can generate without a direction; simple mode needs one. The hook has to stay on the
  // left: behind `mode === 'pro' ||` it would be skipped in pro mode, and React requires the same
  // hooks in each render.
  const isReady = useForm(hasDirection) || mode === 'pro';

  // With version v1 this is lyrics_v1. The const assertion keeps the literal type, which a plain
  // string would lose. The same name drives both the disabled state and the dot on the button.
  const capability = `lyrics_${version}` as const;
  const price = useActionPrice(`music.lyrics.${version}`);

  return (
    <>
      <Choices
        label={t('lyrics_mode_ai')}
        value={version}
        options={lyricsVersionsOf(mode).map((value) => ({ value, label: VERSION_LABELS[value] }))}
        onChange={setLyricsVersion}
      />
      <p className="vm-lyrics-guide">
        {mode === 'pro' && <span aria-hidden="true">💡 </span>}
        {t('lyrics_ai_guide')}
      </p>
      <button
        type="button"
        className="vm-lyrics-button"
        aria-busy={isBusy}
        aria-disabled={isBusy}
        disabled={!isReady || !isCapabilityAvailable(capabilities, capability)}
        onClick={() => generateLyrics(capabilities)}
      >
        {mode === 'pro' && <FormIcon path={NOTE_PATH} />}
        {isBusy ? t('lyrics_ai_generating') : labelWithPointsCost(t('lyrics_ai_gen_btn'), price)}
        <CapabilityDot capabilities={capabilities} capability={capability} />
      </button>
    </>
  );
}

/** The song's title and its lyrics, written by the AI or typed. Simple mode starts from AI lyrics only. */
export function LyricsEditor() {
  const { t } = useTranslation('music');
  const { updateForm, showAiTab, clearLyrics, takeOffer } = useActions();
  const hasOffer = useMusicPage((state) => state.lyricsOffer !== null);
  const isSimple = useField('creationMode') === 'simple';
  const tab = useField('lyricsMode');
  const lyrics = useField('lyrics');
  // Lyrics made only of spaces or line breaks count as none, both for the tab's label and for the
  // confirmation.
  const hasLyrics = lyrics.trim() !== '';
  const hint = useMusicPage((state) => state.lyricsHint);
  const error = useMusicPage((state) => state.lyricsError);
  const [isConfirming, setConfirming] = useState(false);
  // Limits the focus search below to this editor, so a selected tab elsewhere on the page is not
  // picked.
  const editor = useRef<HTMLDivElement>(null);

  // Generated lyrics take the place of the button that had the focus.
  useEffect(() => {
    // Focus falls back to the body when the focused element is removed. Any other active element
    // means the user has moved on, and the focus must not be taken from there.
    if (!hint || document.activeElement !== document.body) return;
    // Nothing happens if the editor has no selected element. Without preventScroll the browser
    // could scroll the page to the tab.
    editor.current?.querySelector<HTMLElement>('[aria-selected="true"]')?.focus({ preventScroll: true });
  }, [hint]);

  // Typing mode is entered at once. For the AI tab, lyrics such as "La la" open the dialog and the
  // tab stays as it is until the user confirms, while "  " trims to nothing and switches directly.
  function chooseTab(chosen: typeof tab): void {
    if (chosen === 'manual') updateForm({ lyricsMode: 'manual' });
    else if (hasLyrics) setConfirming(true);
    else showAiTab();
  }

  return (
    <div ref={editor} className="vm-lyrics">
      <SongTitleRow />
      {(!isSimple || tab === 'manual') && (
        <Choices
          kind="tabs"
          label={t('simple_lyrics_title')}
          value={tab}
          options={[
            { value: 'ai', label: t('lyrics_mode_ai') },
            { value: 'manual', label: t(isSimple || hasLyrics ? 'lyrics_mode_edit' : 'lyrics_mode_manual') },
          ]}
          onChange={chooseTab}
        />
      )}
      {tab === 'ai' ? <AiLyrics /> : <LyricsBox />}
      {hasOffer && <LyricsOffer current={lyrics} onTake={takeOffer} />}
      {hint && (
        <p className="vm-lyrics-hint" role="status">
          {hint}
        </p>
      )}
      {error && (
        <p className="vm-lyrics-error" role="alert">
          {error}
        </p>
      )}
      <ConfirmDialog
        open={isConfirming}
        title={t('lyrics_ai_confirm_title')}
        message={t('lyrics_ai_confirm_msg')}
        warning=""
        confirmLabel={t('lyrics_ai_confirm_ok')}
        cancelLabel={t('lyrics_ai_confirm_cancel')}
        onCancel={() => setConfirming(false)}
        onConfirm={() => {
          setConfirming(false);
          clearLyrics();
        }}
      />
    </div>
  );
}
