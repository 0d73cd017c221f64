import { renderHook } from '@testing/renderHook';
import { act, type ReactNode, useContext } from 'react';
import { expect, test } from 'vitest';
import { AuthContext, type AuthUser } from '@/state/auth';
import { useOpeningLoad } from './useOpeningLoad';

function SignedIn({ children }: { children: ReactNode }) {
  return (
    <AuthContext value={{ ...useContext(AuthContext), user: { id: 'me' } as AuthUser }}>
      {children}
    </AuthContext>
  );
}

test('a list that was read before a deletion does not bring the row back', async () => {
  const answers: ((rows: string[]) => void)[] = [];
  const load = () => new Promise<string[]>((answer) => answers.push(answer));
  const answer = (index: number, rows: string[]) => act(async () => answers[index]!(rows));
  const { result, rerender } = renderHook(
    (isOpen: boolean) => useOpeningLoad(isOpen, load),
    true as boolean,
    (content) => <SignedIn>{content}</SignedIn>,
  );
  await answer(0, ['kept', 'deleted']);
  rerender(false);
  rerender(true);
  act(() => result.current.setData((rows) => rows?.filter((row) => row !== 'deleted')));
  await answer(1, ['kept', 'deleted']);
  expect(result.current.data).toEqual(['kept']);
  await answer(2, ['kept', 'new']);
  expect(result.current.data).toEqual(['kept', 'new']);

  act(() => result.current.setData(() => ['kept']));
  expect(answers).toHaveLength(3);
});
