import { storedRecord } from '@/lib/storage/storedRecord';
import { asList, isRecord } from '@/lib/values';
import {
  resolveBusinessUserId,
  restDelete,
  restInsert,
  restSelect,
  restUpdate,
} from '@/services/api/backendRest';
import type { ParticleTemplate } from './model/looks';

/** The user's own templates. The device's list is the working copy; the server's follows it where it can. */

const TABLE = 'vault_particle_presets';

const isTemplate = (value: unknown): value is ParticleTemplate =>
  isRecord(value) && typeof value.name === 'string';

const stored = storedRecord('particle_custom_templates', (json) => asList(json).filter(isTemplate));

export const loadLocalParticleTemplates = (): ParticleTemplate[] => stored.read() ?? [];

/** False when the storage refused. */
const saveLocalParticleTemplates = stored.write;

/** Resolves to null when nobody is signed in or the request fails. */
async function onServer<Result>(request: (userId: string) => Promise<Result>): Promise<Result | null> {
  const userId = await resolveBusinessUserId().catch(() => null);
  return userId ? request(userId).catch(() => null) : null;
}

const ownPresets = (userId: string) => ({ user_id: `eq.${userId}`, is_official: 'eq.false' });
const ownPreset = (userId: string, name: string) => ({ ...ownPresets(userId), name: `eq.${name}` });

const listParticlePresets = () =>
  onServer(async (userId) => {
    const rows = await restSelect<{ name: string; params: ParticleTemplate['params'] | null }>(TABLE, {
      select: 'id,name,params',
      filters: ownPresets(userId),
      order: 'created_at.desc',
    });
    return rows.map(({ name, params }): ParticleTemplate => ({ name, params: params ?? {} }));
  });

const upsertParticlePreset = ({ name, params }: ParticleTemplate) =>
  onServer(async (userId) => {
    const filters = ownPreset(userId, name);
    const [row] = await restSelect<{ id: string }>(TABLE, { select: 'id', filters }).catch(() => []);
    if (row)
      await restUpdate(TABLE, { id: `eq.${row.id}` }, { params, updated_at: new Date().toISOString() });
    else
      await restInsert(
        TABLE,
        { user_id: userId, name, params, is_official: false },
        { returning: 'minimal' },
      );
  });

const deleteParticlePreset = (name: string) =>
  onServer((userId) => restDelete(TABLE, ownPreset(userId, name)));

/** A server template replaces the local one of its name in place; new names follow at the end. */
export async function mergeServerParticlePresets(): Promise<void> {
  const presets = await listParticlePresets();
  if (!presets?.length) return;
  const byName = new Map(
    [...loadLocalParticleTemplates(), ...presets].map((template) => [template.name, template]),
  );
  saveLocalParticleTemplates([...byName.values()]);
}

const localTemplatesWithout = (name: string) =>
  loadLocalParticleTemplates().filter((template) => template.name !== name);

/** Puts the template at the end of the list, in place of one of its name. False when the device refused it. */
export function storeParticleTemplate(template: ParticleTemplate): boolean {
  const isStored = saveLocalParticleTemplates([...localTemplatesWithout(template.name), template]);
  if (isStored) void upsertParticlePreset(template);
  return isStored;
}

export function removeParticleTemplate(name: string): boolean {
  const isRemoved = saveLocalParticleTemplates(localTemplatesWithout(name));
  if (isRemoved) void deleteParticlePreset(name);
  return isRemoved;
}
