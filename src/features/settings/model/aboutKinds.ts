/** The pages of the about sheet, with the keys of their titles. */
export const ABOUT_TITLES = {
  licenses: 'sidebar.licenses',
  user_service: 'sidebar.user_agreement',
  privacy: 'sidebar.privacy_policy',
  version: 'sidebar.version_update',
} as const;

export type AboutKind = keyof typeof ABOUT_TITLES;

export const ABOUT_KINDS = Object.keys(ABOUT_TITLES) as AboutKind[];
