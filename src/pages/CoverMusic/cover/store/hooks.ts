import { useEffect, useLayoutEffect } from 'react';
import { useStore } from 'zustand';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { useUserId } from '../../useUserId';
import type { CoverFormState } from '../form/form';
import { isAutomaticStepDue } from './analysis';
import { type CoverStore, coverStore } from './coverStore';

export const useCoverStore = () => coverStore(useUserId());

/** Components take only the slice that they show, so that typing renders one field and not the page. */
export const useCover = <Slice>(selector: (state: CoverStore) => Slice): Slice =>
  useStore(useCoverStore(), selector);

export const useField = <Field extends keyof CoverFormState>(field: Field): CoverFormState[Field] =>
  useCover(({ form }) => form[field]);

export const useActions = () => useCover(({ actions }) => actions);

/**
 * Called by the page and not by the cover tab, so that the tool's work continues while another tab is shown.
 */
export function useCoverVisit(): void {
  const { beginVisit, runAutomaticStep } = useActions();
  const capabilities = useMusicCapabilities();
  const isStepDue = useCover(isAutomaticStepDue);

  useLayoutEffect(() => beginVisit(), [beginVisit]);
  useEffect(() => {
    if (isStepDue) void runAutomaticStep(capabilities);
  }, [isStepDue, capabilities, runAutomaticStep]);
}
