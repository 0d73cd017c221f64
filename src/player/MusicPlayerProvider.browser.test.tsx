/*
 * Mounts the provider in a real browser page with a fake audio element and a new account, plays a
 * song, moves the clock and then signs out. `Probe` hands the current controls to the test and
 * prints the clock as text, so the test can wait on both.
 */
import { FakeAudio } from '@testing/fakeAudio';
import { song } from '@testing/player';
import { signInAsNewAccount } from '@testing/world';
import { type ContextType, StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { MemoryRouter } from 'react-router';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { AppBootstrapContext } from '@/state/bootstrap';
import { type MusicPlayerControls, useMusicPlayer, useMusicPlayerControls } from '@/state/playerControls';
import { MusicPlayerProvider } from './MusicPlayerProvider';

let controls: MusicPlayerControls;

function Probe() {
  controls = useMusicPlayerControls();
  return <output>{useMusicPlayer().currentTime}</output>;
}

test("clock ticks don't render the controls, and signing out stops and empties the player", async () => {
  const audio = new FakeAudio();
  // Whatever arguments `new Audio()` gets, it returns this one fake, so the test can move the very
  // element that the player uses.
  vi.stubGlobal('Audio', new Proxy(Audio, { construct: () => audio }));
  const { session } = await signInAsNewAccount();
  const container = document.createElement('main');
  const root = createRoot(container);
  onTestFinished(() => root.unmount());
  const bootstrap = { discoverReady: false } as ContextType<typeof AppBootstrapContext>;
  const showFor = (user: object | null) =>
    root.render(
      <StrictMode>
        <MemoryRouter initialEntries={['/splash']}>
          <AuthContext value={{ user } as AuthContextValue}>
            <AppBootstrapContext value={bootstrap}>
              <MusicPlayerProvider>
                <Probe />
              </MusicPlayerProvider>
            </AppBootstrapContext>
          </AuthContext>
        </MemoryRouter>
      </StrictMode>,
    );

  showFor(session.user);
  // Rendering is asynchronous, so `controls` may still be undefined at the first poll.
  await expect.poll(() => controls?.queues.length).toBe(3);
  expect(controls.visible).toBe(false);
  await controls.play(song('a'));
  await expect.poll(() => controls.playing).toBe(true);

  // Collects object identities: `Probe` renders at each tick because it reads the clock, but an
  // unchanged state keeps the same controls object. One new object per tick would give 20 entries;
  // fewer than 10 are allowed.
  const controlsAtEachTick = new Set<MusicPlayerControls>();
  const TICKS = 20;
  for (let second = 1; second <= TICKS; second += 1) {
    audio.playTo(second);
    // Waiting for the text makes sure that each tick was rendered before the next, as React could
    // otherwise merge several into one render.
    await expect.poll(() => container.textContent, { interval: 5 }).toBe(String(second));
    controlsAtEachTick.add(controls);
  }
  // The few lists that are still loading may change them too.
  expect(controlsAtEachTick.size).toBeLessThan(TICKS / 2);

  showFor(null);
  await expect.poll(() => controls).toMatchObject({ track: null, visible: false, queues: [] });
  expect(audio.paused).toBe(true);
});
