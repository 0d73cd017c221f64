/*
 * Brings a script's summary and segments back in line after its body or scenes were edited. The
 * body is stripped of its dedication, brief and direction, cut into sentences, and these are dealt
 * out over the existing segments in order. If only the scenes changed, the segments keep their
 * goals and the summary stays, and just the visual descriptions are rebuilt with the current
 * places.
 */
import type { MvScript } from '../../../../src/services/mv/model/generation/script';
import { LANGUAGES } from '../../../records/mv/branchRequests';
import { FRAMINGS } from './material';
import { placesOf } from './plans';
import { segmentText } from './scripts';

const DEDICATION = /^(?:为《.*》而写。|為《.*》而寫。|Written for “.*”\.)/;
const sentences = new Intl.Segmenter('zh', { granularity: 'sentence' });

/** The sentences of the body that tell the story, and not for what or how it is filmed. */
function eventsOf({ body, direction }: MvScript, brief: string): string[] {
  // The added line breaks let the brief and the direction match only as whole lines, even at the
  // very start or end.
  const lines = `\n${body.trim().replace(DEDICATION, '').trim()}\n`;
  const story = lines.replace(`\n${brief.trim()}\n`, '\n').replace(`\n${direction}\n`, '\n').trim();
  return [...sentences.segment(story || body)].map(({ segment }) => segment.trim()).filter(Boolean);
}

const joined = (texts: string[]): string => texts.join(/\p{Script=Han}/u.test(texts[0]!) ? '' : ' ');

/** Follows a changed body or changed scenes with the summary and the segments, which the user doesn't write. */
export function retold(script: MvScript, former: MvScript, brief: string): MvScript {
  const isBodySame = script.body === former.body;
  if (isBodySame && JSON.stringify(script.scenes) === JSON.stringify(former.scenes)) return script;
  const events = eventsOf(script, brief);
  const places = placesOf(script);
  const segments = script.segments.map((segment, index, { length }) => {
    // Five events over three segments split at 0, 1, 3 and 5. With fewer events than segments a
    // slice could be empty, so it takes at least one event, and neighbours may repeat it.
    const [first, end] = [index, index + 1].map((part) => Math.floor((part * events.length) / length));
    const told = joined(events.slice(first, Math.max(end!, first! + 1)));
    const event = isBodySame ? segment.narrative_goal : told;
    const { title, label } = places.find(({ scene_id }) => scene_id === segment.scene_id) ?? places[0]!;
    // Without the old goal, words of the story can't be mistaken for a framing.
    const setting = segment.visual_description.replace(segment.narrative_goal, '');
    const framing = FRAMINGS.find((texts) => texts.some((text) => setting.includes(text))) ?? FRAMINGS[0]!;
    // Each framing lists its texts in the order of the languages, so the position of the match
    // reveals the segment's language.
    const language = LANGUAGES[framing.findIndex((text) => setting.includes(text))] ?? 'zh-CN';
    const visual_description = segmentText(language, title || label, framing, event);
    return { ...segment, narrative_goal: event, visual_description };
  });
  // The set keeps a lone sentence from appearing twice.
  const summary = isBodySame ? script.summary : joined([...new Set([events[0]!, events.at(-1)!])]);
  return { ...script, summary, segments };
}
