/*
 * Runs the guardian chat page for a signed-in user and shows a sign-in prompt to others. The page
 * has three views, preset questions, history and chat, and the mode kept in the chat session
 * decides which one is drawn. Questions from the bubbles and text from the composer go through the
 * same send function. The composer stays mounted below all three views, and its mode button moves
 * between them.
 */
import { useTranslation } from 'react-i18next';
import { FabToast } from '@/components/overlays/FabToast/FabToast';
import { ChatComposer } from '@/features/roleChat/ChatComposer/ChatComposer';
import { ChatHistory } from '@/features/roleChat/ChatHistory/ChatHistory';
import { ChatMessages } from '@/features/roleChat/ChatMessages/ChatMessages';
import { CrystalMenu } from '@/features/roleChat/CrystalMenu/CrystalMenu';
import { SignInPrompt } from '@/features/roleChat/SignInPrompt/SignInPrompt';
import { type ChatProtocol, closeConversation, STANDARD_PROTOCOL } from '@/features/roleChat/turn';
import { useRoleChat } from '@/features/roleChat/useRoleChat';
import { useToast } from '@/lib/react/useToast';
import type { ChatHistoryEntry } from '@/services/insight/chatHistory';
import { useAuth } from '@/state/auth';
import { type ChatSessionState, useChatSession } from '@/state/chatSession';
import { GuardianShieldCanvas } from './GuardianShieldCanvas';
import { QuestionBubbleSphere } from './QuestionBubbleSphere';
import { useQuestionSet } from './useQuestionSet';
import './Guardian.css';

const TOAST_MS = 2000;

/**
 * Keeps the standard protocol and replaces just the two hooks that log.
 */
const PROTOCOL: ChatProtocol = {
  ...STANDARD_PROTOCOL,
  // A response body can be read once, so the text is taken only from a failed response; the body
  // of a successful one is left unread here.
  async onResponse(response) {
    console.info('Chat request via BFF:', response.url);
    if (!response.ok) console.error('API error response:', await response.text());
  },
  onError: (error) => console.error('Dify API error:', error),
};

/**
 * Takes the session as a prop because the parent has already ruled out a missing one, so the hooks
 * below can rely on it.
 */
function GuardianChat({ chat }: { chat: ChatSessionState }) {
  const { t } = useTranslation('guardian');
  // The view lives in the session and not in local state, so whatever else holds the session can
  // read or change it.
  const { guardianState: mode, setGuardianState: setMode } = chat;
  const { toast, show } = useToast(TOAST_MS);
  const questions = useQuestionSet();
  const texts = {
    noLogin: t('login_required'),
    nothingCame: t('response_on_the_way'),
    failure: t('guardian_unavailable'),
  };
  // Neither the bubbles nor the composer changes the view when it sends; that is left to the
  // callback passed last.
  const { send, retry } = useRoleChat(chat, { roleId: 'guardian', texts, protocol: PROTOCOL }, () =>
    setMode('chat'),
  );

  // The button leads from the preset view to the history, and from the history or the chat back to
  // the preset view. Leaving the chat also closes the conversation, which the other two moves
  // leave alone.
  function switchMode(): void {
    if (mode === 'chat') closeConversation(chat);
    setMode(mode === 'preset' ? 'history' : 'preset');
  }

  // Hands the chosen entry to the session and then shows the chat, which draws from that same
  // session.
  function open(entry: ChatHistoryEntry): void {
    chat.openConversation(entry);
    setMode('chat');
  }

  return (
    <main className="guardian-page">
      {mode === 'preset' && (
        <section className="guardian-preset">
          <GuardianShieldCanvas />
          <h1>{t('guardian_title')}</h1>
          <p>{t('guardian_subtitle')}</p>
          <QuestionBubbleSphere items={questions} onSelect={send} />
        </section>
      )}
      {mode === 'history' && (
        <ChatHistory
          entries={chat.chatHistories}
          texts={{
            title: t('history_title'),
            empty: t('no_history'),
            messageCount: (count) => t('message_count', { count }),
          }}
          onOpen={open}
        />
      )}
      {mode === 'chat' && (
        <ChatMessages
          chat={chat}
          speaker="✦ GUARDIAN"
          retryLabel={t('connection_lost_retry')}
          onRetry={retry}
        />
      )}
      <ChatComposer
        draftKey="guardian"
        placeholder={t('input_placeholder')}
        isBusy={chat.isLoading}
        onSend={send}
        modeButton={{
          icon: mode === 'preset' ? 'history' : 'back',
          label: t(mode === 'preset' ? 'history_button' : 'back_button'),
          onClick: switchMode,
        }}
      >
        <CrystalMenu
          current="guardian"
          ziweiTip={t('ziwei_coming_soon')}
          comingSoonTip={t('feature_coming_soon')}
          onTip={show}
        />
      </ChatComposer>
      <FabToast toast={toast} className="guardian-toast" />
    </main>
  );
}

/**
 * Both the user and the session must be there before the chat is mounted. The check sits in this
 * outer component so that the inner one can call its hooks unconditionally.
 */
export default function Guardian() {
  const { t } = useTranslation('guardian');
  const { user } = useAuth();
  const chat = useChatSession();
  return user && chat ? (
    <GuardianChat chat={chat} />
  ) : (
    <SignInPrompt text={t('login_to_start')} action={t('go_login')} />
  );
}
