/*
 * Checks which source wins in the form: late profile data fill it until the user's first change,
 * and from then on the kept entry does, even when the page is opened anew.
 */
import { renderHook } from '@testing/renderHook';
import { act } from 'react';
import { expect, test } from 'vitest';
import { useBirthForm } from './useBirthForm';

test('birth data that arrive late fill the form only if the user has not changed it', () => {
  const { result, rerender } = renderHook(useBirthForm, { birth_year: 1990 });
  rerender({ birth_year: 1991 });
  expect(result.current.form.year).toBe(1991);
  act(() => result.current.change({ year: 1995 }));
  rerender({ birth_year: 1992 });
  expect(result.current.form.year).toBe(1995);

  // What was entered outlives the page until it is saved.
  const reopen = () => renderHook(useBirthForm, null).result.current.form.year;
  expect(reopen()).toBe(1995);
  // The blank form starts at 1995 too, so a different year is needed to show that the entry was
  // kept.
  act(() => result.current.change({ year: 1988 }));
  expect(reopen()).toBe(1988);
  act(() => result.current.forget());
  expect(reopen()).toBe(1995);
});
