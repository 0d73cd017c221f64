import { debouncedSave, type SaveOptions, type SaveState } from '../async/debouncedSave';
import { fingerprint } from '../crypto/fingerprint';
import { onPageLeave } from '../dom/wakeEvents';
import { reportStorageFull } from '../storage/storageFull';
import { removeStored, storedRecord } from '../storage/storedRecord';
import { asList, asRecord, asText } from '../values';
import { type CopyState, compareCopies, compareParts, versionOfParts, withSent } from './compareCopies';
import { userSignal } from './userStore';

export interface RecordSaverOptions<Content>
  extends Pick<SaveOptions<void>, 'isFinal' | 'onError' | 'record'> {
  delayMs: number;
  /** Reads the content that was kept on the device; null when it can't be used. */
  parse: (json: unknown) => Content | null;
  /** Replaces the server's copy if it still has the `revision` that the content builds on. Returns the new revision. */
  save: (content: Content, revision: string | undefined) => Promise<string>;
  /** Whether the save was refused because the server's copy has another revision. */
  isOutdated: (error: unknown) => boolean;
  /**
   * Reads the server's copy after such a refusal. If its edited part was changed elsewhere, the save fails with a
   * `ChangedElsewhereError`: pass its copy to `restore` then. Otherwise the save is repeated. It must not wait for saves
   * itself.
   */
  read: () => Promise<Stored<Content>>;
  /** What the user edits, without what the server writes itself, in one normal form. By default all of it. */
  editedPart?: (content: Content) => unknown;
  /**
   * For content whose parts are edited independently: `editedPart` returns the list of them. Builds the content from
   * the device's copy, where `isOwn` is true, and from the server's, where only that was edited. The user is then asked
   * only about parts that both sides have edited, or about all if it returns null.
   */
  join?: (device: Content, server: Content, isOwn: boolean[]) => Content | null;
  /** What `editedPart` returned before `join` was added: devices may still hold copies from that time. */
  formerEditedPart?: (content: Content) => unknown;
  /**
   * Whether the device's copy has unsent additions to a part that the server writes too. Only called when the edited
   * parts are equal; the user is never asked about it.
   */
  addsTo?: (device: Content, server: Content) => boolean;
  /** Takes in what others have added to the server's copy, before the refused save is built and sent again. */
  takeIn?: (server: Content) => void;
}

export interface Stored<Content> {
  content: Content;
  /** Changes with every save of any device, and usually when the server itself writes. */
  revision: string;
}

export class ChangedElsewhereError<Content = unknown> extends Error {
  /** The server's copy, if a `recordSaver` has read it. */
  constructor(readonly server?: Stored<Content>) {
    super('The record was changed elsewhere.');
  }
}

/** Content is stored on the device only when its save takes this long: storing a large record blocks the page. */
const KEEP_AFTER_MS = 1000;

export interface Unsent<Content> {
  content: Content;
  /** When it was last edited on this device, as ISO 8601; empty if that isn't known. */
  editedAt: string;
  /** The server's copy has changed meanwhile, too: ask the user whether to continue from `content` or `other`. */
  changedElsewhere: boolean;
  other: Content;
}

export interface RecordSaver<Content> {
  /**
   * Call it with the server's copy each time that has been read, before the first change. Returns what an earlier visit
   * couldn't send: continue from it with `schedule`, or `discard` it.
   */
  restore(server: Stored<Content>): Unsent<Content> | null;
  /**
   * Call it when the page has taken in a newer copy of the server's, `local` being the page's content: unless others
   * have edited that copy, the next save builds on it.
   */
  follow(server: Stored<Content>, local: Content): void;
  /** `build` is called when the save is sent, and again when it is repeated. */
  schedule(build: () => Content): void;
  /** Like `schedule`, while nothing may be sent: until the next one, the content only stays on the device. */
  hold(build: () => Content): void;
  flush(): Promise<void>;
  /**
   * For a page that closes the record: builds the content a last time and sends it in the background. `withAdditions`
   * adds what `takeIn` is given from then on.
   */
  leave(withAdditions?: (content: Content) => Content): void;
  /** Drops what is unsent. */
  discard(): void;
  /** The server's revision that the next save will build on. */
  revision(): string | undefined;
  /** When the content was last edited on this device, as ISO 8601. */
  editedAt(): string;
  state(): SaveState;
  subscribe(listener: () => void): () => void;
}

