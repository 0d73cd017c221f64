import { useCallback, useState } from 'react';
import { userRecord } from '@/lib/storage/userRecord';
import { getAuthUid } from '@/platform/storedSession';
import { useVisitState } from '@/state/visitState';
import {
  moveSection,
  repairSectionOrder,
  VAULT_SECTIONS,
  type VaultSection,
  type VaultSectionId,
} from '../model/sectionOrder';

const sectionOrderKey = (authUid: string): string => `vesaro_vault_section_order_${authUid}`;
const storedOrder = userRecord<unknown>({ key: sectionOrderKey, parse: (json) => json });

const loadSectionOrder = (): VaultSection[] => repairSectionOrder(storedOrder.read(getAuthUid()));

function saveSectionOrder(order: readonly VaultSection[]): void {
  const ids = order.map(({ id }) => id);
  storedOrder.write(getAuthUid(), ids);
}

export type Sections = ReturnType<typeof useSections>;

/** The user's order of the sections, and which ones are expanded. */
export function useSections() {
  const [order, setOrder] = useState(loadSectionOrder);
  const [expanded, setExpanded] = useVisitState<Partial<Record<VaultSectionId, boolean>>>(
    'vault-sections',
    () => Object.fromEntries(VAULT_SECTIONS.map(({ id, defaultExpanded }) => [id, defaultExpanded])),
  );
  const setOpen = useCallback(
    (id: VaultSectionId, isOpen: boolean) => setExpanded((flags) => ({ ...flags, [id]: isOpen })),
    [setExpanded],
  );

  return {
    order,
    isOpen: (id: VaultSectionId) => expanded[id] === true,
    setOpen,
    move(from: number, to: number) {
      if (from === to) return;
      const moved = moveSection(order, from, to);
      setOrder(moved);
      saveSectionOrder(moved);
    },
  };
}
