import type { namespaces } from './namespaces';

type Namespaces = typeof namespaces;

/** The keys of nested groups are joined by dots. */
type KeysOf<Group> = {
  [Key in keyof Group & string]: Group[Key] extends { 'zh-CN': string }
    ? Key
    : `${Key}.${KeysOf<Group[Key]>}`;
}[keyof Group & string];

/** A key that the namespace has a text for. */
export type TextKey<Name extends keyof Namespaces> = KeysOf<Namespaces[Name]>;

declare module 'i18next' {
  interface CustomTypeOptions {
    defaultNS: 'common';
    keySeparator: false;
    nsSeparator: false;
    resources: { [Name in keyof Namespaces]: Record<TextKey<Name>, string> };
  }
}
