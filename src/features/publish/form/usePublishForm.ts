import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useSubmission } from '@/components/overlays/useSubmission';
import { WORK_DESCRIPTION_MAX_LENGTH, WORK_TITLE_MAX_LENGTH } from '@/features/works/model/limits';
import type { JsonRecord } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import { friendlyErrorMessage } from '@/services/membership/errors';
import type { WorkVisibility } from '@/services/works/profileWorks';
import {
  PublishedElsewhereError,
  publishImageWork,
  publishMusicWork,
  publishMvWork,
  publishPlaylistWork,
} from '@/services/works/publishing';
import { useKeptState } from '@/state/keptState';
import { candidateDisabledText } from '../candidates/display';
import { candidateKey, type PublishCandidate } from '../model/candidate';
import { collapseText, firstText } from '../model/text';

const PUBLISH_CALLS = {
  music: publishMusicWork,
  playlist: publishPlaylistWork,
  image: publishImageWork,
  mv: publishMvWork,
};

interface WorkTexts {
  title: string;
  description: string;
}

/** What outlives the page until it is published. */
interface KeptFields extends WorkTexts {
  visibility: WorkVisibility;
}

const NOTHING_CHANGED: Partial<KeptFields> = {};

interface Draft extends KeptFields {
  /** The key of the candidate that the values belong to. */
  key: string;
  offeredTitle: string;
  publishPrompt: boolean;
  recognizeLyrics: boolean;
  error: string;
  published: boolean;
  publishedElsewhere: boolean;
}

/**
 * A set of images has no title of its own. An exported MV may be numbered in the vault, and its public title is that of
 * its project.
 */
const titleFor = (candidate?: PublishCandidate): string =>
  !candidate || candidate.type === 'image' ? '' : firstText(candidate.meta.project_title, candidate.title);

/** All images of a work share one set of texts, whichever one is the cover. */
const draftKey = (candidate?: PublishCandidate): string =>
  candidate?.type === 'image' ? 'image' : candidateKey(candidate);

const draftFor = (candidate?: PublishCandidate): Draft => ({
  key: draftKey(candidate),
  offeredTitle: titleFor(candidate),
  title: titleFor(candidate),
  description: candidate?.description ?? '',
  visibility: 'public',
  publishPrompt: false,
  recognizeLyrics: false,
  error: '',
  published: false,
  publishedElsewhere: false,
});

interface FormOptions {
  selected?: PublishCandidate;
  imageIds: readonly string[];
  onPublished: (candidate: PublishCandidate, sent: WorkTexts, reply: JsonRecord) => void;
}

export type PublishFormState = ReturnType<typeof usePublishForm>;

export function usePublishForm({ selected, imageIds, onPublished }: FormOptions) {
  const { t } = useTranslation('publishWork');
  const key = draftKey(selected);
  const [kept, keep, forgetKept] = useKeptState(`publish:${key}`, NOTHING_CHANGED);
  const startDraft = (): Draft => ({ ...draftFor(selected), ...(selected && kept) });
  const [draft, setDraft] = useState(startDraft);

  if (draft.key !== key) setDraft(selected ? startDraft() : { ...draft, key });
  // The vault's own record is shown until the lists have been read, and another device may have renamed the item.
  else if (selected && !draft.published && draft.offeredTitle !== titleFor(selected)) {
    const { title, offeredTitle } = startDraft();
    setDraft({ ...draft, title, offeredTitle });
  }

  /** Has no effect once another candidate is selected, so that a late answer can't change its form. */
  const edit = (changes: Partial<Draft>) =>
    setDraft((now) => (now.key === key ? { ...now, ...changes } : now));

  const { isSubmitting: publishing, submit } = useSubmission(
    (error) => edit({ error }),
    (failure) =>
      failure instanceof PublishedElsewhereError
        ? t('error.published_elsewhere')
        : friendlyErrorMessage(failure, errorText(failure, t('error.publish_failed'))),
  );

  function editAndKeep(changes: Partial<KeptFields>): void {
    edit(changes);
    keep((earlier) => ({ ...earlier, ...changes }));
  }

  // The request for an MV has no prompt.
  const promptText = !selected || selected.type === 'mv' ? '' : selected.promptText;

  function refusal(candidate: PublishCandidate, title: string, description: string): string {
    if (!candidate.selectable) return candidateDisabledText(candidate, t) || t('error.cannot_publish');
    if (candidate.type === 'image' && candidate.meta.published === true) return t('disabled.published');
    if (!title) return t('error.title_required');
    if (title.length > WORK_TITLE_MAX_LENGTH) return t('error.title_too_long');
    return description.length > WORK_DESCRIPTION_MAX_LENGTH ? t('error.description_too_long') : '';
  }

  async function publishSelected(): Promise<void> {
    if (!selected || publishing || draft.published) return;
    const sent = { title: collapseText(draft.title), description: collapseText(draft.description) };
    const error = refusal(selected, sent.title, sent.description);
    edit({ error });
    if (error) return;

    await submit(async () => {
      const reply = await PUBLISH_CALLS[selected.type]({
        ...sent,
        itemId: selected.id,
        imageItemIds: [...imageIds],
        visibility: draft.visibility,
        publishPrompt: draft.publishPrompt && Boolean(promptText),
        autoRecognizeLyrics: draft.recognizeLyrics,
      }).catch((failure) => {
        edit({ publishedElsewhere: failure instanceof PublishedElsewhereError });
        throw failure;
      });
      forgetKept();
      onPublished(selected, sent, reply);
      edit({ published: true });
    });
  }

  const unedited = draftFor(selected);
  const isEdited = (['title', 'description', 'visibility'] as const).some(
    (field) => draft[field] !== unedited[field],
  );

  return {
    draft,
    /** While publishing, the changes are kept until that has succeeded. */
    hasUnsavedChanges: isEdited && !draft.published && !publishing,
    promptText,
    publishing,
    edit,
    editAndKeep,
    forgetKept,
    startAnew: () => setDraft(draftFor()),
    publishSelected,
  };
}
