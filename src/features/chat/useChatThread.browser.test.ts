import { meetPerson } from '@testing/otherPerson';
import { renderHook } from '@testing/renderHook';
import { signInAsNewAccount, world } from '@testing/world';
import { expect, test, vi } from 'vitest';
import { createDirectThread, fetchThreadMessages, sendDirectMessage } from '@/services/social/directMessages';
import { useChatThread } from './useChatThread';

test('a message that neither a slow history nor the channel brings still shows, in its place', async () => {
  const { profileId } = await signInAsNewAccount();
  const ada = await meetPerson('Ada');
  const threadId = await createDirectThread(ada.profileId);
  const adaSays = (body: string) =>
    ada.client.rpc('send_direct_message', { p_thread_id: threadId, p_message_type: 'text', p_body: body });
  await sendDirectMessage(threadId, profileId, 'in the history');
  const history = await fetchThreadMessages(threadId);
  await adaSays('in between');

  await world.forgetCalls();
  const { result } = renderHook(useChatThread, {
    threadId,
    profileId,
    draftKey: threadId,
    onSendFailure() {},
  });
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false);
  const shown = () => result.current.messages.map(({ body }) => body);
  // The subscription has found its start.
  await expect
    .poll(world.calls)
    .toContainEqual(
      expect.objectContaining({ path: expect.stringContaining('/chat_messages'), status: 200 }),
    );
  await adaSays('live');
  await expect.poll(shown).toEqual(['live']);

  result.current.showHistory(history);
  await expect.poll(shown).toEqual(['in the history', 'in between', 'live']);
});
