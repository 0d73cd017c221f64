import { mvProjectWithStoryboards } from '../../testing/mvStoryboards';
import type { Scenario } from '../scenario';

/** Long enough for 24 storyboards. */
const SONG_SECONDS = 240;

export default {
  async path(world, account) {
    const { projectId } = await mvProjectWithStoryboards(world, account, { songSeconds: SONG_SECONDS });
    return `/ai-mv-video?project=${projectId}`;
  },
  content: '.mv-shot-card',
  scriptBudgetKb: 160,
} satisfies Scenario;
