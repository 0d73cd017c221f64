import { useCallback, useState } from 'react';
import type { JsonRecord } from '@/lib/values';
import type { PublishedWork } from '../model/musicList';

type PublishType = 'music' | 'mv' | 'playlist';
/** With the vault's own `item`, the dialog needn't look for it first. */
export type OpenPublish = (type?: PublishType, sourceId?: string, item?: object) => void;

/**
 * The item to publish, as props for the publish dialog. `key` makes sure that each item gets a new dialog.
 */
export function usePublishTarget(onPublished: (work: PublishedWork, result: JsonRecord) => void) {
  const [target, setTarget] = useState<{ type?: PublishType; sourceId: string; item?: object } | null>(null);
  const openPublish = useCallback<OpenPublish>(
    (type, sourceId = '', item) => setTarget({ type, sourceId, item }),
    [],
  );
  const dialog = target && {
    key: `${target.type ?? 'none'}:${target.sourceId}`,
    props: {
      initialType: target.type,
      initialSourceId: target.sourceId,
      initialItem: target.item,
      onClose: () => setTarget(null),
      onPublished,
    },
  };
  return { openPublish, dialog };
}
