export interface SourceFile {
  /** Relative to the project's root, with forward slashes. */
  path: string;
  text: string;
}

/** Tests and their fixtures may import anything. */
export const isTestCode = (path: string): boolean =>
  /(?:\.test|fixtures?)\.tsx?$|\/(?:testing|fixtures)\//i.test(path);

export const withoutComments = (text: string): string =>
  text.replace(/(^|\s)\/\*[\s\S]*?\*\/|^\s*\/\/.*$/gm, '$1');
