import { reuseUnchanged } from '@/lib/state/reuseUnchanged';
import { userSaver } from '@/lib/state/userSaver';
import { storedRecord } from '@/lib/storage/storedRecord';
import { userRecord } from '@/lib/storage/userRecord';
import { asList, isRecord } from '@/lib/values';
import { accountScopeId, getAuthUid } from '@/platform/storedSession';
import {
  resolveBusinessUserId,
  restDelete,
  restInsert,
  restSelect,
  restUpdate,
} from '@/services/api/backendRest';
import { isRefusal } from '@/services/api/failures';
import type { ParticleTemplate } from './model/looks';
import { sendEach } from './sendEach';

/** The user's own templates. The device's list is the working copy, and is sent to the server when possible. */

const TABLE = 'vault_particle_presets';

const isTemplate = (value: unknown): value is ParticleTemplate =>
  isRecord(value) && typeof value.name === 'string';

const stored = storedRecord('particle_custom_templates', (json) => asList(json).filter(isTemplate));

export const loadLocalParticleTemplates = (): ParticleTemplate[] => stored.read() ?? [];

/** Returns false if the write failed. */
const saveLocalParticleTemplates = stored.write;

/** The names of an account's templates that have unsent changes. A name that isn't in the list any more was deleted. */
const unsent = userRecord<string[]>({
  key: (authUid) => `particle_templates_unsent_${authUid}`,
  parse: (json) => asList(json).map(String),
  isEmpty: (names) => names.length === 0,
});

const unsentNames = (): string[] => unsent.read(getAuthUid()) ?? [];

const ownPresets = (userId: string) => ({ user_id: `eq.${userId}`, is_official: 'eq.false' });
const ownPreset = (userId: string, name: string) => ({ ...ownPresets(userId), name: `eq.${name}` });

async function listParticlePresets(userId: string): Promise<ParticleTemplate[]> {
  const rows = await restSelect<{ name: string; params: ParticleTemplate['params'] | null }>(TABLE, {
    select: 'id,name,params',
    filters: ownPresets(userId),
    order: 'created_at.desc',
  });
  return rows.map(({ name, params }) => ({ name, params: params ?? {} }));
}

async function upsertParticlePreset(userId: string, { name, params }: ParticleTemplate): Promise<void> {
  const filters = ownPreset(userId, name);
  const [row] = await restSelect<{ id: string }>(TABLE, { select: 'id', filters });
  if (row) await restUpdate(TABLE, { id: `eq.${row.id}` }, { params, updated_at: new Date().toISOString() });
  else {
    const preset = { user_id: userId, name, params, is_official: false };
    await restInsert(TABLE, preset, { returning: 'minimal' });
  }
}

const deleteParticlePreset = (userId: string, name: string): Promise<void> =>
  restDelete(TABLE, ownPreset(userId, name));

const findTemplate = (name: string) =>
  loadLocalParticleTemplates().find((template) => template.name === name);

async function sendChanges(): Promise<void> {
  const authUid = getAuthUid();
  const names = unsentNames();
  const userId = names.length > 0 && (await resolveBusinessUserId());
  if (!userId) return;
  await sendEach(names, async (name) => {
    if (getAuthUid() !== authUid) return;
    const template = findTemplate(name);
    if (template) await upsertParticlePreset(userId, template);
    else await deleteParticlePreset(userId, name);
    // The template was changed again meanwhile, so it is still unsent.
    if (reuseUnchanged(template, findTemplate(name)) !== template) return;
    unsent.update(authUid, (all) => (all ?? []).filter((other) => other !== name));
  });
}

const saverOf = userSaver(sendChanges, 0, {
  isFinal: isRefusal,
  onError: (error) => console.warn('[particle-presets] changes could not be sent yet:', error),
});

function sendLater(name: string): void {
  unsent.update(getAuthUid(), (names) => [...new Set([...(names ?? []), name])]);
  saverOf(accountScopeId()).schedule();
}

/**
 * A server template replaces the local one with the same name, unless that has unsent changes. New ones are
 * added at the end.
 */
export async function mergeServerParticlePresets(): Promise<void> {
  // Includes the templates whose changes are sent while the list is loading.
  const changedBefore = unsentNames();
  saverOf(accountScopeId()).schedule();
  const userId = await resolveBusinessUserId().catch(() => null);
  const presets = userId ? await listParticlePresets(userId).catch(() => []) : [];
  const changedHere = new Set([...changedBefore, ...unsentNames()]);
  const news = presets.filter(({ name }) => !changedHere.has(name));
  if (news.length === 0) return;
  const byName = new Map(
    [...loadLocalParticleTemplates(), ...news].map((template) => [template.name, template]),
  );
  saveLocalParticleTemplates([...byName.values()]);
}

const localTemplatesWithout = (name: string) =>
  loadLocalParticleTemplates().filter((template) => template.name !== name);

/**
 * Adds the template at the end of the list, and removes another one with the same name. Returns false if it
 * couldn't be stored.
 */
export function storeParticleTemplate(template: ParticleTemplate): boolean {
  const isStored = saveLocalParticleTemplates([...localTemplatesWithout(template.name), template]);
  if (isStored) sendLater(template.name);
  return isStored;
}

export function removeParticleTemplate(name: string): boolean {
  const isRemoved = saveLocalParticleTemplates(localTemplatesWithout(name));
  if (isRemoved) sendLater(name);
  return isRemoved;
}
