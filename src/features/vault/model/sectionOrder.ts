import { moveItem } from '@/lib/moveItem';
import { asList } from '@/lib/values';

export const VAULT_SECTIONS = [
  { id: 'music', titleKey: 'vault.sections.music.title', defaultExpanded: false },
  { id: 'diary', titleKey: 'vault.sections.diary.title', defaultExpanded: false },
  { id: 'mv', titleKey: 'vault.sections.mv.title', defaultExpanded: false },
  { id: 'image', titleKey: 'vault.sections.image.title', defaultExpanded: false },
] as const;

export type VaultSection = (typeof VAULT_SECTIONS)[number];
export type VaultSectionId = VaultSection['id'];

export const findSection = (id: unknown): VaultSection | undefined =>
  VAULT_SECTIONS.find((section) => section.id === id);

/**
 * Turns any stored value into an order that contains all sections. Older versions called the
 * MV section "motion".
 */
export function repairSectionOrder(stored: unknown): VaultSection[] {
  const known = asList(stored).flatMap((id) => findSection(id === 'motion' ? 'mv' : id) ?? []);
  return [...new Set([...known, ...VAULT_SECTIONS])];
}

/** `to` is the index in the list without the moved section. */
export function moveSection(order: readonly VaultSection[], from: number, to: number): VaultSection[] {
  return moveItem([...order], from, to);
}

/** The index of the first box that contains the vertical position, including its edges. */
export function sectionIndexAtY(boxes: readonly { top: number; bottom: number }[], y: number): number | null {
  const index = boxes.findIndex(({ top, bottom }) => y >= top && y <= bottom);
  return index < 0 ? null : index;
}
