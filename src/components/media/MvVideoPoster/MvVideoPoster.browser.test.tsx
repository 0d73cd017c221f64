import { rendered } from '@testing/frames';
import { imitateIPhoneMedia } from '@testing/iPhoneMedia';
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { storeThumbnailBlob } from '@/services/media/thumbnailCache/load';
import { peekThumbnailUrlForKey } from '@/services/media/thumbnailCache/objectUrls';
import { MvVideoPoster, type MvVideoPosterProps } from './MvVideoPoster';

const clip = `${world.origin}/media/clip.webm`;
const cover = `${world.origin}/media/covers/a.png`;
let root: Root | null = null;
/** The same video from the page's own origin, so that its frames can be read. */
let localClip = '';

function show(props: Partial<MvVideoPosterProps>, spaceAbovePx = 0) {
  const place = document.body.appendChild(document.createElement('div'));
  place.style.cssText = `width: 200px; padding-top: ${spaceAbovePx}px`;
  root = createRoot(place);
  root.render(<MvVideoPoster src={clip} {...props} />);
}

const find = (selector: string) => document.querySelector<HTMLImageElement>(`.mv-video-poster ${selector}`);

beforeAll(async () => {
  await signInAsNewAccount();
  localClip = URL.createObjectURL(await (await fetch(clip)).blob());
});
afterEach(() => {
  root?.unmount();
  document.body.replaceChildren();
});

test('a frame is captured once, scaled down and stored for the next visit', async () => {
  const cacheKey = 'mv-vault:1:poster';
  show({ src: localClip, cacheKey });
  await vi.waitFor(() => expect(find('img')?.src).toMatch(/^blob:/));
  expect(find('video')).toBeNull();
  const image = find('img')!;
  await image.decode();
  expect(Math.max(image.naturalWidth, image.naturalHeight)).toBeLessThanOrEqual(480);
  const canvas = new OffscreenCanvas(1, 1).getContext('2d')!;
  canvas.drawImage(image, 0, 0, 1, 1);
  expect(canvas.getImageData(0, 0, 1, 1).data[3]).toBe(255);
  expect(peekThumbnailUrlForKey(cacheKey)).toBe(image.src);
});

test("if the frame can't be read, the paused video stays visible", async () => {
  show({ cacheKey: 'mv-vault:2:poster' });
  await vi.waitFor(() => expect(find('video')?.style.opacity).toBe('1'));
  expect(find('img')).toBeNull();
});

test('an iPhone shows the frame as well', async () => {
  imitateIPhoneMedia();
  show({});
  await vi.waitFor(() => expect(find('video')?.style.opacity).toBe('1'));
});

test('a still from an earlier visit is shown without loading the video', async () => {
  const cacheKey = 'mv-vault:3:poster';
  await storeThumbnailBlob(cacheKey, clip, await (await fetch(cover)).blob());
  await world.forgetCalls();
  show({ cacheKey });
  await vi.waitFor(() => expect(find('img')).not.toBeNull());
  expect(await world.calls()).toEqual([]);
});

test("the video replaces a cover that fails, and a poster far below isn't loaded yet", async () => {
  show({ imageSrc: cover });
  await vi.waitFor(() => expect(find('img')?.naturalWidth).toBeGreaterThan(0));
  show({ imageSrc: `${world.origin}/media/covers/missing` });
  await vi.waitFor(() => expect(document.querySelector('.mv-video-poster video')).not.toBeNull());
  document.body.replaceChildren();

  show({}, 3000);
  await rendered();
  expect(find('video')).toBeNull();
  window.scrollTo(0, 2600);
  await vi.waitFor(() => expect(find('video')).not.toBeNull());
});
