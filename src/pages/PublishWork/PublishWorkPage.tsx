/*
 * Renders the shared publishing feature in its page mode.
 */
import PublishWork from '@/features/publish/PublishWork';

export default function PublishWorkPage() {
  return <PublishWork mode="page" />;
}
