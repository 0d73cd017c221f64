import { createContext, useContext } from 'react';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import type { EditorState } from '../model/editorState';
import type { Editor } from './editor';

export const EditorContext = createContext<Editor | null>(null);

export const useEditor = (): Editor => useContext(EditorContext)!;

export const useEditorState = <Slice>(select: (state: EditorState) => Slice): Slice =>
  useStore(useEditor().api, select);

/**
 * Renders again only when one of the named fields changes, so that most views don't render with the playhead.
 */
export function useEditorFields<Key extends keyof EditorState>(...keys: Key[]): Pick<EditorState, Key> {
  return useEditorState(
    useShallow((state) => Object.fromEntries(keys.map((key) => [key, state[key]])) as Pick<EditorState, Key>),
  );
}
