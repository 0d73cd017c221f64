/*
 * Builds the bodies for the lyrics job and the song job. Both include the same style fields, so
 * the words and the music are asked for under one description, and each adds the length under its
 * own key. The song's title and lyrics come from the caller and not from the form, because they
 * may be the result of a lyrics job.
 */
import { normalizeVocalLanguage } from '@/services/music/musicStyles/vocalLanguages';
import { isInstrumental, type LyricsVersion, type MusicForm } from './form';
import { MUSIC_MODELS } from './models';
import { buildMusicParams } from './params';

/** The bodies of the page's jobs, without their `client_request_id`. */

const MAX_LYRICS_PROMPT_LENGTH = 2000;
/**
 * Ends in a colon because the user's prompt follows it directly.
 */
const AUTO_LYRICS_INSTRUCTION = '请依据以下用户的描述选择最合适的场景氛围来创作歌词：';

function styleFields(form: MusicForm) {
  const params = buildMusicParams(form);
  // Only two genres have a field; a missing second one is sent as an empty text.
  return {
    music_genre: params.genre[0] ?? '',
    music_sub_genre: params.genre[1] ?? '',
    music_moods: params.moods,
    music_grooves: params.grooves,
    music_instruments: params.instruments,
    music_bpm: params.bpm,
    music_key_mode: params.scale,
    music_time_sig: params.timeSig,
    music_inst_desc: params.instDesc,
    music_vocal_type: params.vocalType,
    music_vocal_tone: params.isInstrumental ? '' : params.vocalTone,
    music_vocal_lang: params.isInstrumental ? '' : normalizeVocalLanguage(params.vocalLang),
  };
}

/**
 * The limit covers the instruction and the prompt together. The instruction comes first, so a cut
 * takes the end of the prompt.
 */
export const lyricsRequest = (form: MusicForm, version: LyricsVersion, instruction = '') => ({
  mode: 'write_full_song',
  prompt: `${instruction}${form.prompt.trim()}`.slice(0, MAX_LYRICS_PROMPT_LENGTH),
  lyrics: '',
  title: '',
  version,
  duration: buildMusicParams(form).duration,
  ...styleFields(form),
});

/** For a vocal song that is submitted without lyrics. */
export const autoLyricsRequest = (form: MusicForm) => lyricsRequest(form, 'v0', AUTO_LYRICS_INSTRUCTION);

export interface SongWords {
  title: string;
  lyrics: string;
}

/**
 * The lyrics are sent as given, also for an instrumental, so the caller must pass an empty text
 * there. An empty text for a vocal song turns lyrics_optimizer on.
 */
export function songRequest(form: MusicForm, { title, lyrics }: SongWords) {
  const instrumental = isInstrumental(form);
  // Without a prompt, query still gets a fixed text, while music_inspiration stays empty.
  const inspiration = form.prompt.trim();
  return {
    role_id: instrumental ? 'music_composer_instrumental' : 'music_composer_lyric',
    query: inspiration || '生成音乐',
    music_params: {
      music_model: MUSIC_MODELS[form.musicModel].id,
      ...styleFields(form),
      music_inspiration: inspiration,
      music_lyrics: lyrics,
      music_duration: buildMusicParams(form).duration,
      is_instrumental: instrumental,
      // Asks the model to write the lyrics that the lyrics job didn't deliver.
      lyrics_optimizer: !instrumental && !lyrics,
      song_title: title,
    },
  };
}
