/** Joins the class names that apply: `classNames('tab', isActive && 'active')`. */
export const classNames = (...names: (string | false | null | undefined)[]): string =>
  names.filter(Boolean).join(' ');
