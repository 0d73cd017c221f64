/*
 * Wires the shared role chat feature to a plain page. The role id from the route goes to the role
 * info, the chat hook and the draft key, while useConversation holds the messages that useRoleChat
 * and the message list both work with. An empty conversation shows the role's introduction in
 * place of the list, and a visitor who is not signed in gets a prompt instead of the chat.
 */
import { useTranslation } from 'react-i18next';
import { useParams } from 'react-router';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { BackIcon } from '@/components/media/BackIcon';
import { ChatComposer } from '@/features/roleChat/ChatComposer/ChatComposer';
import { ChatMessages } from '@/features/roleChat/ChatMessages/ChatMessages';
import { RoleIntro } from '@/features/roleChat/RoleIntro/RoleIntro';
import { SignInPrompt } from '@/features/roleChat/SignInPrompt/SignInPrompt';
import type { ChatProtocol } from '@/features/roleChat/turn';
import { useRoleChat } from '@/features/roleChat/useRoleChat';
import { useRoleInfo } from '@/features/roleChat/useRoleInfo';
import { ROLE_CHAT_FALLBACK_ROLES } from '@/services/insight/model/chatRoles';
import { useAuth } from '@/state/auth';
import { useConversation } from '@/state/conversation';
import './RoleChat.css';

/**
 * Kept outside the component so that each render passes the same object to useRoleChat.
 */
const PROTOCOL: ChatProtocol = {
  inputs: {},
  hidesReasoning: false,
  headerLimitMs: 60_000,
  offersRetry: false,
  onError: (error) => console.error('RoleChat API error:', error),
};

/** A plain chat with the role of the route; nothing of it is saved. */
export default function RoleChat() {
  const { t } = useTranslation('guardian');
  const { user } = useAuth();
  // The default keeps roleId a string for the hooks and the draft key when the route has no such
  // parameter.
  const { roleId = '' } = useParams();
  const role = useRoleInfo(roleId, ROLE_CHAT_FALLBACK_ROLES);
  const chat = useConversation();
  const texts = { noLogin: t('role_login_required'), nothingCame: '…', failure: t('role_interrupted') };
  const { send } = useRoleChat(chat, { roleId, texts, protocol: PROTOCOL });
  // Must stay below the hooks: React needs the same hooks in the same order on each render, also
  // when the user signs in or out while the page is open.
  if (!user) return <SignInPrompt text={t('login_to_start')} action={t('go_login')} />;

  return (
    <main className="plain-role-chat">
      <header>
        <BackButton label={t('back_button')} icon={<BackIcon size={20} />} fallback="/soul-archive" />
        <h1>{role.speaker}</h1>
      </header>
      {chat.currentMessages.length > 0 ? (
        <ChatMessages chat={chat} speaker={role.speaker} speakerOf={role.speakerOf} />
      ) : (
        <RoleIntro
          role={role}
          hint={role.loading ? t('role_connecting') : t('role_start', { name: role.name })}
        />
      )}
      <ChatComposer
        draftKey={`role:${roleId}`}
        placeholder={role.placeholder}
        isBusy={chat.isLoading}
        onSend={send}
        sendsOnEnter
      />
    </main>
  );
}
