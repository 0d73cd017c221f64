import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { Choice } from '@/components/controls/ChoicePills/ChoicePills';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchPostCategories, topicName } from '@/services/social/posts';
import { storedTopics } from './storedLists';

/** The feed's topics, reloaded for each `visit`; none while the feed isn't shown. */
export function useFeedTopics(visit: string | null) {
  const { t, i18n } = useTranslation('circles');
  const [categories, setCategories] = useState(() => storedTopics.read() ?? []);
  const { error, reload } = useLatestLoad(visit, async () => {
    const fresh = await fetchPostCategories().catch(
      logAndRethrow('[CommunityFeed] Failed to load categories:'),
    );
    storedTopics.write(fresh);
    setCategories(fresh);
  });

  const topics: Choice[] = categories.map((category) => ({
    id: category.slug,
    label: `${category.icon ?? ''} ${topicName(category, i18n.language)}`,
  }));
  return {
    choices: topics.length > 0 ? [{ id: 'all', label: t('feed_latest') }, ...topics] : [],
    onRetry: error && categories.length === 0 ? reload : undefined,
  };
}
