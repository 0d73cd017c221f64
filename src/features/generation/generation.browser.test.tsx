/*
 * Renders two pieces of the music generation interface in a real browser and checks what a user or
 * a screen reader gets from them. The overlay test mounts once and re-renders the same tree, so it
 * can tell an update from a remount.
 */
import { mount } from '@testing/renderHook';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setLineWait } from '@/services/api/lineWaits';
import { normalizeCapabilities } from '@/services/music/model/capabilities';
import { MusicCapabilityStatus } from './MusicCapabilityStatus';
import { MusicGeneratingOverlay } from './MusicGeneratingOverlay';

test('a compact badge keeps its reason for the tooltip and screen readers', () => {
  const { m1 } = normalizeCapabilities({ capabilities: { m1: { state: 'degraded' } } });
  const badge = mount(<MusicCapabilityStatus capability={m1} compact />).container.querySelector('span')!;
  expect([badge.textContent, badge.title, badge.ariaLabel]).toEqual([
    '异常关闭',
    '该能力当前不可用',
    '异常关闭: 该能力当前不可用',
  ]);
});

test('the overlay keeps its stars through a change of status, and cancels only when it may', async () => {
  const onCancel = vi.fn();
  const { render } = mount(<MusicGeneratingOverlay visible status="retry_wait" />);
  // Kept to compare by identity after the re-render: a remounted overlay would have a new canvas
  // element.
  const canvas = document.querySelector('canvas');
  expect(page.getByRole('dialog').element().textContent).toBe('正在创作音乐，点击星链玩玩吧');

  render(<MusicGeneratingOverlay visible status="queued" onCancel={onCancel} />);
  expect(page.getByRole('dialog', { name: '排队中，请稍候' }).query()).not.toBeNull();
  expect(document.querySelector('canvas')).toBe(canvas);
  document.querySelector('button')?.click();
  expect(onCancel).toHaveBeenCalledExactlyOnceWith();

  // The line wait is set outside the component, so the dialog's name may change a moment later and
  // has to be polled.
  setLineWait('order', 'notSent');
  await expect.poll(() => page.getByRole('dialog', { name: '等待网络恢复' }).query()).not.toBeNull();
  setLineWait('order', null);

  render(<MusicGeneratingOverlay visible={false} />);
  expect(canvas?.isConnected).toBe(false);
});
