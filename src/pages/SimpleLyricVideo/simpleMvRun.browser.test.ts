import { signInAsNewAccount, untilCalled, world } from '@testing/world';
import { expect, test } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import { EMPTY_FORM } from './form';
import { simpleMvRunOf } from './simpleMvRun';

test('a video whose files are still being uploaded at a sign-out is not ordered as the next account', async () => {
  const { session } = await signInAsNewAccount();
  await world.addFault({ path: '/api/mureka/files/upload', held: true });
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
