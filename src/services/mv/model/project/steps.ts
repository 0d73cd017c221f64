export const MV_STEPS = [
  { id: 1, titleKey: 'step_song' },
  { id: 2, titleKey: 'step_script' },
  { id: 3, titleKey: 'step_storyboard' },
  { id: 4, titleKey: 'step_generation' },
] as const;

export type MvStep = (typeof MV_STEPS)[number]['id'];

export const isMvStep = (value: unknown): value is MvStep => MV_STEPS.some(({ id }) => id === value);

export const canOpenGenerationStep = (
  currentStep: number,
  storyboardCount: number,
  hasClipTasks: boolean,
): boolean => storyboardCount > 0 && (currentStep >= 4 || hasClipTasks);
