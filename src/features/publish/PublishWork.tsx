/*
 * Lets the user choose something from the vault, fill in a form and publish it, on a page of its
 * own or in a dialog. The catalog holds the candidates, while `choice` refers to them by type and
 * id. The selected candidate is looked up again at each render, so a candidate that is replaced in
 * the catalog reaches the cover and the form without a further step. The close button, the dialog
 * and the page's layer share one question about unsaved changes.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLocation, useNavigate, useSearchParams } from 'react-router';
import { usePageBack } from '@/components/layout/usePageBack';
import { Dialog } from '@/components/overlays/Dialog';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { PlaylistSheet } from '@/features/playlists/PlaylistSheet';
import { MAX_PUBLISH_IMAGES } from '@/features/works/model/limits';
import { useLayer } from '@/lib/react/useLayer';
import { asRecord, type JsonRecord } from '@/lib/values';
import { toCandidate } from './candidates/catalog';
import { PublishForm } from './form/PublishForm';
import { SelectedCover } from './form/SelectedCover';
import { usePublishForm } from './form/usePublishForm';
import {
  type CandidateRef,
  candidateKey,
  knownCount,
  PUBLISH_TYPES,
  type PublishCandidate,
  type PublishType,
} from './model/candidate';
import { initialChoice, openEntry, select, tapTab, toggleImage } from './model/choice';
import { useCatalog } from './picker/useCatalog';
import { WorkPicker } from './picker/WorkPicker';
import './PublishWork.css';

const MODAL_CLASSES = { overlay: 'publish-overlay', panel: 'publish-work publish-work--modal' };
/**
 * Kept outside the component so that the playlist sheet gets the same array at every render.
 */
const NO_SAVED_MUSIC = [] as const;
/**
 * `onCreate` compares these with the whole `pathname`, so an entry must not carry a query or a
 * trailing slash.
 */
const CREATION_PATHS = {
  music: '/music-studio',
  playlist: '/archive',
  image: '/develop-image',
  mv: '/ai-mv-video',
};

export interface PublishWorkProps {
  mode?: 'page' | 'modal';
  /** These two replace the search parameters `type` and `source_id`. */
  initialType?: PublishType;
  initialSourceId?: string;
  /** The source as the vault holds it. It is shown before the lists have been read, however old it is. */
  initialItem?: object;
  onClose?: () => void;
  /** The candidate has the title and description that were submitted. */
  onPublished?: (candidate: PublishCandidate, reply: JsonRecord) => void;
}

