/** How long the navigation and the home wait for any one answer before they make do with what they have. */
export const START_CALL_MS = 5000;