interface Kept<Content> {
  content: Content;
  /** See `editedAt`. */
  at: string;
  /** See `compareCopies`. */
  known: string[];
}

interface Created<Content> {
  saver: RecordSaver<Content>;
  use(options: RecordSaverOptions<Content>): void;
}

const created = new Map<string, unknown>();

/** The saver of a record that `recordSaver` has opened. */
export const openedSaver = <Content>(key: string): RecordSaver<Content> | undefined =>
  (created.get(key) as Created<Content> | undefined)?.saver;

/** Drops what is unsent of a record, whether or not that was opened. */
export function discardUnsent(key: string): void {
  openedSaver(key)?.discard();
  removeStored(key);
}

/**
 * Opens a record of the signed-in user, to save it. What is unsent is kept on the device under `key`, which names the
 * account too, and survives the page, the app and a sign-out. Every visit gets the same saver, with its own options.
 */
export function recordSaver<Content>(
  key: string,
  options: RecordSaverOptions<Content>,
): RecordSaver<Content> {
  const known = created.get(key) as Created<Content> | undefined;
  if (known) {
    known.use(options);
    return known.saver;
  }
  const fresh = createSaver(key, options);
  created.set(key, fresh);
  userSignal().addEventListener('abort', () => created.delete(key));
  return fresh.saver;
}