/** Publishes a song, a playlist, a set of images or an MV of the vault as a work on the user's profile. */
export default function PublishWork({
  mode = 'page',
  initialType,
  initialSourceId,
  initialItem,
  onClose,
  onPublished,
}: PublishWorkProps) {
  const { t } = useTranslation('publishWork');
  const navigate = useNavigate();
  const leavePage = usePageBack('/my');
  const { pathname } = useLocation();
  const [query] = useSearchParams();
  // An unknown `type` in the address matches nothing and becomes undefined, as if none had been
  // given.
  const type = initialType ?? PUBLISH_TYPES.find((known) => known === query.get('type'));
  // `||` instead of `??`, so that an empty id falls through to the address, and an empty
  // `source_id` there becomes undefined.
  const sourceId = initialSourceId || query.get('source_id') || undefined;

  // Built once, at the first render: a later change of `initialItem` has no effect. The first
  // choice and the catalog get the same object.
  const [source] = useState(() => {
    const known = type && initialItem ? toCandidate(type, asRecord(initialItem)) : undefined;
    // The vault's own record of a song that was saved a moment ago doesn't name its file yet, so the lists decide.
    return known?.disabledReasonKey === 'disabled.music_source_missing' ? undefined : known;
  });
  // With a known source, the selection is there from the first render. Otherwise it waits for
  // `onEntry`.
  const [choice, setChoice] = useState(() => {
    const start = initialChoice(type);
    return source ? openEntry(start, { type: source.type, source }) : start;
  });
  const [openPlaylistId, setOpenPlaylistId] = useState<string | null>(null);
  const catalog = useCatalog({
    type,
    sourceId,
    source,
    // The entry can arrive after the user has chosen something else, so it is applied to the
    // latest choice, not to the one of this render.
    onEntry: (entry) => setChoice((now) => openEntry(now, entry)),
  });

  // Gives undefined while no loaded candidate matches. Callers must allow for that: the cover, for
  // example, leaves out such images by way of `flatMap`.
  const find = (ref: CandidateRef | null) =>
    catalog.candidates.find((candidate) => candidateKey(candidate) === candidateKey(ref));
  const findImage = (id: string) => find({ type: 'image', id });
  const selected = find(choice.selection);
  // The result is text or something falsy: the header compares it with '0' for the empty message
  // and shows no count if it is falsy.
  const available = knownCount(
    catalog.candidates.filter(({ selectable }) => selectable),
    PUBLISH_TYPES.some(catalog.isPartial),
  );

  const form = usePublishForm({
    selected,
    imageIds: choice.imageIds,
    // `sent` is spread last, so the submitted texts win over those the candidate had. The catalog
    // is told first, because the parent's callback may remove this component.
    onPublished(candidate, sent, reply) {
      const published = { ...candidate, ...sent };
      catalog.markPublished(published);
      onPublished?.(published, reply);
    },
  });

  function onTab(tapped: PublishType): void {
    catalog.resumePaging();
    setChoice(tapTab(choice, tapped));
  }

  // After a publication, a tap on an image begins a new set instead of extending the published
  // one. `toggleImage` answers with a new choice or with a message key. A key leaves the choice as
  // it was and only shows the error, with the limit filled in.
  function onSelectImage(id: string): void {
    const start = form.draft.published ? initialChoice('image') : choice;
    // A cover that isn't among the loaded candidates counts as not published.
    const outcome = toggleImage(start, id, (coverId) => findImage(coverId)?.meta.published === true);
    if (typeof outcome === 'string') {
      form.edit({ error: t(outcome, { count: MAX_PUBLISH_IMAGES }) });
    } else {
      if (form.draft.published) form.startAnew();
      else form.edit({ error: '' });
      setChoice(outcome);
    }
  }

  function onSelect(candidate: CandidateRef): void {
    if (candidate.type === 'image') onSelectImage(candidate.id);
    else setChoice(select(choice, candidate));
    if (candidate.type === 'playlist') setOpenPlaylistId(candidate.id);
  }

  // In a dialog, closing is up to the parent, so without `onClose` nothing happens.
  function close(): void {
    if (mode === 'modal') onClose?.();
    else leavePage();
  }

  // When changes are given up, `forgetKept` has to run before `close`, which may remove the form
  // along with this component.
  const [askAndClose, discardQuestion] = useDiscardQuestion(form.hasUnsavedChanges, () => {
    if (form.hasUnsavedChanges) form.forgetKept();
    close();
  });
  // Only the page needs this layer, and only while something could be lost. The dialog passes
  // `askAndClose` as its own `onClose`.
  useLayer(mode === 'page' && form.hasUnsavedChanges, askAndClose);

  function onCreate(created: PublishType): void {
    // Playlists are created in the vault. If the dialog is already over it, closing is enough.
    if (CREATION_PATHS[created] === pathname) close();
    else navigate(CREATION_PATHS[created]);
  }

  // Also serves as the sheet's `onOpenPublish`: the publishing form is already open, so closing
  // the sheet is enough.
  const closePlaylist = () => setOpenPlaylistId(null);
  const content = (
    <>
      <header className="publish-header">
        <div>
          <h1>{t('title')}</h1>
          {!catalog.loadError && (
            <p>
              {available === '0' ? t('count.empty') : available && t('count.available', { count: available })}
            </p>
          )}
        </div>
        <button
          type="button"
          className="icon-button dialog-close"
          aria-label={t('aria.close')}
          onClick={askAndClose}
        >
          ×
        </button>
      </header>
      <div className="publish-body">
        <WorkPicker
          isLocked={form.publishing}
          catalog={catalog}
          choice={choice}
          onTab={onTab}
          onSelect={onSelect}
          onCreate={onCreate}
        />
        <section className="publish-selected" aria-label={t('aria.selected_content')}>
          <SelectedCover
            selected={selected}
            images={choice.imageIds.flatMap((id) => findImage(id) ?? [])}
            previewIndex={choice.previewIndex}
            typedTitle={form.draft.title}
            onPreview={(previewIndex) => setChoice((now) => ({ ...now, previewIndex }))}
            onOpenPlaylist={setOpenPlaylistId}
          />
        </section>
        <PublishForm selected={selected} form={form} />
      </div>
      {discardQuestion}
      {openPlaylistId && (
        <PlaylistSheet
          playlistId={openPlaylistId}
          savedMusic={NO_SAVED_MUSIC}
          onClose={closePlaylist}
          onOpenPublish={closePlaylist}
        />
      )}
    </>
  );

  if (mode === 'page') return <main className="publish-work">{content}</main>;
  return (
    <Dialog label={t('title')} classNames={MODAL_CLASSES} closeOnBackdrop={false} onClose={askAndClose}>
      {content}
    </Dialog>
  );
}
