/*
 * Renders the posts of one tab from the state that useCircleHome returns. A failed feed takes
 * precedence, then an empty list, and only then come the posts. A pathfinder also gets an action
 * on the posts that toggles the featured mark through home.setFeatured. Nothing is stored here:
 * the changed mark comes back in through home.
 */
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { PopupMenu } from '@/components/controls/PopupMenu';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { PostList } from '@/features/feed/PostList';
import { errorText } from '@/services/api/errorText';
import type { UserPost } from '@/services/social/posts';
import type { CircleHomeState } from './useCircleHome';

interface CirclePostsProps {
  home: CircleHomeState;
  tab: 'moments' | 'featured';
  glyph: string;
  onFeatured: () => void;
}

export function CirclePosts({ home, tab, glyph, onFeatured }: CirclePostsProps) {
  const { t } = useTranslation('circles');
  const posts = home.posts[tab];

  // The new mark is the opposite of the one the post was rendered with. A post with
  // circle_featured false is sent as true and then reported through onFeatured; one with true is
  // sent as false, without that call. A failed request skips onFeatured as well.
  async function toggleFeatured({ id, circle_featured }: UserPost): Promise<void> {
    try {
      await home.setFeatured(id, !circle_featured);
      if (!circle_featured) onFeatured();
    } catch (error) {
      window.alert(errorText(error, t('home_operation_failed')));
    }
  }

  const unfeatureButton = (post: UserPost) => (
    <button
      type="button"
      className="icon-button circle-post-trigger is-featured"
      title={t('home_unfeature')}
      aria-label={t('home_unfeature')}
      onClick={() => toggleFeatured(post)}
    >
      ★
    </button>
  );

  const featureMenu = (post: UserPost) => (
    <PopupMenu
      className="circle-post-actions"
      menuClassName="circle-post-menu"
      trigger={{
        className: `icon-button circle-post-trigger ${post.circle_featured ? 'is-featured' : ''}`,
        title: t('home_menu_title'),
        'aria-label': t('home_menu_title'),
        children: post.circle_featured ? '★' : '⋮',
      }}
    >
      {(close) => (
        <button
          type="button"
          role="menuitem"
          className={post.circle_featured ? 'is-warning' : undefined}
          onClick={() => {
            close();
            // A failure ends in the alert inside toggleFeatured, so the promise can be dropped.
            void toggleFeatured(post);
          }}
        >
          {t(post.circle_featured ? 'home_unfeature' : 'home_feature')}
        </button>
      )}
    </PopupMenu>
  );

  // Must come before the length check: a feed that failed also gives empty lists, and would
  // otherwise look like a circle without posts.
  if (home.hasFeedFailed) return <LoadFailed onRetry={home.reload} />;
  if (posts.length === 0) {
    return (
      <GlyphNotice glyph={glyph} title={t(`home_empty_${tab}_title`)}>
        {t(`home_empty_${tab}_text`)}
      </GlyphNotice>
    );
  }
  // The featured tab holds marked posts only, so a single button that removes the mark is enough
  // there.
  const action = tab === 'featured' ? unfeatureButton : featureMenu;
  return (
    <PostList
      posts={posts}
      marks={home.marks}
      inCircle
      rightAction={home.isPathfinder ? action : undefined}
    />
  );
}
