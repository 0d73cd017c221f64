import { type ChangeEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { usePageBack } from '@/components/layout/usePageBack';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { useLayer } from '@/lib/react/useLayer';
import { errorText } from '@/services/api/errorText';
import { repeatIfCut } from '@/services/api/failures';
import { createCircle } from '@/services/social/circleRequests';
import type { Circle } from '@/services/social/circles';
import { fetchCircleCategories } from '@/services/social/posts';
import { useKeptState } from '@/state/keptState';
import { TagEditor, type Tags, withTypedTag } from './TagEditor';
import './CircleCreate.css';

const VISIBILITIES = [
  { value: 'public', glyph: '🌐' },
  { value: 'private', glyph: '🔗' },
] as const;

const EMPTY_TEXTS = { name: '', slogan: '', description: '', categoryId: '' };

interface Form extends Record<keyof typeof EMPTY_TEXTS, string>, Tags {
  visibility: Circle['visibility'];
  /**
   * Made when the form is first sent, so that a repeat doesn't create a second circle. An edited form
   * is a new circle.
   */
  requestId?: string;
}

const EMPTY_FORM: Form = { ...EMPTY_TEXTS, tags: [], visibility: 'public' };

interface Notice {
  title: string;
  message: string;
  onClose?: () => void;
}

export default function CircleCreate() {
  const { t } = useTranslation('circles');
  const navigate = useNavigate();
  const [form, setForm, forget] = useKeptState('circle', EMPTY_FORM);
  const { tags, tag = '', visibility } = form;
  const edit = (changes: Partial<Form>) => setForm({ ...form, requestId: undefined, ...changes });
  const [isSubmitting, setSubmitting] = useState(false);
  const visit = useLatestOnly();
  const [notice, setNotice] = useState<Notice | null>(null);
  const { data: categories = [] } = useLatestLoad('categories', () =>
    fetchCircleCategories().catch(logAndRethrow('加载分类失败:')),
  );

  const hasText =
    !isSubmitting &&
    !notice &&
    [form.name, form.slogan, form.description, tag, ...tags].join('').trim() !== '';
  const goBack = usePageBack('/circles');
  const [leave, discardQuestion] = useDiscardQuestion(hasText, () => {
    // The form is kept until it has been sent successfully.
    if (!isSubmitting) forget();
    goBack();
  });
  useLayer(hasText, leave);

  const bind = (field: keyof typeof EMPTY_TEXTS) => ({
    className: 'field',
    value: form[field],
    onChange: (event: ChangeEvent<{ value: string }>) => edit({ [field]: event.target.value }),
  });

  const refuseTag = (reason: 'limit' | 'duplicate') =>
    setNotice({ title: t(`create_tag_${reason}`), message: t(`create_tag_${reason}_msg`) });

  async function submit(): Promise<void> {
    const name = form.name.trim();
    if (!name) return setNotice({ title: t('create_please_fill'), message: t('create_please_fill_name') });
    // A tag that was typed but not added yet is included.
    const withTyped = withTypedTag(form);
    if (withTyped === 'limit') return refuseTag(withTyped);
    const sent = { ...form, requestId: form.requestId ?? randomUuid() };
    setForm(sent);
    const isShown = visit.watch();
    const tell = (told: Notice) => (isShown() ? setNotice(told) : showPassingTip(told.title));
    setSubmitting(true);
    try {
      const circle = {
        client_request_id: sent.requestId,
        name,
        slogan: form.slogan.trim() || undefined,
        description: form.description.trim() || undefined,
        category_id: form.categoryId || categories[0]?.id,
        tags: withTyped === 'duplicate' ? tags : withTyped,
        visibility,
      };
      const id = await repeatIfCut(() => createCircle(circle));
      forget(sent);
      tell({
        title: t('create_success'),
        message: t('create_success_msg'),
        onClose: () => navigate(`/circle/${id}/home`, { replace: true }),
      });
    } catch (error) {
      tell({ title: t('create_failed'), message: errorText(error, t('create_failed')) });
    }
    setSubmitting(false);
  }

  return (
    <main className="circle-create">
      <BackButton onClick={leave}>{t('create_back')}</BackButton>
      <header className="circle-create-head">
        <h1>{t('create_title')}</h1>
        <p>{t('create_subtitle')}</p>
      </header>
      <label>
        <span className="field-label">{t('create_label_name')}</span>
        <input {...bind('name')} maxLength={24} placeholder={t('create_placeholder_name')} />
      </label>
      <label>
        <span className="field-label">{t('create_label_slogan')}</span>
        <input {...bind('slogan')} maxLength={50} placeholder={t('create_placeholder_slogan')} />
      </label>
      <label>
        <span className="field-label">{t('create_label_desc')}</span>
        <textarea
          {...bind('description')}
          rows={3}
          maxLength={500}
          placeholder={t('create_placeholder_desc')}
        />
      </label>
      <label>
        <span className="field-label">{t('create_label_category')}</span>
        <select {...bind('categoryId')}>
          {categories.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </select>
      </label>
      <TagEditor tags={tags} tag={tag} onChange={edit} onRefusal={refuseTag} />
      <fieldset className="circle-create-visibility">
        <legend className="field-label">{t('create_label_visibility')}</legend>
        {VISIBILITIES.map(({ value, glyph }) => (
          <button
            key={value}
            type="button"
            aria-pressed={value === visibility}
            onClick={() => edit({ visibility: value })}
          >
            <span aria-hidden="true">{glyph}</span>
            {t(`create_visibility_${value}`)}
            <small>{t(`create_visibility_${value}_desc`)}</small>
          </button>
        ))}
      </fieldset>
      <button type="button" className="button button--primary" disabled={isSubmitting} onClick={submit}>
        {t(isSubmitting ? 'create_submitting' : 'create_submit')}
      </button>
      {discardQuestion}
      {notice && (
        <NoticeDialog
          open
          title={notice.title}
          message={notice.message}
          onClose={() => {
            setNotice(null);
            notice.onClose?.();
          }}
        />
      )}
    </main>
  );
}
