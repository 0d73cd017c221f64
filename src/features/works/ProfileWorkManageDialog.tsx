import type { FormEvent } from 'react';
import { useTranslation } from 'react-i18next';
import { Switch } from '@/components/controls/Switch/Switch';
import { Dialog } from '@/components/overlays/Dialog';
import { useConflictQuestion } from '@/components/overlays/useConflictQuestion';
import { asText } from '@/lib/values';
import {
  type ProfileWork,
  type ProfileWorkChanges,
  readStoredWork,
  type WorkVisibility,
} from '@/services/works/profileWorks';
import { useKeptEdit } from '@/state/keptState';
import { BinIcon, DiskIcon } from './icons';
import { WORK_DESCRIPTION_MAX_LENGTH, WORK_PROMPT_MAX_LENGTH, WORK_TITLE_MAX_LENGTH } from './model/limits';
import { VisibilityField, WorkTextField } from './WorkFields';
import './ProfileWorkManageDialog.css';

export interface ProfileWorkManageDialogProps {
  /** Initialises the fields. */
  work: ProfileWork;
  busy?: boolean;
  /** Called with the work as it is stored now, because another device may have changed it. */
  onRead: (work: ProfileWork) => void;
  onClose: () => void;
  /**
   * Called with what the user has changed, because another device may have changed the rest. Resolves to whether the work
   * was saved. The typed texts are kept until then.
   */
  onSave: (changes: ProfileWorkChanges) => Promise<boolean>;
  /** Called after the user has confirmed. */
  onRemove: () => void;
}

const formOf = ({ title, description, visibility, metadata }: ProfileWork) => ({
  title: title ?? '',
  description: description ?? '',
  visibility: (visibility === 'private' ? 'private' : 'public') as WorkVisibility,
  publishPrompt: metadata?.prompt_public === true,
  prompt: asText(metadata?.prompt),
});

type Form = ReturnType<typeof formOf>;

function changesOf(form: Form, saved: Partial<Form>): ProfileWorkChanges {
  const [title, description, prompt] = [form.title.trim(), form.description.trim(), form.prompt.trim()];
  const { visibility, publishPrompt } = form;
  const isPromptChanged = publishPrompt !== saved.publishPrompt || (publishPrompt && prompt !== saved.prompt);
  return {
    ...(title !== saved.title && { title }),
    ...(description !== saved.description && { description }),
    ...(visibility !== saved.visibility && { visibility }),
    ...(isPromptChanged && { publishPrompt, ...(publishPrompt && { prompt }) }),
  };
}

/** Each field is an edit of its own, because another device may have changed a different one. */
function useField<Name extends keyof Form>(workId: string, name: Name, saved: Form) {
  const [value, set, forget, edit] = useKeptEdit(`work:${workId}:${name}`, saved[name]);
  return { value, set, edit, discard: () => forget(), settle: () => forget(value) };
}

/**
 * The form with which owners edit a published work. It validates the fields; the caller sends the requests.
 */
export function ProfileWorkManageDialog({
  work,
  busy: isSending = false,
  onRead,
  onClose,
  onSave,
  onRemove,
}: ProfileWorkManageDialogProps) {
  const { t } = useTranslation('my');
  const saved = formOf(work);
  const fields = {
    title: useField(work.id, 'title', saved),
    description: useField(work.id, 'description', saved),
    visibility: useField(work.id, 'visibility', saved),
    publishPrompt: useField(work.id, 'publishPrompt', saved),
    prompt: useField(work.id, 'prompt', saved),
  };
  const form = Object.fromEntries(Object.entries(fields).map(([name, { value }]) => [name, value])) as Form;
  const { title, description, visibility, publishPrompt, prompt } = form;
  const isEdited =
    title.trim() !== (work.title ?? '') ||
    description.trim() !== (work.description ?? '') ||
    (publishPrompt && prompt.trim() !== asText(work.metadata?.prompt));

  function close(): void {
    // While saving, the typed texts are kept until that has succeeded.
    if (!busy) for (const { discard } of Object.values(fields)) discard();
    onClose();
  }

  async function save(): Promise<void> {
    const certain = Object.entries(saved).filter(([name]) => !fields[name as keyof Form].edit.wasSent);
    fields.visibility.edit.markSent();
    fields.publishPrompt.edit.markSent();
    if (!(await onSave(changesOf(form, Object.fromEntries(certain))))) return;
    for (const { settle } of Object.values(fields)) settle();
  }

  const [confirm, conflictQuestion, isSaving] = useConflictQuestion(
    {
      title: { ...fields.title.edit, label: t('work_manage_name') },
      description: { ...fields.description.edit, label: t('work_manage_description') },
      ...(publishPrompt && { prompt: { ...fields.prompt.edit, label: t('work_manage_prompt') } }),
    },
    save,
    async (isOpen) => {
      const stored = await readStoredWork(work.id);
      if (isOpen()) onRead(stored);
      return formOf(stored);
    },
  );
  const busy = isSending || isSaving;
  const canSave = !busy && title.trim() !== '' && (!publishPrompt || prompt.trim() !== '');

  function submit(event: FormEvent): void {
    event.preventDefault();
    if (canSave) confirm();
  }

  function remove(): void {
    if (window.confirm(t('work_manage_remove_confirm'))) onRemove();
  }

  return (
    <Dialog
      title={t('work_manage_title')}
      closeLabel={t('work_manage_close')}
      hasUnsavedText={!busy && isEdited}
      onClose={close}
    >
      <form className="work-manage-form" onSubmit={submit}>
        <div className="dialog-body">
          <WorkTextField
            label={t('work_manage_name')}
            maxLength={WORK_TITLE_MAX_LENGTH}
            value={title}
            disabled={busy}
            onChange={fields.title.set}
          />
          <WorkTextField
            label={t('work_manage_description')}
            maxLength={WORK_DESCRIPTION_MAX_LENGTH}
            rows={3}
            value={description}
            disabled={busy}
            onChange={fields.description.set}
          />
          <VisibilityField
            label={t('work_manage_visibility')}
            optionLabels={{ public: t('work_manage_public'), private: t('work_manage_private') }}
            value={visibility}
            disabled={busy}
            onChange={fields.visibility.set}
          />
          <Switch
            label={t('work_manage_prompt_public')}
            checked={publishPrompt}
            disabled={busy}
            onChange={fields.publishPrompt.set}
          />
          {publishPrompt && (
            <WorkTextField
              label={t('work_manage_prompt')}
              maxLength={WORK_PROMPT_MAX_LENGTH}
              rows={5}
              value={prompt}
              disabled={busy}
              onChange={fields.prompt.set}
            />
          )}
        </div>
        <div className="dialog-actions">
          <button
            type="button"
            className="button button--small work-manage-remove"
            disabled={busy}
            onClick={remove}
          >
            <BinIcon />
            {t('work_manage_remove')}
          </button>
          <button type="submit" className="button button--small button--primary" disabled={!canSave}>
            <DiskIcon />
            {t(busy ? 'work_manage_saving' : 'work_manage_save')}
          </button>
        </div>
      </form>
      {conflictQuestion}
    </Dialog>
  );
}
