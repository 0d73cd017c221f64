/*
 * Connects a numbered form card to the store's openSections, so several cards can be open at once
 * and survive remounting.
 */
import type { FormCardFrame } from '@/features/generation/stylePicker/FormCard';
import { useActions, useMusicPage } from '../../store/hooks';

export function useCardFrame(displayNumber: string, section: number): FormCardFrame {
  const { toggleFormSection } = useActions();
  const open = useMusicPage(({ openSections }) => openSections.includes(section));
  return { displayNumber, open, onToggle: () => toggleFormSection(section) };
}
