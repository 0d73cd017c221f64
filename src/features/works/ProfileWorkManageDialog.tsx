import { type FormEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Switch } from '@/components/controls/Switch/Switch';
import { Dialog } from '@/components/overlays/Dialog';
import { asText } from '@/lib/values';
import type { ProfileWork, WorkVisibility } from '@/services/works/profileWorks';
import { BinIcon, DiskIcon } from './icons';
import { WORK_DESCRIPTION_MAX_LENGTH, WORK_PROMPT_MAX_LENGTH, WORK_TITLE_MAX_LENGTH } from './model/limits';
import { VisibilityField, WorkTextField } from './WorkFields';
import './ProfileWorkManageDialog.css';

export interface ProfileWorkManageInput {
  title: string;
  description: string;
  visibility: WorkVisibility;
  publishPrompt: boolean;
  /** Only when it is published. */
  prompt?: string;
}

export interface ProfileWorkManageDialogProps {
  /** Fills the fields once; later changes of it leave them as typed. */
  work: ProfileWork;
  busy?: boolean;
  onClose: () => void;
  onSave: (input: ProfileWorkManageInput) => void;
  /** After the user has confirmed. */
  onRemove: () => void;
}

/** The owner's form for a published work. It edits and validates; the requests are the caller's. */
export function ProfileWorkManageDialog({
  work,
  busy = false,
  onClose,
  onSave,
  onRemove,
}: ProfileWorkManageDialogProps) {
  const { t } = useTranslation('my');
  const [title, setTitle] = useState(work.title ?? '');
  const [description, setDescription] = useState(work.description ?? '');
  const [visibility, setVisibility] = useState<WorkVisibility>(
    work.visibility === 'private' ? 'private' : 'public',
  );
  const [publishPrompt, setPublishPrompt] = useState(work.metadata?.prompt_public === true);
  const [prompt, setPrompt] = useState(asText(work.metadata?.prompt));
  const isEdited =
    title.trim() !== (work.title ?? '') ||
    description.trim() !== (work.description ?? '') ||
    (publishPrompt && prompt.trim() !== asText(work.metadata?.prompt));
  const canSave = !busy && title.trim() !== '' && (!publishPrompt || prompt.trim() !== '');

  function submit(event: FormEvent): void {
    event.preventDefault();
    if (!canSave) return;
    onSave({
      title: title.trim(),
      description: description.trim(),
      visibility,
      publishPrompt,
      ...(publishPrompt && { prompt: prompt.trim() }),
    });
  }

  function remove(): void {
    if (window.confirm(t('work_manage_remove_confirm'))) onRemove();
  }

  return (
    <Dialog
      title={t('work_manage_title')}
      closeLabel={t('work_manage_close')}
      hasUnsavedText={!busy && isEdited}
      onClose={onClose}
    >
      <form className="work-manage-form" onSubmit={submit}>
        <div className="dialog-body">
          <WorkTextField
            label={t('work_manage_name')}
            maxLength={WORK_TITLE_MAX_LENGTH}
            value={title}
            disabled={busy}
            onChange={setTitle}
          />
          <WorkTextField
            label={t('work_manage_description')}
            maxLength={WORK_DESCRIPTION_MAX_LENGTH}
            rows={3}
            value={description}
            disabled={busy}
            onChange={setDescription}
          />
          <VisibilityField
            label={t('work_manage_visibility')}
            optionLabels={{ public: t('work_manage_public'), private: t('work_manage_private') }}
            value={visibility}
            disabled={busy}
            onChange={setVisibility}
          />
          <Switch
            label={t('work_manage_prompt_public')}
            checked={publishPrompt}
            disabled={busy}
            onChange={setPublishPrompt}
          />
          {publishPrompt && (
            <WorkTextField
              label={t('work_manage_prompt')}
              maxLength={WORK_PROMPT_MAX_LENGTH}
              rows={5}
              value={prompt}
              disabled={busy}
              onChange={setPrompt}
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
    </Dialog>
  );
}
