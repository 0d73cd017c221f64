import { asList, asRecord, isRecord, type JsonRecord } from '@/lib/values';
import { recordList, roundedNumber, toText } from './fields';

/** Reads the field `key` of the record `source`, whose position in its list is `index`. */
export type FieldReader<Value> = (value: unknown, index: number, source: JsonRecord, key: string) => Value;
type RecordReader<Value> = (value: unknown, index?: number) => Value;

type OptionalKeys<Fields> = {
  [Key in keyof Fields]-?: undefined extends Fields[Key] ? Key : never;
}[keyof Fields];
type Flatten<Fields> = { [Key in keyof Fields]: Fields[Key] } & {};
type WithOptionals<Fields> = Flatten<
  Omit<Fields, OptionalKeys<Fields>> & Partial<Pick<Fields, OptionalKeys<Fields>>>
>;

/** Drops undefined fields, so that a record stays equal when it is converted to JSON and back. */
export function omitUndefined<Fields extends object>(fields: Fields): WithOptionals<Fields> {
  const present = Object.entries(fields).filter(([, value]) => value !== undefined);
  return Object.fromEntries(present) as WithOptionals<Fields>;
}

/**
 * Creates a normaliser from a table of field readers. A value that isn't an object is read as an empty one.
 */
export function recordOf<Readers extends Record<string, FieldReader<unknown>>>(
  readers: Readers,
): RecordReader<WithOptionals<{ [Key in keyof Readers]: ReturnType<Readers[Key]> }>> {
  const table = Object.entries(readers);
  return (value, index = 0) => {
    const source = asRecord(value);
    const record: JsonRecord = {};
    for (const [key, read] of table) {
      const field = read(source[key], index, source, key);
      if (field !== undefined) record[key] = field;
    }
    return record as never;
  };
}

/** Table rows for several fields that share one reader. */
export const each = <Value, const Key extends string>(read: FieldReader<Value>, keys: readonly Key[]) =>
  Object.fromEntries(keys.map((key) => [key, read])) as Record<Key, FieldReader<Value>>;

/** Falls back to another name of the field when its own is empty. */
export const aliased =
  <Value>(alias: string, read: FieldReader<Value>): FieldReader<Value> =>
  (value, index, source, key) =>
    read(value || source[alias], index, source, key);

const inOtherCase = (key: string): string =>
  key.includes('_')
    ? key.replace(/_(.)/g, (_, letter: string) => letter.toUpperCase())
    : key.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

/** If a field is empty, reads its camel-case name instead of the snake-case one, or the other way round. */
export const anyCase =
  <Value>(read: FieldReader<Value>): FieldReader<Value> =>
  (value, index, source, key) =>
    read(value || source[inOtherCase(key)], index, source, key);

/** Like `anyCase`, but 0 and the empty text count as values. */
export const anyCaseIfMissing =
  <Value>(read: FieldReader<Value>): FieldReader<Value> =>
  (value, index, source, key) =>
    read(value ?? source[inOtherCase(key)], index, source, key);

/** Like `anyCase`, but if either name has the value `winner`, that is used. */
export const eitherCaseIs =
  <Value>(winner: unknown, read: FieldReader<Value>): FieldReader<Value> =>
  (value, index, source, key) =>
    read(source[inOtherCase(key)] === winner ? winner : value, index, source, key);

/** A text whose default is made from the record's position in its list, counted from 1. */
export const textOr =
  (fallback: (position: number) => string) =>
  (value: unknown, index: number): string =>
    toText(value) || fallback(index + 1);

export const sequenceNumber = (value: unknown, index: number): number =>
  Math.max(1, roundedNumber(value) || index + 1);

export const constant =
  <const Value>(value: Value) =>
  (): Value =>
    value;

/** Absent unless the value is an object. */
export const optional =
  <Value>(read: (source: JsonRecord) => Value) =>
  (value: unknown): Value | undefined =>
    isRecord(value) ? read(value) : undefined;

/** The objects of a list. Their indexes don't count the other elements. */
export const listOf =
  <Value>(read: RecordReader<Value>, keep: (item: Value) => unknown = () => true) =>
  (value: unknown): Value[] =>
    recordList(value)
      .map((element, index) => read(element, index))
      .filter(keep);

/** Like `listOf`, but with the original indexes, so that damaged elements don't change default ids. */
export const positionedListOf =
  <Value>(read: RecordReader<Value>, keep: (item: Value) => unknown = () => true) =>
  (value: unknown): Value[] =>
    asList(value)
      .flatMap((element, index) => (isRecord(element) ? [read(element, index)] : []))
      .filter(keep);

/** A versioned document; null if it has another schema version or isn't usable. */
export const documentOf =
  <const Version extends string, Fields extends object>(
    version: Version,
    read: RecordReader<Fields>,
    isUsable: (fields: Fields, source: JsonRecord) => unknown = () => true,
  ) =>
  (value: unknown): Flatten<{ schema_version: Version } & Fields> | null => {
    if (!isRecord(value) || value.schema_version !== version) return null;
    const fields = read(value);
    return isUsable(fields, value) ? { schema_version: version, ...fields } : null;
  };
