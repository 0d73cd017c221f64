export const withoutExtension = (fileName: string): string => fileName.replace(/\.[^.]+$/, '');
