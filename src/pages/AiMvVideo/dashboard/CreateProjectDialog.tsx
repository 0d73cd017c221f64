import { type FormEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { Dialog } from '@/components/overlays/Dialog';
import { KickerTitle } from '@/features/mv/KickerTitle';
import { useKeptState } from '@/state/keptState';
import './CreateProjectDialog.css';

const MAX_NAME_LENGTH = 40;
const MAX_DESCRIPTION_LENGTH = 180;

interface CreateProjectDialogProps {
  /** Resolves to an error text, or to an empty text on success. */
  onCreate: (form: { name: string; description: string }) => Promise<string>;
  onClose: () => void;
}

export function CreateProjectDialog({ onCreate, onClose }: CreateProjectDialogProps) {
  const { t } = useTranslation('aiMvVideo');
  const [name, setName, forgetName] = useKeptState('mv-project-name', '');
  const [description, setDescription, forgetDescription] = useKeptState('mv-project-description', '');
  const [error, setError] = useState('');
  const [isSending, setSending] = useState(false);

  function close(): void {
    forgetName();
    forgetDescription();
    onClose();
  }

  async function submit(event: FormEvent): Promise<void> {
    event.preventDefault();
    setSending(true);
    const problem = await onCreate({ name, description });
    setSending(false);
    setError(problem);
    if (!problem) close();
  }

  return (
    <Dialog
      label={t('create_project_title')}
      title={<KickerTitle kicker={t('new_project')} title={t('create_project_title')} />}
      closeLabel={t('close')}
      hasUnsavedText={(name + description).trim() !== ''}
      onClose={close}
    >
      <form className="dialog-body ai-mv-create-form" onSubmit={submit}>
        <label>
          <span className="field-label">{t('project_name_label')}</span>
          <input
            className="field"
            value={name}
            maxLength={MAX_NAME_LENGTH}
            placeholder={t('project_name_placeholder')}
            onChange={(event) => setName(event.target.value)}
          />
        </label>
        <label>
          <span className="field-label">{t('project_description_label')}</span>
          <textarea
            className="field"
            rows={4}
            value={description}
            maxLength={MAX_DESCRIPTION_LENGTH}
            placeholder={t('project_description_placeholder')}
            onChange={(event) => setDescription(event.target.value)}
          />
        </label>
        <ErrorLine text={error} />
        <button type="submit" className="button button--primary" disabled={isSending}>
          {t(isSending ? 'creating_project' : 'create_project')}
        </button>
      </form>
    </Dialog>
  );
}
