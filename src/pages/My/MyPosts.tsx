/*
 * Lists the user's posts and lets the user delete them. Each row gets a delete button that only
 * remembers the post's id; the confirm dialog opens from that id, and confirming sends the
 * request. The list belongs to the parent, so a deleted post leaves the screen through the update
 * callback.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Link } from 'react-router';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import type { PostMarks, UpdatePosts } from '@/features/feed/usePostMarks';
import { ProfilePosts } from '@/features/profile/ProfilePosts';
import { errorText } from '@/services/api/errorText';
import { errorStatus } from '@/services/api/replies';
import { deletePost } from '@/services/social/postPublishing';
import type { UserPost } from '@/services/social/posts';
import './MyPosts.css';

interface MyPostsProps {
  posts: readonly UserPost[];
  startIndex: number;
  marks: PostMarks;
  onUpdate: UpdatePosts;
  loadMore: (() => Promise<void>) | undefined;
}

/** All posts of the user, including those that nobody else can see. */
export function MyPosts({ posts, startIndex, marks, onUpdate, loadMore }: MyPostsProps) {
  const { t } = useTranslation('my');
  // The id of the post awaiting confirmation. Null keeps the dialog closed.
  const [doomedId, setDoomedId] = useState<string | null>(null);

  // The dialog closes before the request starts, so the same question can't be confirmed twice.
  // Any error but a 404 is shown and returns early, which leaves the post in the list.
  async function remove(postId: string): Promise<void> {
    setDoomedId(null);
    try {
      await deletePost(postId);
    } catch (error) {
      // The post is deleted already: the answer to an earlier attempt was lost.
      if (errorStatus(error) !== 404) return window.alert(errorText(error, t('action_failed')));
    }
    // Filters the list as it is when the update runs, not the posts prop captured before the
    // request.
    onUpdate((list) => list.filter(({ id }) => id !== postId));
  }

  // The id can be asserted as non-null on confirm because the dialog is open only while there is
  // one.
  return (
    <>
      <ProfilePosts
        kind="posts"
        posts={posts}
        startIndex={startIndex}
        emptyText={t('empty_posts')}
        marks={marks}
        loadMore={loadMore}
        rightAction={({ id, visibility, post_type }) => (
          <div className="my-post-actions">
            {visibility === 'private' && <span>{t('work_status_private')}</span>}
            {post_type === 'proposal' && <Link to={`/proposal/${id}`}>{t('post_proposal')}</Link>}
            <button type="button" onClick={() => setDoomedId(id)}>
              {t('post_delete')}
            </button>
          </div>
        )}
      />
      <ConfirmDialog
        open={doomedId !== null}
        danger
        title={t('post_delete_title')}
        message={t('post_delete_message')}
        onCancel={() => setDoomedId(null)}
        onConfirm={() => void remove(doomedId!)}
      />
    </>
  );
}
