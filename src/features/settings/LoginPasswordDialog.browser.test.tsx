import { signInAsNewAccount, signOutOfPage, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, expect, test, vi } from 'vitest';
import { AuthProvider } from '@/app/account/AuthProvider';
import { useAuth } from '@/state/auth';
import { newPhoneNumber } from '../../../cloud/controls/client';
import { LoginPasswordDialog } from './LoginPasswordDialog';

let root: Root;
const dialog = () => document.querySelector('[role="dialog"]');
const button = (label: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === label);

function type(texts: string[]): void {
  const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!;
  for (const [index, field] of document.querySelectorAll('input').entries()) {
    setValue.call(field, texts[index]);
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }
}

async function save(): Promise<void> {
  await vi.waitFor(() => expect(button('保存密码')?.disabled).toBe(false));
  button('保存密码')!.click();
}

function Who() {
  return <output>{useAuth().profile?.display_name}</output>;
}

async function open(props: Parameters<typeof LoginPasswordDialog>[0] = {}): Promise<void> {
  root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <AuthProvider>
      <Who />
      <LoginPasswordDialog {...props} />
    </AuthProvider>,
  );
  await expect.poll(() => document.querySelector('output')?.textContent).toBeTruthy();
}

function close(): void {
  root.unmount();
  document.body.replaceChildren();
}

afterEach(async () => {
  close();
  await signOutOfPage();
});

test('an account made by phone has to set a password, once', async () => {
  await signInAsNewAccount({ phone: newPhoneNumber() });
  await open();
  await expect.poll(dialog).not.toBeNull();
  expect(document.activeElement).toBe(document.querySelector('input'));
  expect(button('取消')).toBeUndefined();

  type(['secret-1', 'secret-2']);
  await save();
  await expect.poll(() => dialog()?.textContent).toContain('两次输入的密码不一致');
  dialog()!.parentElement!.click();
  type(['secret-2', 'secret-2']);
  await world.addFault({ method: 'PUT', path: '/auth/v1/user', cut: 'answer', times: 1 });
  await save();
  await expect.poll(() => dialog()?.textContent).toContain('网络连接已断开');
  await save();
  await expect.poll(dialog).toBeNull();
  await expect.poll(() => document.body.textContent).toContain('登录密码已更新');

  close();
  await open();
  expect(dialog()).toBeNull();
});

test('changing the password can be cancelled, and needs a valid password', async () => {
  await signInAsNewAccount();
  const onClose = vi.fn();
  await open({ open: true, mode: 'change', onClose });
  type(['12345 ', '12345 ']);
  expect(button('保存密码')!.disabled).toBe(true);
  button('取消')!.click();
  expect(onClose).toHaveBeenCalledOnce();
});
