import { finiteNumber, isRecord } from '../values';
import { type StoredRecord, storedRecord } from './storedRecord';

/** A server answer kept on the device with its time (epoch ms), to be shown before the next one arrives. */
export interface LocalSwrEntry<Data = unknown> {
  data: Data;
  timestamp: number;
}

/** `accept` returns the typed data, or null if they have another shape. */
export const localSwrEntry = <Data>(
  key: string,
  accept: (data: unknown) => Data | null,
): StoredRecord<LocalSwrEntry<Data>> =>
  storedRecord(key, (parsed) => {
    const data = isRecord(parsed) ? accept(parsed.data) : null;
    return data === null ? null : { data, timestamp: finiteNumber((parsed as LocalSwrEntry).timestamp) ?? 0 };
  });
