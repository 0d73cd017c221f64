/*
 * Brings audio into the mixer: stem groups are fetched and loaded, while vault songs and uploads
 * become the pending source that separation.ts works on. Because the user can choose again before
 * an answer arrives, group and song choices each have a latestOnly guard, and an answer that is no
 * longer the latest is dropped. Replacing the current mix goes through session.askToReplaceMix,
 * which asks first if there are edits. loadGroups fills the lists of the picker and is also called
 * when a separation is opened or a mix is finished.
 */
import { latestOnly } from '@/lib/async/latestOnly';
import { asRecord, asText, type JsonRecord } from '@/lib/values';
import { UnreadableFileError } from '@/services/api/failures';
import { acceptedReply, replyBody } from '@/services/api/replies';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { audioLabFetch, audioLabJson } from '@/services/music/audioLab';
import { authorizedApiFetch } from '@/services/music/audioTools';
import { UNTITLED_SONG } from '@/services/vault/model/musicItem';
import { normalizeGroup, type PendingSource, type SeparableSong, type StemGroup } from '../model/sources';
import { type MixerSession, mixerText } from './session';
import type { StemLoader } from './stemLoader';

async function fetchGroup(id: string): Promise<StemGroup> {
  const reply = await audioLabJson(`groups/${encodeURIComponent(id)}`);
  if (!Array.isArray(reply.stems)) throw new Error('The group lists no stems.');
  // The id comes first, so an id in the reply takes precedence and the requested one only fills a
  // gap.
  return normalizeGroup({ id, ...reply });
}

/**
 * Returns null for any failure, including a reply without a list, so that callers can tell it from
 * a list that is really empty.
 */
async function fetchItems(path: string, signal: AbortSignal): Promise<JsonRecord[] | null> {
  try {
    const { items } = await acceptedReply(await authorizedApiFetch(path, { signal }), { ok: 'true' });
    return Array.isArray(items) ? items.map(asRecord) : null;
  } catch {
    return null;
  }
}

/** Refreshes the picker. A list that can't be loaded keeps its entries. */
export async function loadGroups({ set, signal }: MixerSession): Promise<void> {
  set({ loadingLists: true, listsFailed: false });
  // fetchItems turns its failures into null, so one failing list doesn't discard the other.
  const [groups, songs] = await Promise.all([
    fetchItems('/api/audio-lab/groups', signal),
    fetchItems('/api/role/music/list', signal),
  ]);
  // Spreading null adds no field, which leaves the old entries in place. If only the songs fail,
  // the groups are still updated and listsFailed is true.
  set({
    loadingLists: false,
    listsFailed: !groups || !songs,
    ...(groups && { groups: groups.map(normalizeGroup) }),
    ...(songs && { vaultSongs: songs }),
  });
}

async function uploadAudio(file: File, signal: AbortSignal): Promise<string> {
  const body = new FormData();
  body.append('file', file);
  const response = await audioLabFetch('upload', { method: 'POST', body, signal });
  // This status is turned into an error of its own, so that the message can speak of the file
  // rather than the request.
  if (response.status === 422) throw new UnreadableFileError();
  return asText((await replyBody(response)).audio_url);
}

export function createSources(session: MixerSession, loader: StemLoader) {
  const { get, set, signal } = session;
  // Two guards, because opening a group and choosing a song are independent: an upload goes on
  // while a group is being fetched.
  const groupChoice = latestOnly();
  const songChoice = latestOnly();
  // Starts with the restored group, so a link to the group that is already open doesn't load it
  // again over the user's edits.
  let linkedGroupId = get().group?.group_id ?? '';

  async function openGroup(id: string): Promise<void> {
    const isLatest = groupChoice.begin();
    set({ showGroupPicker: false });
    // A failure becomes null and ends up in unreadGroupId, from which the source card offers a
    // retry.
    const group = await fetchGroup(id).catch(() => null);
    if (!isLatest()) return;
    set({ unreadGroupId: group ? '' : id });
    if (group) session.askToReplaceMix(() => void loader.loadStems(group));
  }

  // Ending the song choice makes a running upload obsolete. Its handler then returns early without
  // touching the state, so uploading has to be reset here.
  function setPendingSource(pendingSource: PendingSource | null): void {
    songChoice.end();
    set({ pendingSource, uploading: false, sepStatus: '', unreadGroupId: '' });
  }

  return {
    openGroup,

    openOffer: () =>
      session.askToReplaceMix(() => {
        // Read only after the user has agreed, and before the next line clears it. If the user
        // declines, the offer stays.
        const { offeredGroup } = get();
        set({ offeredGroup: null, sepStatus: '' });
        if (offeredGroup) void loader.loadStems(offeredGroup);
      }),

    /**
     * Opens the group of a link only once: later its mix, perhaps edited, is restored, and a reset
     * doesn't reopen it.
     */
    openLinkedGroup(id: string): void {
      if (!id || id === linkedGroupId) return;
      linkedGroupId = id;
      void openGroup(id);
    },

    openPicker(): void {
      set({ showGroupPicker: true });
      void loadGroups(session);
    },

    chooseSongForSeparation({ id, title, audio_url }: SeparableSong): void {
      set({ showGroupPicker: false });
      setPendingSource({ sourceUrl: audio_url, title, from: 'library', sourceItemId: id });
    },

    // Uploads a file and makes it the pending source. An error and a reply without an address both
    // leave sourceUrl empty and end with a message, while an earlier pending source stays.
    async handleUpload(file: File): Promise<void> {
      const isLatest = songChoice.begin();
      set({ uploading: true, sepStatus: mixerText('sep_uploading') });
      let sourceUrl = '';
      let problem = mixerText('err_sep');
      try {
        sourceUrl = await uploadAudio(file, signal);
      } catch (error) {
        problem = friendlyErrorMessage(error, problem);
      }
      // Must be checked before setPendingSource, which ends the choice. A newer upload, a chosen
      // song or a cancel has already set the state by now.
      if (!isLatest()) return;
      if (!sourceUrl) return set({ uploading: false, sepStatus: problem });
      // The title is the file name without its last extension: "my.song.mp3" gives "my.song",
      // while ".mp3" leaves nothing and gets the title for untitled songs.
      setPendingSource({
        sourceUrl,
        title: file.name.replace(/\.[^.]*$/, '') || UNTITLED_SONG,
        from: 'upload',
      });
    },

    cancelPending(): void {
      // A running separation keeps its source, which show clears once the stems are saved or the
      // vault is full.
      if (!get().separating) setPendingSource(null);
    },

    /** Ignores pending answers. */
    cancel(): void {
      // The requests themselves go on; only their answers are ignored.
      groupChoice.end();
      songChoice.end();
    },
  };
}
