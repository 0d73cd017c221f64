import { touch } from '@testing/pointer';
import { mount } from '@testing/renderHook';
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PopupMenu } from '@/components/controls/PopupMenu';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { BottomSheet } from './BottomSheet';
import { Dialog, type DialogProps } from './Dialog';

const button = (name: string) => page.getByRole('button', { name }).query() as HTMLElement | null;
const press = (name: string) => act(() => button(name)!.click());
const pressEscape = () =>
  act(() => void document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' })));

test.each<[Partial<DialogProps>, string[]]>([
  [{}, ['backdrop', 'escape', 'button']],
  [{ busy: true }, []],
  [{ closeOnBackdrop: false }, ['escape', 'button']],
  [{ closeOnEscape: false }, ['backdrop', 'button']],
])('a dialog with %o is closed by %o', (props, expected) => {
  const onClose = vi.fn();
  mount(
    <Dialog title="Rename" onClose={onClose} {...props}>
      text
    </Dialog>,
  );
  const panel = page.getByRole('dialog', { name: 'Rename' }).element() as HTMLElement;
  const attempts = {
    panel: () => panel.click(),
    backdrop: () => panel.parentElement!.click(),
    escape: pressEscape,
    button: () => press('关闭'),
  };
  const closing = Object.entries(attempts).filter(([, attempt]) => {
    onClose.mockClear();
    attempt();
    return onClose.mock.calls.length > 0;
  });
  expect(closing.map(([name]) => name)).toEqual(expected);
});

test('a dialog with typed text asks before it closes', () => {
  const onClose = vi.fn();
  mount(
    <Dialog title="Comment" hasUnsavedText onClose={onClose}>
      text
    </Dialog>,
  );
  pressEscape();
  press('继续编辑');
  press('关闭');
  expect(onClose).not.toHaveBeenCalled();
  press('放弃');
  expect(onClose).toHaveBeenCalledOnce();
});

test('the page scrolls again only when the last dialog has closed, in whichever order', () => {
  const dialogs = (...names: string[]) =>
    names.map((name) => (
      <Dialog key={name} label={name} onClose={() => {}}>
        {name}
      </Dialog>
    ));
  const { render } = mount(dialogs('lower', 'upper'));
  render(dialogs('upper'));
  expect(document.body.style.overflow).toBe('hidden');
  render(null);
  expect(document.body.style.overflow).toBe('');
});

test('the handle resizes a sheet from the height shown, within its limits', () => {
  const handle = { label: 'Resize', limits: () => ({ min: 100, max: 400 }) };
  mount(
    <BottomSheet label="Details" handle={handle} panelProps={{ style: { height: 200 } }} onClose={() => {}}>
      text
    </BottomSheet>,
  );
  const heights = [-50, -900, 900].map((dy) => {
    act(() => {
      touch(button('Resize')!, 'down');
      touch(button('Resize')!, 'move', 0, dy);
      touch(button('Resize')!, 'up', 0, dy);
    });
    return page.getByRole('dialog').element().clientHeight;
  });
  expect(heights).toEqual([250, 400, 100]);
});

test('Escape or a tap beside it closes a menu, and nothing else', async () => {
  const onClose = vi.fn();
  mount(
    <Dialog title="Song" onClose={onClose}>
      <PopupMenu className="" menuClassName="" trigger={{ children: 'More' }}>
        {() => 'items'}
      </PopupMenu>
    </Dialog>,
  );
  const tapBeside = () => act(() => page.getByRole('button', { name: '关闭' }).click());
  for (const dismiss of [pressEscape, tapBeside]) {
    press('More');
    expect(button('More')).toHaveAttribute('aria-expanded', 'true');
    await dismiss();
    expect(button('More')).toHaveAttribute('aria-expanded', 'false');
  }
  expect(onClose).not.toHaveBeenCalled();
});

test('the image viewer steps between its images and stops at both ends', () => {
  const onClose = vi.fn();
  mount(
    <ImageViewer label="Post" images={[{ alt: 'one' }, { alt: 'two' }]} initialIndex={1} onClose={onClose} />,
  );
  expect(button('下一张')).toBeNull();
  press('上一张');
  expect(document.querySelector('img')).toHaveAttribute('alt', 'one');
  expect(page.getByText('1 / 2').query()).not.toBeNull();
  expect(button('上一张')).toBeNull();
  expect(onClose).not.toHaveBeenCalled();
});
