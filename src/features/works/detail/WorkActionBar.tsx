/*
 * The bar at the bottom of a work's page, with the comment field, like, collect and share. Counts,
 * states and handlers come from the `page` object, and showing the comments is left to the caller;
 * the bar itself only remembers whether the share sheet is open. The comment field is a button
 * that does the same as the comment action, so both are enabled and disabled together.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { HeartIcon, StarIcon } from '@/components/media/markIcons';
import { ShareSheet } from '@/components/share/ShareSheet/ShareSheet';
import { BubbleIcon, ShareIcon } from '../icons';
import { formatWorkCount } from '../model/counts';
import type { WorkNamespace, WorkPage } from './useWorkPage';
import './WorkActionBar.css';

const ICON_PX = 22;

interface WorkActionBarProps {
  page: WorkPage;
  namespace: WorkNamespace;
  onShowComments: () => void;
}

export function WorkActionBar({ page, namespace, onShowComments }: WorkActionBarProps) {
  const { t } = useTranslation(namespace);
  // The sheet stays mounted and is opened through this flag. It gets `canShare` too, since that
  // can change while the sheet is open.
  const [shareOpen, setShareOpen] = useState(false);
  // `work` is undefined until one is known. Like and collect are disabled until then, and also
  // while a change is being saved, so a second press can't overlap the first.
  const { work, like, collect, commentsEnabled, canShare } = page;

  return (
    <footer className="work-action-bar" data-bottom-bar>
      <button
        type="button"
        className="work-comment-pill"
        disabled={!commentsEnabled}
        onClick={onShowComments}
      >
        {t(commentsEnabled ? 'commentPlaceholder' : 'commentsDisabledShort')}
      </button>
      <Action
        label={t('like')}
        className="work-action--like"
        count={like.count}
        pressed={like.active}
        disabled={like.isBusy || !work}
        onClick={like.toggle}
      >
        <HeartIcon filled={like.active} size={ICON_PX} />
      </Action>
      <Action
        label={t('comment')}
        count={page.commentCount}
        disabled={!commentsEnabled}
        onClick={onShowComments}
      >
        <BubbleIcon />
      </Action>
      <Action
        label={t('collect')}
        count={collect.count}
        pressed={collect.active}
        disabled={collect.isBusy || !work}
        onClick={collect.toggle}
      >
        <StarIcon filled={collect.active} size={ICON_PX} />
      </Action>
      <Action label={t('share')} disabled={!canShare} onClick={() => setShareOpen(true)}>
        <ShareIcon />
      </Action>
      <ShareSheet
        open={shareOpen}
        targetId={work?.id}
        canShare={canShare}
        onClose={() => setShareOpen(false)}
      />
    </footer>
  );
}

interface ActionProps {
  label: string;
  /** Replaces the label when it is above 0. */
  count?: number;
  className?: string;
  /**
   * Left undefined for comment and share, so that they have no `aria-pressed` and aren't announced
   * as toggles.
   */
  pressed?: boolean;
  disabled: boolean;
  onClick: () => void;
  children: ReactNode;
}

/**
 * `button` holds the remaining props, `disabled` and `onClick`. The label is also set as
 * `aria-label`, because the visible text may be just a number, which wouldn't tell a screen reader
 * what the button does.
 */
function Action({ label, count = 0, className = '', pressed, children, ...button }: ActionProps) {
  return (
    <button
      type="button"
      className={`work-action ${className}`}
      aria-label={label}
      aria-pressed={pressed}
      {...button}
    >
      {children}
      {formatWorkCount(count) || label}
    </button>
  );
}
