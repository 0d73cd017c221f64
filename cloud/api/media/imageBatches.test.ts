/*
 * Orders batches of images through the API, advances the world's clock so that their jobs can end,
 * and then checks pictures, points and visibility. One cloud serves the whole run, so the tests
 * keep apart by creating accounts of their own. Most checks read the API's replies; the balance,
 * and the URL kept for a drawing, come straight from the database.
 */
import { createCanvas, loadImage } from '@napi-rs/canvas';
import { afterAll, expect, it } from 'vitest';
import type { ImageBatchStatus } from '@/services/media/model/imageBatch';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';
import { membershipOf } from '../../records/points';

const { world, db, request, close } = await openCloud();
afterAll(close);

const TASKS = '/api/role/image/tasks';

/**
 * `fields` is spread last, so a test overrides just what it is about; otherwise the order is for
 * four images at 16:9.
 */
const submit = (account: TestAccount, fields: object) =>
  world.callAs<{ batch_id: string }>(account, 'POST', TASKS, {
    prompt: '海边的灯塔',
    aspect_ratio: '16:9',
    n: 4,
    image_model: 'VESARO-image-2-2K',
    ...fields,
  });

const balance = async ({ profileId }: TestAccount) =>
  (await membershipOf(db, profileId, Date.now())).points_balance;

// The marker in the prompt decides how many of the four images succeed. At 8 points each, the
// batch takes 32 points, and the failed ones are paid back: two delivered images leave a cost of
// 16, none a cost of 0.
it.each([
  ['海边的灯塔', 'completed', 4],
  ['海边 #partial', 'partial', 2],
  ['海边 #fail', 'failed', 0],
])(
  'ends "%s" as %s, and charges a repeated request once for what it delivers',
  async (prompt, status, count) => {
    const account = await world.createAccount();
    const before = await balance(account);
    const { batch_id } = await submit(account, { prompt, client_request_id: 'once' });
    // The same request id again must lead to the first batch; a second one would show below as
    // another charge and as more images in the list.
    await submit(account, { prompt, client_request_id: 'once' });
    await world.advanceClock(20_000);

    const batch = await world.callAs<ImageBatchStatus>(account, 'GET', `${TASKS}/${batch_id}`);
    expect(batch).toMatchObject({ status, requested_count: 4, succeeded_count: count });
    expect(before - (await balance(account))).toBe(count * 8);
    const { items } = await world.callAs<{ items: { image_url: string }[] }>(
      account,
      'GET',
      '/api/role/image/list',
    );
    expect(items.filter((item) => item.image_url.endsWith('/853x480.jpg'))).toHaveLength(count);
  },
);