function createSaver<Content>(key: string, first: RecordSaverOptions<Content>): Created<Content> {
  const signal = userSignal();
  let options = first;
  let build: (() => Content) | null = null;
  let changes = 0;
  let known: string[] = [];
  let kept: Kept<Content> | null = null;
  let revision: string | undefined;
  let keeping: ReturnType<typeof setTimeout> | undefined;
  let isKeepingHeld = false;
  let changedAt = '';
  /** Not every change is an edit: only one that gives the content another version. */
  let edited = { version: '', at: '' };
  /** What the server or the device's storage holds. */
  let written: Content | undefined;

  const device = storedRecord<Kept<Content>>(key, (json) => {
    const stored = asRecord(json);
    const content = options.parse(stored.content);
    return content === null
      ? null
      : { content, at: asText(stored.at), known: asList(stored.known).map(asText) };
  });

  function versionOf(content: Content): string {
    const edited = options.editedPart ? options.editedPart(content) : content;
    return options.join ? versionOfParts(asList(edited).map(fingerprint)) : fingerprint(edited);
  }

  /** The version of the page's content. */
  function currentVersion(content: Content): string {
    const version = versionOf(content);
    if (version !== edited.version) edited = { version, at: changedAt };
    return version;
  }

  function readKept(server: Content): Kept<Content> | null {
    const stored = device.read();
    const { formerEditedPart } = options;
    const isFormer =
      stored && formerEditedPart && stored.known.includes(fingerprint(formerEditedPart(server)));
    return isFormer ? { ...stored, known: [versionOf(server)] } : stored;
  }

  /** What to continue from when both copies have changed. */
  function joinCopies({ content: device, at, known }: Kept<Content>, server: Content): Unsent<Content> {
    const states = compareParts(versionOf(device), versionOf(server), known);
    const { join = (_device, _server, [isOwn]) => (isOwn ? device : server) } = options;
    const joined = (...own: CopyState[]) =>
      join(
        device,
        server,
        states.map((state) => own.includes(state)),
      );
    const [content, other] = [joined('equal', 'edited', 'conflict'), joined('equal', 'edited')];
    const isWhole = content === null || other === null;
    return {
      ...(isWhole ? { content: device, other: server } : { content, other }),
      editedAt: at,
      changedElsewhere: isWhole || versionOf(content) !== versionOf(other),
    };
  }

  function keep(content: Content): void {
    currentVersion(content);
    kept = { content, at: edited.at, known };
    written = content;
    if (device.write(kept)) return;
    // The older copy must not remain, because it would be taken for the newest.
    device.remove();
    reportStorageFull();
  }

  const keepUnsent = (): void => {
    if (build) keep(build());
  };

  function keepSoon(): void {
    clearTimeout(keeping);
    keeping = setTimeout(() => {
      if (!signal.aborted) keepUnsent();
    }, KEEP_AFTER_MS);
  }

  const isEdited = (content: Content): boolean =>
    written === undefined ||
    versionOf(content) !== versionOf(written) ||
    Boolean(options.addsTo?.(content, written));

  /** For held content, which also changes with each of the server's results: only the user's edits are worth a write. */
  function keepEditsSoon(): void {
    if (isKeepingHeld) return;
    isKeepingHeld = true;
    setTimeout(() => {
      isKeepingHeld = false;
      const content = signal.aborted ? undefined : build?.();
      if (content !== undefined && isEdited(content)) keep(content);
    }, KEEP_AFTER_MS);
  }

  function changeTo(newest: () => Content): void {
    build = newest;
    changes += 1;
    changedAt = new Date().toISOString();
  }

  function forget(): void {
    build = null;
    kept = null;
    device.remove();
  }

  /** Continues from the server's revision if nobody else has edited the copy. */
  async function takeOtherRevision(version: string): Promise<void> {
    const server = await options.read();
    const copies = compareCopies(version, versionOf(server.content), known);
    if (copies === 'conflict' || copies === 'outdated') throw new ChangedElsewhereError(server);
    revision = server.revision;
    options.takeIn?.(server.content);
  }

  async function send(): Promise<void> {
    if (!build) return;
    keepSoon();
    const sentChanges = changes;
    const content = build();
    const version = currentVersion(content);
    known = withSent(known, version);
    const sentRevision = revision;
    try {
      revision = await options.save(content, revision);
    } catch (error) {
      if (!options.isOutdated(error)) throw error;
      await takeOtherRevision(version);
      // The service would refuse it again, and for ever.
      if (revision === sentRevision) throw error;
      return send();
    }
    if (signal.aborted) return;
    clearTimeout(keeping);
    known = [version];
    written = content;
    if (changes === sentChanges) forget();
  }

  const saves = debouncedSave(send, first.delayMs, {
    isFinal: (error) => error instanceof ChangedElsewhereError || (options.isFinal?.(error) ?? false),
    onError: (error) => (options.onError ?? console.error)(error),
    record: first.record,
    signal,
  });

  const stopKeeping = onPageLeave(keepUnsent);
  signal.addEventListener('abort', () => {
    stopKeeping();
    keepUnsent();
  });

  const saver: RecordSaver<Content> = {
    restore(server) {
      revision = server.revision;
      written = server.content;
      keepUnsent();
      const unsent = kept ?? readKept(server.content);
      const version = versionOf(server.content);
      const unsentVersion = unsent ? versionOf(unsent.content) : version;
      const state = compareCopies(unsentVersion, version, unsent?.known ?? []);
      known = state === 'edited' && unsent ? unsent.known : [version];
      edited = { version: unsentVersion, at: unsent?.at ?? '' };
      if (
        unsent &&
        (state === 'edited' || (state === 'equal' && options.addsTo?.(unsent.content, server.content)))
      )
        return {
          content: unsent.content,
          other: server.content,
          editedAt: unsent.at,
          changedElsewhere: false,
        };
      // Until the user has chosen, neither copy may replace the other.
      saves.cancel();
      build = null;
      // An outdated copy may still have additions.
      if (unsent && (state === 'conflict' || (state === 'outdated' && options.addsTo))) {
        const joined = joinCopies(unsent, server.content);
        edited.version = versionOf(joined.content);
        return joined;
      }
      forget();
      return null;
    },
    follow(server, local) {
      if (server.revision === revision) return;
      const version = versionOf(server.content);
      const isTaken = version === versionOf(local);
      if (isTaken) known = [version];
      if (isTaken || known.includes(version)) revision = server.revision;
    },
    schedule(newest) {
      changeTo(newest);
      saves.schedule();
    },
    hold(newest) {
      changeTo(newest);
      saves.cancel();
      keepEditsSoon();
    },
    flush: saves.flush,
    leave(withAdditions = (content) => content) {
      if (!build) return;
      const content = build();
      build = () => withAdditions(content);
      keep(content);
      void saves.flush();
    },
    discard() {
      saves.cancel();
      forget();
    },
    revision: () => revision,
    editedAt: () => edited.at,
    state: saves.state,
    subscribe: saves.subscribe,
  };

  return {
    saver,
    use(newest) {
      options = newest;
    },
  };
}
