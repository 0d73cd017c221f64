import { seededRandom } from '../random';
import { playBass, playChords, playDrums } from './accompaniment';
import { progressionsOf, semitonesOf } from './harmony';
import { composeMelody, type MelodyNote } from './melody';
import { createScore, type Score, type Sound } from './score';
import { type Section, sectionsOf } from './sections';
import { songOf, type TuneStyle } from './style';

/** Refrains are louder than the other sections. */
const LEVELS = { intro: 0.8, verse: 0.78, chorus: 1, bridge: 0.66, outro: 0.7 };
const GAINS = { lead: 0.42, harmony: 0.13 };
const MELODY_BARS = 8;
const ECHO = { steps: 3, gain: 0.1 };

function playLead({ style, key, note }: Score, section: Section, melody: MelodyNote[]): Sound[] {
  const { kind, firstBar, bars } = section;
  const { barSteps, scale, octaves, genre, parts } = style;
  const partner = parts.length > 1 ? style.partner : undefined;
  // In the intro, an instrument plays the refrain's melody.
  const instrument = kind === 'intro' ? (partner ?? genre.lead) : style.lead;
  const isDoubled = partner || (kind === 'chorus' && parts.length > 1);
  const pitchOf = (step: number) => [key + 12 * (1 + octaves) + semitonesOf(scale, step)];

  const rounds = Array.from(
    { length: Math.ceil(bars / MELODY_BARS) },
    (_, round) => round * MELODY_BARS * barSteps,
  );
  return rounds
    .flatMap((start) => melody.map((sung) => ({ ...sung, at: start + sung.at })))
    .filter(({ at }) => at < bars * barSteps)
    .flatMap(({ at, length, step }) => {
      const [bar, within] = [firstBar + Math.floor(at / barSteps), at % barSteps];
      return [
        note(bar, within, instrument, pitchOf(step), length * 0.94, GAINS.lead),
        note(bar, within + ECHO.steps, instrument, pitchOf(step), length * 0.6, ECHO.gain),
        ...(isDoubled
          ? [note(bar, within, partner ?? instrument, pitchOf(step - 2), length * 0.94, GAINS.harmony)]
          : []),
      ];
    });
}

/** All notes of a song: drums, bass, chords, and a melody that returns in each refrain. */
export function arrange(seed: string, seconds: number, style: TuneStyle): Sound[] {
  const { scale, barSteps, parts } = style;
  const random = seededRandom(`tune ${songOf(seed)}`);
  const score = createScore(style, 43 + Math.floor(random() * 12));
  const choose = (progressions: number[][]) => progressions[Math.floor(random() * progressions.length)]!;
  const { verse, chorus } = progressionsOf(scale);
  const compose = (roots: number[], centre: number) => ({
    roots,
    melody: composeMelody(roots, scale, barSteps, centre, random),
  });
  const refrain = compose(choose(chorus), 5);
  const material = {
    intro: refrain,
    verse: compose(choose(verse), 2),
    chorus: refrain,
    bridge: compose(choose(chorus), 3),
    outro: { roots: [0], melody: [] },
  };

  return sectionsOf(seconds, (barSteps * 60) / style.bpm / 4).flatMap((section) => {
    const { roots, melody } = material[section.kind];
    const bars = Array.from({ length: section.bars }, (_, index) => ({
      bar: section.firstBar + index,
      root: roots[index % roots.length]!,
    }));
    const sounds = [
      ...(parts.includes('drums') ? bars.flatMap(({ bar }) => playDrums(score, section, bar)) : []),
      ...(parts.includes('bass') ? bars.flatMap(({ bar, root }) => playBass(score, section, bar, root)) : []),
      ...(parts.includes('chords')
        ? bars.flatMap(({ bar, root }) => playChords(score, section, bar, root))
        : []),
      ...(parts.includes('lead') ? playLead(score, section, melody) : []),
    ];
    return sounds.map((sound) => ({ ...sound, gain: sound.gain * LEVELS[section.kind] }));
  });
}