// The canvas is red on the left and blue on the right, at 300 by 200, so that both the shape and
// the sides can be recognized in the drawing.
it('redraws the reference image that the prompt asks to change, and publishes only the drawing', async () => {
  const account = await world.createAccount();
  const canvas = createCanvas(300, 200);
  const ctx = canvas.getContext('2d');
  ctx.fillStyle = '#d02020';
  ctx.fillRect(0, 0, 150, 200);
  ctx.fillStyle = '#2040d0';
  ctx.fillRect(150, 0, 150, 200);
  const { batch_id } = await submit(account, {
    prompt: '把图1改成水彩绘本风格',
    aspect_ratio: 'auto',
    n: 1,
    subject_references: [{ image_base64: canvas.toDataURL() }],
  });
  await world.advanceClock(20_000);
  const { tasks } = await world.callAs<ImageBatchStatus>(account, 'GET', `${TASKS}/${batch_id}`);

  // With `auto`, the drawing takes the shape of its reference, 300 / 200 = 1.5; a precision of 1
  // allows a difference below 0.05.
  const image = await loadImage(await (await fetch(tasks[0]!.image_url)).arrayBuffer());
  expect(image.width / image.height).toBeCloseTo(3 / 2, 1);
  // Shrunk to two pixels, each half of the drawing becomes one colour. Red and blue are 176 apart
  // in the original (208 against 32), so a margin of 60 leaves the new style room to change the
  // colours.
  const redrawn = createCanvas(2, 1).getContext('2d');
  redrawn.drawImage(image, 0, 0, 2, 1);
  const [left, right] = [redrawn.getImageData(0, 0, 1, 1).data, redrawn.getImageData(1, 0, 1, 1).data];
  expect(left[0]! - left[2]!).toBeGreaterThan(60);
  expect(right[2]! - right[0]!).toBeGreaterThan(60);

  const item_id = tasks[0]!.vault_item_id;
  await world.callAs(account, 'POST', '/api/role/image/save', { item_id });
  const publication = { item_id, title: '水彩' };
  const { profile_work_id } = await world.callAs<{ profile_work_id: string }>(
    account,
    'POST',
    '/api/role/image/publish',
    publication,
  );
  // Another account reads the published work. It must find the drawing there but no trace of the
  // URL with the `reference` parameter, which the database keeps for later changes.
  const work = await (
    await request(`/api/profile-works/${profile_work_id}`, {}, await world.createAccount())
  ).text();
  expect(work).toContain(tasks[0]!.image_url);
  expect(work).not.toContain('reference');
  const { url } = (await db.one<{ url: string }>(
    'select image_url as url from generated_images where id = $1',
    [item_id],
  ))!;
  const { pathname, search, searchParams } = new URL(url);
  // Knowing that URL gives no access either: the reference's path and the drawing's full path fail
  // without an account, and the image proxy answers 404 even to the owner.
  expect((await request(new URL(searchParams.get('reference')!).pathname)).ok).toBe(false);
  expect((await request(pathname + search)).ok).toBe(false);
  const proxied = `/api/mv-video/assets/image-proxy?url=${encodeURIComponent(url)}`;
  expect((await request(proxied, {}, account)).status).toBe(404);
});

it('takes things out of images that it has painted, and charges nothing where it can’t', async () => {
  const account = await world.createAccount();
  // Returns the result in the form of a reference, so that each change can build on the one
  // before.
  const change = async (prompt: string, subject_references: object[]) => {
    const { batch_id } = await submit(account, { prompt, subject_references, n: 1 });
    await world.advanceClock(20_000);
    const { tasks } = await world.callAs<ImageBatchStatus>(account, 'GET', `${TASKS}/${batch_id}`);
    return [{ source_type: 'generated', image_id: tasks[0]!.vault_item_id }];
  };
  const image = await change('一只猫和一只狗在海边', []);
  const darker = await change('让画面更暗', image);
  const withoutCat = await change('擦掉猫', darker);
  const empty = await change('Remove the dog', withoutCat);
  // Taken after the four paid changes, so that it shows whether the two refused ones below cost
  // anything.
  const before = await balance(account);

  // The dog is gone from this image already, so there is nothing left to take out.
  await expect(change('Remove the dog', empty)).rejects.toThrow('422');
  // A photo sent as data has no painting URL from which a thing could be dropped, unlike the
  // generated images above.
  const photo = { image_base64: createCanvas(30, 20).toDataURL() };
  await expect(change('擦掉猫', [photo])).rejects.toThrow('REMOVAL_IMPOSSIBLE');
  expect(await balance(account)).toBe(before);
});

it('hides a batch and its images from others, and refuses an account without points', async () => {
  const [owner, stranger] = [await world.createAccount(), await world.createAccount()];
  const { batch_id } = await submit(owner, {});
  await world.advanceClock(20_000);
  const { tasks } = await world.callAs<ImageBatchStatus>(owner, 'GET', `${TASKS}/${batch_id}`);
  const subject_references = [{ source_type: 'generated', image_id: tasks[0]!.vault_item_id }];

  await expect(world.callAs(stranger, 'GET', `${TASKS}/${batch_id}`)).rejects.toThrow('404');
  await expect(submit(stranger, { subject_references })).rejects.toThrow('图片不存在');
  // Four images cost 4 × 8 = 32 points, so 31 is one too few, and the order is refused as a whole
  // instead of being cut to three images.
  await db.query('update membership_accounts set points_balance = 31 where profile_id = $1', [
    owner.profileId,
  ]);
  await expect(submit(owner, { subject_references })).rejects.toThrow('MEMBERSHIP_POINTS_INSUFFICIENT');
});
