import { type ComponentProps, useRef, useState } from 'react';
import { useLayer } from '@/lib/react/useLayer';
import { IMAGE_PROMPT_MAX_LENGTH } from '@/services/media/model/imageQueues';
import {
  appendPromptMention,
  findPromptMentionRange,
  type MentionRange,
  mentionOf,
  remapPromptReferenceMentions,
  replacePromptMention,
} from './model/mentions';

/** Editing a prompt that mentions references: the menu that "@" opens, and the ways to insert a mention. */
export function usePromptMentions(
  prompt: string,
  referenceCount: number,
  setPrompt: (prompt: string) => void,
) {
  const field = useRef<HTMLTextAreaElement>(null);
  const isComposing = useRef(false);
  const [range, setRange] = useState<MentionRange | null>(null);

  function followCaret(): void {
    const { value, selectionStart } = field.current!;
    const canMention = referenceCount > 0 && !isComposing.current;
    setRange(canMention ? findPromptMentionRange(value, selectionStart) : null);
  }

  useLayer(range !== null, () => setRange(null));

  function closeMenuAndFocus(caret: number): void {
    setRange(null);
    field.current?.focus();
    // The field holds the new text only after the next render.
    requestAnimationFrame(() => field.current?.setSelectionRange(caret, caret));
  }

  const fieldProps = {
    ref: field,
    value: prompt,
    onChange(event) {
      setPrompt(event.target.value);
      followCaret();
    },
    onClick: followCaret,
    onKeyUp: ({ key }) => (key === 'Escape' ? setRange(null) : followCaret()),
    onCompositionStart() {
      isComposing.current = true;
      setRange(null);
    },
    onCompositionEnd() {
      isComposing.current = false;
      followCaret();
    },
  } satisfies ComponentProps<'textarea'>;

  return {
    fieldProps,
    isMenuOpen: range !== null,

    /** Completes the mention that is being typed. */
    complete(index: number): void {
      if (!range) return;
      const mention = mentionOf(index);
      const completed = replacePromptMention(prompt, range, mention);
      if (completed.length > IMAGE_PROMPT_MAX_LENGTH) return;
      setPrompt(completed);
      closeMenuAndFocus(range.start + mention.length);
    },

    append(index: number): void {
      const appended = appendPromptMention(prompt, mentionOf(index));
      if (appended.length <= IMAGE_PROMPT_MAX_LENGTH) setPrompt(appended);
      closeMenuAndFocus(appended.length);
    },

    /** Call this when a reference is removed from the list. */
    forget(index: number): void {
      setPrompt(remapPromptReferenceMentions(prompt, index, referenceCount));
      setRange(null);
    },
  };
}

export type PromptMentions = ReturnType<typeof usePromptMentions>;
