/*
 * Lays out a chat under a view of its subject and decides what fills the part above the composer:
 * the history, the guide or the messages. The conversation is looked up by historyKey and shared
 * with useRoleChat, which supplies send and retry. The composer stays mounted whichever content is
 * shown, so a template picked in the guide can be written into it through its handle. Whether the
 * history is open is the only state held here.
 */
import { type ReactNode, useRef, useState } from 'react';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { BackIcon } from '@/components/media/BackIcon';
import { useLayer } from '@/lib/react/useLayer';
import type { ChatHistoryEntry } from '@/services/insight/chatHistory';
import { useConversation } from '@/state/conversation';
import { ChatComposer, type ComposerHandle } from '../ChatComposer/ChatComposer';
import { ChatHistory, type HistoryTexts } from '../ChatHistory/ChatHistory';
import { ChatMessages } from '../ChatMessages/ChatMessages';
import { closeConversation, type TurnTexts } from '../turn';
import { useRoleChat } from '../useRoleChat';
import { ChatGuide, type Guide } from './ChatGuide';
import { SplitView } from './SplitView';
import './AnalysisChat.css';

interface AnalysisChatTexts extends TurnTexts {
  back: string;
  speaker: string;
  retry: string;
  placeholder: string;
  historyButton: string;
  history: HistoryTexts;
}

interface AnalysisChatProps {
  roleId: string;
  /**
   * Selects the conversation and also names the draft in the composer.
   */
  historyKey: string;
  texts: AnalysisChatTexts;
  /** Names the role of each answer, if the page's role can change. */
  speakerOf?: (roleId: string) => string;
  /** The subject of the chat, such as a chart. */
  upperView: ReactNode;
  /**
   * The share of the height that the upper view starts with; 50 if it isn't given.
   */
  initialSplitPercent?: number;
  guide?: Guide;
  /** The crystal menu. */
  menu?: ReactNode;
  /** Shown in the corner opposite the back button. */
  cornerControl?: ReactNode;
}

/** A full-screen chat below a view of its subject. */
export function AnalysisChat(props: AnalysisChatProps) {
  const {
    roleId,
    historyKey,
    texts,
    speakerOf,
    upperView,
    initialSplitPercent = 50,
    guide,
    menu,
    cornerControl,
  } = props;
  const chat = useConversation(historyKey);
  const composer = useRef<ComposerHandle>(null);
  const [showsHistory, setShowsHistory] = useState(false);
  // The callback hides the history, so that the messages come into view.
  const { send, retry } = useRoleChat(chat, { roleId, texts }, () => setShowsHistory(false));

  // The open history is registered as a layer that can be closed from outside this component.
  useLayer(showsHistory, () => setShowsHistory(false));

  // The conversation is closed only on the way into the history. Leaving the history with the same
  // button just hides it.
  function toggleHistory(): void {
    if (!showsHistory) closeConversation(chat);
    setShowsHistory(!showsHistory);
  }

  // The entry is opened and the history hidden in one handler, so React renders both changes
  // together.
  function open(entry: ChatHistoryEntry): void {
    chat.openConversation(entry);
    setShowsHistory(false);
  }

  // The order matters: an open history comes before everything else, and the guide shows only
  // while there are no messages. Without a guide, an empty conversation goes to ChatMessages.
  function content(): ReactNode {
    if (showsHistory) return <ChatHistory entries={chat.chatHistories} texts={texts.history} onOpen={open} />;
    if (guide && chat.currentMessages.length === 0) {
      // A picked template only fills the draft; the user can still edit it before sending.
      return <ChatGuide guide={guide} onPick={(template) => composer.current?.fill(template)} />;
    }
    return (
      <ChatMessages
        chat={chat}
        speaker={texts.speaker}
        speakerOf={speakerOf}
        retryLabel={texts.retry}
        onRetry={retry}
      />
    );
  }

  return (
    <main className="analysis-chat">
      <div className="analysis-chat-controls">
        <BackButton label={texts.back} icon={<BackIcon size={20} />} fallback="/soul-archive" />
        {cornerControl}
      </div>
      <SplitView upper={upperView} initialPercent={initialSplitPercent}>
        {content()}
        <ChatComposer
          ref={composer}
          draftKey={historyKey}
          placeholder={texts.placeholder}
          isBusy={chat.isLoading}
          onSend={send}
          modeButton={{
            icon: showsHistory ? 'back' : 'history',
            label: showsHistory ? texts.back : texts.historyButton,
            onClick: toggleHistory,
          }}
        >
          {menu}
        </ChatComposer>
      </SplitView>
    </main>
  );
}
