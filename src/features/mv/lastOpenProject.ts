/**
 * Which project was open at which history entry, so that going back from the vault, the audio lab or the editor
 * finds it open. Kept in memory only: any other visit starts on the dashboard.
 */
let lastOpen = { entryKey: '', projectId: '' };

export function noteOpenProject(entryKey: string, projectId = ''): void {
  lastOpen = { entryKey, projectId };
}

export const projectOpenAt = (entryKey: string): string =>
  lastOpen.entryKey === entryKey ? lastOpen.projectId : '';

export const isLastOpenProject = (projectId: string): boolean => lastOpen.projectId === projectId;
