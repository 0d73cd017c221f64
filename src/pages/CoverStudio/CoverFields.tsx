/*
 * Provides the cover-specific sections of the studio form. The fields are controlled: they read
 * the shared form and hand patches back to the page. The prompt and the lyrics option work as a
 * pair through fromLyrics, which decides which of the two describes the picture and can be
 * switched off from either section.
 */
import { useTranslation } from 'react-i18next';
import { ChoiceGroup } from '@/features/generation/images/ChoiceGroup';
import { ImageIcon } from '@/features/generation/images/icons';
import { PromptBox } from '@/features/generation/images/PromptBox';
import { StudioSection } from '@/features/generation/images/Studio';
import type { CoverForm } from './model/cover';
import './CoverFields.css';

interface FieldProps {
  form: CoverForm;
  onChange(patch: Partial<CoverForm>): void;
}

/**
 * Passed as the length above which the box warns; the text is not cut here.
 */
const PROMPT_WARNING_LENGTH = 1400;
/**
 * Each choice is also a translation key, and with _hint added it names the explanation below the
 * buttons.
 */
const TITLE_CHOICES = ['song_title_show', 'song_title_hide'] as const;

/**
 * An empty name selects the general text for the type, such as cover_banner_song.
 */
export function TargetBanner({ type, name }: { type: 'song' | 'playlist'; name: string }) {
  const { t } = useTranslation('developImage');
  return (
    <p className="cover-studio-banner">
      <ImageIcon />
      {name ? t('cover_banner_named', { name }) : t(`cover_banner_${type}`)}
    </p>
  );
}

export function PromptField({ form, onChange }: FieldProps) {
  const { t } = useTranslation('developImage');
  // While the lyrics are used, the box is disabled and a button lies in it as an overlay. Clicking
  // that button only resets fromLyrics, so a prompt typed earlier is still there.
  return (
    <StudioSection number="01-A" title={t('sec_prompt')}>
      <PromptBox
        value={form.prompt}
        warnAbove={PROMPT_WARNING_LENGTH}
        disabled={form.fromLyrics}
        onChange={(event) => onChange({ prompt: event.target.value })}
      >
        {form.fromLyrics && (
          <button
            type="button"
            className="cover-studio-lyrics-overlay"
            onClick={() => onChange({ fromLyrics: false })}
          >
            {t('cover_lyric_overlay')}
          </button>
        )}
      </PromptBox>
    </StudioSection>
  );
}

export function SourceField({ form, hasLyrics, onChange }: FieldProps & { hasLyrics: boolean }) {
  const { t } = useTranslation('developImage');
  // Without lyrics the option cannot be pressed and a hint says why. Otherwise each click toggles
  // it, and aria-pressed tells assistive technology its state.
  return (
    <StudioSection number="01-B" title={t('cover_lyric_sec')}>
      <div className="cover-studio-row">
        <button
          type="button"
          className="cover-studio-chip"
          aria-pressed={form.fromLyrics}
          disabled={!hasLyrics}
          onClick={() => onChange({ fromLyrics: !form.fromLyrics })}
        >
          {t('cover_lyric_option')}
        </button>
        {!hasLyrics && <span className="cover-studio-hint">{t('cover_lyric_none')}</span>}
      </div>
    </StudioSection>
  );
}

export function TitleField({ form, name, onChange }: FieldProps & { name: string }) {
  const { t } = useTranslation('developImage');
  // The form stores a boolean but the buttons need a named option, so the value is translated here
  // and back again in onChange.
  const choice = form.showTitle ? 'song_title_show' : 'song_title_hide';
  // A hidden title is still rendered and only marked with data-hidden, so the user can see which
  // name is left out of the picture.
  return (
    <StudioSection number="04" title={t('sec_song_title')}>
      <div className="cover-studio-row">
        <ChoiceGroup
          label={t('sec_song_title')}
          options={TITLE_CHOICES}
          value={choice}
          renderOption={(option) => t(option)}
          onChange={(option) => onChange({ showTitle: option === 'song_title_show' })}
        />
        {name ? (
          <span className="cover-studio-name" data-hidden={!form.showTitle}>
            「{name}」
          </span>
        ) : (
          <span className="cover-studio-hint">{t('song_title_empty')}</span>
        )}
      </div>
      <p className="cover-studio-hint">{t(`${choice}_hint`)}</p>
    </StudioSection>
  );
}
