/** In UTF-16 code units, as text fields count. */
export const WORK_TITLE_MAX_LENGTH = 100;
export const WORK_DESCRIPTION_MAX_LENGTH = 160;
export const WORK_PROMPT_MAX_LENGTH = 2000;

export const MAX_PUBLISH_IMAGES = 9;
