import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useSearchParams } from 'react-router';
import { useStore } from 'zustand';
import { ChoicePills } from '@/components/controls/ChoicePills/ChoicePills';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { usePageBack } from '@/components/layout/usePageBack';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useLayer } from '@/lib/react/useLayer';
import { fetchPostCategories, topicName } from '@/services/social/posts';
import { useAuth } from '@/state/auth';
import { dropPickedImages } from '@/state/pickedImages';
import { AuthorRow } from './AuthorRow';
import { type Draft, emptyDraft } from './draft';
import { ImagePicker } from './ImagePicker';
import { keptDrafts } from './keptDrafts';
import { usePublishing } from './usePublishing';
import './ComposePost.css';

const MODE_TEXTS = {
  circle: { title: 'title_circle_post', scope: 'label_circle_dynamic' },
  inspiration: { title: 'title_share_inspiration', scope: 'label_community_square' },
  proposal: { title: 'title_publish_proposal', scope: 'label_cobuild_proposal' },
} as const;

const PROPOSAL_TYPES = [
  { id: 'feature', glyph: '💡' },
  { id: 'tool', glyph: '🔧' },
  { id: 'activity', glyph: '🎉' },
  { id: 'other', glyph: '✦' },
] as const;

/** Writes an inspiration or a proposal; with a `circleId` in the query, a post of that circle. */
export default function ComposePost() {
  const { t, i18n } = useTranslation('social');
  const [query] = useSearchParams();
  const [circleId] = useState(query.get('circleId') ?? '');
  const goBack = usePageBack(circleId ? `/circle/${circleId}/home` : '/circles');
  const kept = keptDrafts(useAuth().user?.id ?? '');
  const keptDraft = useStore(kept, (drafts) => drafts[circleId]);
  const [blankDraft] = useState(() => emptyDraft(circleId ? 'circle' : 'inspiration'));
  const { status, published, error, publish, cancel } = usePublishing(circleId, goBack);
  const draft = published ?? keptDraft ?? blankDraft;
  const { mode, images = [] } = draft;
  const leaveWithoutDraft = () => {
    kept.setState({ [circleId]: undefined });
    dropPickedImages(images);
    goBack();
  };
  const isUploading = status === 'uploading';
  const isPublishing = status !== 'editing';
  const { data: categories = [] } = useLatestLoad(circleId ? null : 'categories', () =>
    fetchPostCategories().catch(logAndRethrow('[Compose]')),
  );
  const isWritten = images.length > 0 || (draft.text + draft.proposalTitle).trim() !== '';
  const hasUnsavedWork = !isPublishing && isWritten;
  const [close, discardQuestion] = useDiscardQuestion(hasUnsavedWork, leaveWithoutDraft);
  // Leaving during "sending" keeps the draft, in case the post doesn't arrive.
  const leave = { uploading: cancel, sending: goBack, editing: close }[status];
  useLayer(hasUnsavedWork || isUploading, leave);
  const keep = (changed: Draft) => kept.setState({ [circleId]: changed });
  const change = (changes: Partial<Draft>) => keep({ ...draft, requestId: undefined, ...changes });

  function send(): void {
    const sent = { ...draft, requestId: draft.requestId ?? randomUuid() };
    keep(sent);
    void publish(sent);
  }

  return (
    <div className="app compose-page">
      <header className="compose-header">
        <button type="button" className="icon-button" aria-label={t('aria_back')} onClick={leave}>
          ✕
        </button>
        <h1>{t(MODE_TEXTS[mode].title)}</h1>
        <button
          type="button"
          className="button button--small button--primary"
          disabled={isPublishing}
          onClick={send}
        >
          {t(isPublishing ? 'publishing' : 'publish_btn')}
        </button>
      </header>
      <ErrorLine text={error} className="compose-error" />
      {mode !== 'circle' && (
        <UnderlineTabs
          tabs={[
            { id: 'inspiration', label: t('btn_share_inspiration') },
            { id: 'proposal', label: t('btn_publish_proposal') },
          ]}
          active={mode}
          onSelect={(next) => change({ mode: next })}
        />
      )}

      <main className="compose-form">
        <AuthorRow draft={draft} scopeLabel={t(MODE_TEXTS[mode].scope)} onChange={change} />
        {mode === 'inspiration' && categories.length > 0 && (
          <section>
            <h2 className="field-label">{t('label_select_category')}</h2>
            <ChoicePills
              choices={categories.map((topic) => ({
                id: topic.id,
                label: `${topic.icon ?? ''} ${topicName(topic, i18n.language)}`,
              }))}
              chosen={draft.categoryId}
              onChoose={(categoryId) => change({ categoryId })}
            />
          </section>
        )}
        {mode === 'proposal' && (
          <>
            <ChoicePills
              choices={PROPOSAL_TYPES.map(({ id, glyph }) => ({
                id,
                label: `${glyph} ${t(`proposal_type_${id}`)}`,
              }))}
              chosen={draft.proposalType}
              onChoose={(proposalType) => change({ proposalType })}
            />
            <input
              className="field"
              placeholder={t('placeholder_proposal_title')}
              aria-label={t('placeholder_proposal_title')}
              value={draft.proposalTitle}
              onChange={(event) => change({ proposalTitle: event.target.value })}
            />
          </>
        )}
        <ImagePicker images={images} onChange={(picked) => change({ images: picked })} />
        <textarea
          className="field compose-text"
          dir="auto"
          placeholder={t(`placeholder_${mode}`)}
          aria-label={t(`placeholder_${mode}`)}
          value={draft.text}
          onChange={(event) => change({ text: event.target.value })}
        />
      </main>
      {discardQuestion}
    </div>
  );
}
