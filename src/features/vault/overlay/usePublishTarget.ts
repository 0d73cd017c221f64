import { useCallback, useState } from 'react';
import type { JsonRecord } from '@/lib/values';
import type { PublishedWork } from '../model/musicList';

type PublishType = 'music' | 'mv' | 'playlist';
export type OpenPublish = (type?: PublishType, sourceId?: string) => void;

/**
 * The item to publish, as props for the publish dialog. `key` makes sure that each item gets a new dialog.
 */
export function usePublishTarget(onPublished: (work: PublishedWork, result: JsonRecord) => void) {
  const [target, setTarget] = useState<{ type?: PublishType; sourceId: string } | null>(null);
  const openPublish = useCallback<OpenPublish>((type, sourceId = '') => setTarget({ type, sourceId }), []);
  const dialog = target && {
    key: `${target.type ?? 'none'}:${target.sourceId}`,
    props: {
      initialType: target.type,
      initialSourceId: target.sourceId,
      onClose: () => setTarget(null),
      onPublished,
    },
  };
  return { openPublish, dialog };
}
