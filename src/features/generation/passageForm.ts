import type { AudioRange } from '@/components/audio/AudioRangeWaveform/range';
import type { AudioSource } from '@/components/audio/AudioSourcePicker/source';
import { asList, asRecord, asText, finiteNumber, type JsonRecord } from '@/lib/values';
import type { MusicJob } from '@/services/music/model/musicJob';

export type JobChoice = NonNullable<MusicJob['choices']>[number];

export interface ToolSource extends AudioSource {
  /** The id of the song at the provider, once it was uploaded. It avoids another upload. */
  murekaUploadAudioId?: string;
}

/** What the tools that work on one passage of a song have in common. */
export interface PassageForm {
  source: ToolSource | null;
  range: AudioRange;
  results: JobChoice[];
  /** The title of the song that the results were made from. */
  resultsOf: string;
}

export const playableChoices = (choices: unknown): JobChoice[] =>
  asList(choices).filter((choice): choice is JobChoice => asText(asRecord(choice).url) !== '');

export const withSource = (source: ToolSource | null): PassageForm => ({
  source,
  range: { start: 0, end: 0, duration: 0 },
  results: [],
  resultsOf: '',
});

export function restorePassageForm(stored: JsonRecord): PassageForm {
  const seconds = (edge: keyof AudioRange) => finiteNumber(asRecord(stored.range)[edge]) ?? 0;
  return {
    source: asText(asRecord(stored.source).url) ? (stored.source as ToolSource) : null,
    range: { start: seconds('start'), end: seconds('end'), duration: seconds('duration') },
    results: playableChoices(stored.results),
    resultsOf: asText(stored.resultsOf),
  };
}
