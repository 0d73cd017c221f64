import { mvProjectWithConfirmedScenes } from '@testing/mvProduction';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { TestAccount } from '../../controls/client';
import { type CloudFixture, openCloud } from '../../fixture';

let cloud: CloudFixture;
let me: TestAccount;

beforeAll(async () => {
  cloud = await openCloud();
  await cloud.world.shortenTokens(86_400);
});
beforeEach(async () => {
  me = await cloud.world.createAccount();
});
afterAll(() => cloud.close());

/** A project with confirmed scenes; `change` edits its open script as the page does. */
async function openScript() {
  const mv = await mvProjectWithConfirmedScenes(cloud.world, me);
  async function change(changes: object) {
    const script = { ...(await mv.read()).draft.generatedScripts[0], ...changes };
    const changed_fields = Object.keys(changes);
    await mv.generate('/api/mv-video/scripts/adjust', { script, changed_fields, regenerate_image: false });
    return (await mv.read()).draft;
  }
  return { ...mv, change };
}

it('keeps rewritten texts and moved boundaries of segments through every change of the script', async () => {
  const mv = await openScript();
  const plan = mv.draft.beatSegmentPlan!;
  const segments = plan.segments.map((segment) => ({ ...segment }));
  const [first, second, third] = segments;
  first!.end_ms += 500;
  second!.start_ms += 500;
  third!.visual_description = '改写';
  const edited = { expected_revision: plan.revision, plan: { ...plan, segments }, confirm: true };
  await mv.call('PUT', `${mv.branchPath}/beat-segment-plan`, edited);
  for (const title of ['新标题', '又一个']) {
    const { beatSegmentPlan, initialBeatSegmentPlan } = await mv.change({ title });
    expect(beatSegmentPlan!.segments).toEqual(segments);
    expect(beatSegmentPlan!.status).toBe('draft');
    expect(initialBeatSegmentPlan!.segments).toEqual(plan.segments);
  }
});
