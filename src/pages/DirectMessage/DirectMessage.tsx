import { useCallback, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate, useParams } from 'react-router';
import { LongText } from '@/components/controls/LongText';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { BouncingDots } from '@/components/layout/BouncingDots/BouncingDots';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { usePageBack } from '@/components/layout/usePageBack';
import { BackIcon } from '@/components/media/BackIcon';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { LineIcon } from '@/components/media/LineIcon';
import { UserAvatar } from '@/components/media/UserAvatar/UserAvatar';
import { ChatInputRow } from '@/features/chat/ChatInputRow';
import { ChatPane, ChatRow } from '@/features/chat/ChatPane';
import { HOUR_MS } from '@/features/chat/messages';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { readChatBackTarget } from '@/services/inbox/chatBackTarget';
import type { ChatMessage } from '@/services/social/directMessages';
import { type AccountProfile, useAuth } from '@/state/auth';
import { useDirectChat } from './useDirectChat';
import './DirectMessage.css';

const MORE_THAN_AN_HOUR_MS = HOUR_MS + 1;
const TALLEST_INPUT_PX = 100;

const NOTICES = {
  first_message: 'dm_first_message_notice',
  waiting: 'dm_waiting_for_reply',
  deleted: 'dm_partner_deleted',
} as const;

export default function DirectMessage() {
  const { friendId: threadId } = useParams();
  const { profile } = useAuth();
  if (!threadId || !profile) return null;
  return <Conversation key={`${threadId}:${profile.id}`} threadId={threadId} profile={profile} />;
}

function Conversation({ threadId, profile }: { threadId: string; profile: AccountProfile }) {
  const { t } = useTranslation('social');
  const navigate = useNavigate();
  const chat = useDirectChat(threadId, profile.id);
  const { other, sendState } = chat;
  const isWaiting = sendState === 'waiting';
  const isClosed = sendState === 'deleted' || !chat.exists;

  const leave = usePageBack(readChatBackTarget());
  const leavings = useLatestOnly();

  async function goBack(): Promise<void> {
    const isCurrent = leavings.begin();
    await chat.prepareLeaving();
    // A second tap, or the system's back, must not lead two pages back.
    if (isCurrent()) leave();
  }

  const renderMessage = useCallback(
    (message: ChatMessage) => {
      const isOwn = message.sender_id === profile.id;
      const sender = isOwn ? profile : other;
      return (
        <ChatRow
          tone={isOwn ? 'own' : 'other'}
          avatar={<UserAvatar avatarUrl={sender?.avatar_url} displayName={sender?.display_name} size={28} />}
        >
          <MessageContent message={message} />
        </ChatRow>
      );
    },
    [profile, other],
  );

  return (
    <div className="app dm-page">
      <header className="dm-header">
        <BackButton label={t('aria_back')} icon={<BackIcon size={18} />} onClick={goBack} />
        <UserAvatar
          avatarUrl={other?.avatar_url}
          displayName={other?.display_name}
          onClick={other?.id ? () => navigate(`/user/${encodeURIComponent(other.id)}`) : undefined}
        />
        <h1 className="dm-name">{other?.display_name || '…'}</h1>
      </header>
      <ChatPane
        messages={chat.messages}
        minPauseMs={MORE_THAN_AN_HOUR_MS}
        renderMessage={renderMessage}
        history={chat.history}
        loadEarlier={chat.loadEarlier}
        loadingNotice={<BouncingDots label={t('loading_content')} />}
        emptyNotice={<GlyphNotice>{t(chat.exists ? 'empty_dm' : 'dm_not_found')}</GlyphNotice>}
      />
      {sendState !== 'open' && (
        <p className="dm-notice" role="status" data-bottom-bar>
          {t(NOTICES[sendState])}
        </p>
      )}
      {/* What was typed before the other person left can still be copied. */}
      {(!isClosed || chat.draft) && (
        <ChatInputRow
          draft={chat.draft}
          placeholder={t(isWaiting ? 'dm_waiting_for_reply' : 'placeholder_dm')}
          maxHeightPx={TALLEST_INPUT_PX}
          disabled={isWaiting}
          canSend={!isWaiting && !isClosed && !chat.isSending}
          sendLabel={t('btn_send')}
          sendIcon={<LineIcon className="dm-icon" strokeWidth={2.2} path="M12 19V5M6 11l6-6 6 6" />}
          onChange={chat.setDraft}
          onSend={() => void chat.send(chat.draft.trimEnd())}
        />
      )}
    </div>
  );
}

function MessageContent({ message }: { message: ChatMessage }) {
  const { t } = useTranslation('social');
  const [hasFailed, setFailed] = useState(false);
  if (message.message_type === 'image' && message.attachment_url) {
    const name = t('alt_image_msg');
    if (hasFailed) return name;
    return (
      <CachedImage cacheKey="" src={message.attachment_url} alt={name} onError={() => setFailed(true)} />
    );
  }
  return <LongText text={message.is_recalled ? t('msg_recalled') : (message.body ?? '')} />;
}
