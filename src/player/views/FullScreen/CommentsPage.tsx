import { useTranslation } from 'react-i18next';
import { LongText } from '@/components/controls/LongText';
import { useLazyModule } from '@/lib/react/useLazyModule';
import { buildStyleTagList } from '@/services/music/musicStyles/tags';
import { isSameTrack } from '../../model/identity';
import { commentThreadKey, isThreadPending } from '../../model/shownTrack';
import type { Track } from '../../model/track';
import { usePlayerView } from '../viewContext';
import type { WorkIntroState } from './useWorkIntro';
import { WorkIntro } from './WorkIntro';
import './CommentsPage.css';

const loadComments = () => import('@/components/comments/ThreadComments/ThreadComments');

interface CommentsPageProps {
  intro: WorkIntroState;
  onCountChange(count: number): void;
  /** Called with the song while the user writes a comment on it, else with null. */
  onCommenting(track: Track | null): void;
}

export function CommentsPage({ intro, onCountChange, onCommenting }: CommentsPageProps) {
  const { t, i18n } = useTranslation('common');
  const { track } = intro;
  const { track: playing } = usePlayerView();
  const comments = useLazyModule(loadComments);
  const threadKey = commentThreadKey(track);
  const tags = track ? buildStyleTagList(track, i18n.language) : [];
  const prompt = track?.promptPublic ? track.prompt?.trim() : '';

  return (
    <div className="gmp-full-comments-page">
      <WorkIntro intro={intro} />
      {tags.length > 0 && (
        <section className="gmp-full-song-tags" aria-label={t('player.song_info_tags')}>
          {tags.map((tag) => (
            <span key={tag}>{tag}</span>
          ))}
        </section>
      )}
      {prompt && (
        <section className="gmp-full-work-prompt">
          <h3>{t('player.work_prompt')}</h3>
          <p data-text-selectable="true">
            <LongText text={prompt} />
          </p>
        </section>
      )}
      {!threadKey && !isThreadPending(track) && (
        <div className="gmp-full-empty">{t('player.comments_unavailable')}</div>
      )}
      {threadKey && comments && (
        <comments.ThreadComments
          threadType="song"
          threadKey={threadKey}
          title={track?.title}
          className="gmp-full-comments"
          inputClassName="gmp-comment-input"
          // While the user writes, the rest of the screen may already show the next song.
          subject={
            isSameTrack(track, playing) ? undefined : t('player.commenting_on', { title: track?.title })
          }
          onCountChange={onCountChange}
          onWritingChange={(isWriting) => onCommenting(isWriting ? track : null)}
        />
      )}
    </div>
  );
}
