import { simulatePhoneShell } from '@testing/phoneShell';
import { mount } from '@testing/renderHook';
import { MemoryRouter } from 'react-router';
import { expect, test } from 'vitest';
import { storeTheme } from './storedTheme';

const shell = simulatePhoneShell({ 'SystemBars.setStyle': {} });
const { ThemeProvider } = await import('./ThemeProvider');

test.each([
  ['light', '/my', 'LIGHT'],
  ['light', '/memo', 'DARK'],
  ['aurora', '/my', 'DARK'],
] as const)(
  "with the theme %s, the icons of the phone's bars are legible at %s",
  async (theme, path, style) => {
    storeTheme(theme);
    mount(
      <MemoryRouter initialEntries={[path]}>
        <ThemeProvider>{null}</ThemeProvider>
      </MemoryRouter>,
    );
    await expect.poll(() => shell.calls('SystemBars.setStyle').at(-1)).toEqual({ style });
  },
);
