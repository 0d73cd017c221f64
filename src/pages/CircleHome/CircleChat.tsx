import { useCallback } from 'react';
import { useTranslation } from 'react-i18next';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { UserAvatar } from '@/components/media/UserAvatar/UserAvatar';
import { ChatInputRow } from '@/features/chat/ChatInputRow';
import { ChatPane, ChatRow } from '@/features/chat/ChatPane';
import { HOUR_MS } from '@/features/chat/messages';
import { useKeyboardOffset } from '@/lib/react/useKeyboardOffset';
import type { ChatMessage } from '@/services/social/directMessages';
import { useAuth } from '@/state/auth';
import type { CircleChatState } from './useCircleChat';

const TALLEST_INPUT_PX = 120;

export function CircleChat({ chat, creatorId }: { chat: CircleChatState; creatorId: string | undefined }) {
  const { t } = useTranslation('circles');
  const { profile } = useAuth();
  const spacing = useKeyboardOffset(true, { fromPx: 50, gapPx: 12 });

  const renderMessage = useCallback(
    ({ sender_id, sender, body }: ChatMessage) => {
      if (sender_id === profile?.id) {
        const ownName = profile.display_name || t('home_chat_self');
        return (
          <ChatRow tone="own" avatar={<UserAvatar avatarUrl={profile.avatar_url} displayName={ownName} />}>
            {body}
          </ChatRow>
        );
      }
      const name = sender?.display_name || t('home_unknown_user');
      const isPathfinder = sender_id === creatorId;
      return (
        <ChatRow
          tone={isPathfinder ? 'leader' : 'other'}
          avatar={<UserAvatar avatarUrl={sender?.avatar_url} displayName={name} />}
          sender={
            <>
              {name}
              {isPathfinder && <span className="circle-chat-badge">{t('home_pathfinder_badge')}</span>}
            </>
          }
        >
          {body}
        </ChatRow>
      );
    },
    [profile, creatorId, t],
  );

  return (
    <div className="circle-chat" style={{ paddingBottom: spacing }}>
      <ChatPane
        messages={chat.messages}
        minPauseMs={HOUR_MS}
        renderMessage={renderMessage}
        history={chat.history}
        loadEarlier={chat.loadEarlier}
        loadingNotice={<GlyphNotice glyph="◈">{t('loading')}</GlyphNotice>}
        emptyNotice={
          <GlyphNotice glyph="◈" title={t('home_empty_chat_title')}>
            {t('home_empty_chat_text')}
          </GlyphNotice>
        }
      />
      <ChatInputRow
        draft={chat.draft}
        placeholder={t('home_chat_placeholder')}
        maxHeightPx={TALLEST_INPUT_PX}
        canSend={chat.hasThread}
        sendLabel={t('home_send')}
        lead={
          <span className="circle-chat-plus" aria-hidden="true">
            +
          </span>
        }
        onChange={chat.setDraft}
        onSend={() => void chat.send(chat.draft.trim())}
      />
    </div>
  );
}
