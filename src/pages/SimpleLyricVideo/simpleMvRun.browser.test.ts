import { signInAsNewAccount, untilCalled, world } from '@testing/world';
import { expect, test } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import { EMPTY_FORM } from './form';
import { prepareLyricsVideo } from './requests';
import { simpleMvRunOf } from './simpleMvRun';

test('a video whose files are still being uploaded at a sign-out is not ordered as the next account', async () => {
  const { session } = await signInAsNewAccount();
  await world.addFault({ path: '/api/mureka/files/upload', held: true, times: 1 });
  const form = { ...EMPTY_FORM, localAudioFile: new File(['la'], 'a.wav', { type: 'audio/wav' }) };
  const order = simpleMvRunOf(session.user.id).getState().generate(form);
  await untilCalled('/api/mureka/files/upload');

  disposeUserStores();
  await signInAsNewAccount();
  await world.letGo();
  await order;
  const paths = (await world.calls()).map(({ path }) => path).filter((path) => path.includes('mureka'));
  expect(paths).toEqual(['/api/mureka/files/upload']);
});

test('the background is uploaded without what the file tells besides', async () => {
  await signInAsNewAccount();
  await world.addFault({
    path: '/api/mureka/files/upload',
    times: 1,
    status: 200,
    body: { ok: true, id: 'song' },
  });
  const canvas = new OffscreenCanvas(9, 9);
  canvas.getContext('2d')!.fillRect(0, 0, 9, 9);
  const localBackgroundFile = new File([await canvas.convertToBlob(), 'GPS 31N'], 'a.png');
  const { body } = await prepareLyricsVideo(
    { ...EMPTY_FORM, localBackgroundFile },
    new AbortController().signal,
  );
  const stored = await fetch(String(body.source_background_image_url));
  expect(await stored.text()).toMatch(/^.PNG(?!.*GPS)/s);
});
