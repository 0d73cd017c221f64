import { useParams } from 'react-router';
import { usePageBack } from '@/components/layout/usePageBack';
import { ChatComposer } from '@/features/roleChat/ChatComposer/ChatComposer';
import { ChatMessages } from '@/features/roleChat/ChatMessages/ChatMessages';
import { ChevronLeftIcon } from '@/features/roleChat/icons';
import { SignInPrompt } from '@/features/roleChat/SignInPrompt/SignInPrompt';
import type { ChatProtocol, TurnTexts } from '@/features/roleChat/turn';
import { useRoleChat } from '@/features/roleChat/useRoleChat';
import { useRoleInfo } from '@/features/roleChat/useRoleInfo';
import { ROLE_CHAT_FALLBACK_ROLES } from '@/services/insight/model/chatRoles';
import { useAuth } from '@/state/auth';
import { useConversation } from '@/state/conversation';
import './RoleChat.css';

const TEXTS: TurnTexts = {
  noLogin: '请先登录后再与角色对话',
  nothingCame: '…',
  failure: '连接暂时中断，请稍后重试',
};

const PROTOCOL: ChatProtocol = {
  inputs: {},
  hidesReasoning: false,
  headerLimitMs: 60_000,
  offersRetry: false,
  onError: (error) => console.error('RoleChat API error:', error),
};

/** A plain chat with the role of the route; nothing of it is saved. */
export default function RoleChat() {
  const goBack = usePageBack('/soul-archive');
  const { user } = useAuth();
  const { roleId = '' } = useParams();
  const role = useRoleInfo(roleId, ROLE_CHAT_FALLBACK_ROLES);
  const chat = useConversation();
  const { send } = useRoleChat(chat, { roleId, texts: TEXTS, protocol: PROTOCOL });
  if (!user) return <SignInPrompt text="请先登录以开始对话" action="去登录" />;

  return (
    <main className="plain-role-chat">
      <header>
        <button type="button" className="icon-button" aria-label="返回" onClick={goBack}>
          <ChevronLeftIcon />
        </button>
        <h1>{role.speaker}</h1>
      </header>
      {chat.currentMessages.length > 0 ? (
        <ChatMessages chat={chat} speaker={role.speaker} />
      ) : (
        <p className="plain-role-chat-hint">
          {role.loading ? '正在连接角色…' : `开始与 ${role.name} 对话吧`}
        </p>
      )}
      <ChatComposer
        placeholder={role.placeholder}
        sendLabel="发送"
        isBusy={chat.isLoading}
        onSend={send}
        sendsOnEnter
      />
    </main>
  );
}
