/**
 * The project that was open at a history entry, so that it opens again when the user returns from the vault,
 * the audio lab or the editor. Only kept in memory: any other visit starts on the dashboard.
 */
let lastOpen = { entryKey: '', projectId: '' };

export function noteOpenProject(entryKey: string, projectId = ''): void {
  lastOpen = { entryKey, projectId };
}

export const projectOpenAt = (entryKey: string): string =>
  lastOpen.entryKey === entryKey ? lastOpen.projectId : '';

export const isLastOpenProject = (projectId: string): boolean => lastOpen.projectId === projectId;
