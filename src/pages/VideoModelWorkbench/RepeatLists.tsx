/*
 * Draws the lists of form entries that can be added, removed and edited in place: subjects and
 * keyframes. One generic list handles the counter, headings and buttons, while the two exported
 * lists supply limits, a factory and the fields of an entry. Edits travel as functions over the
 * current items, through `onChange` into the form's `change`, so one that finishes late keeps
 * newer edits.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { NumberInput, TextInput } from '@/features/mv/FormFields';
import { type ChangeForm, KEYFRAME_SECONDS, newKeyframe, newSubject, type ViduForm } from './model/form';
import { ViduAssetField } from './ViduAssetField';
import './RepeatLists.css';

interface RepeatListProps<Item> {
  label: string;
  /**
   * Part of the text keys `subject_index`, `remove_subject` and `add_subject`; another kind needs
   * the same three texts.
   */
  kind: 'subject' | 'keyframe';
  items: Item[];
  /**
   * The limits act through the buttons alone: an entry can be removed only above `min`, and one
   * can be added only below `max`.
   */
  min: number;
  max: number;
  /**
   * Each new item needs an id of its own, because the id is the React key and also how edits and
   * removals find their item.
   */
  create(): Item;
  onChange(update: (items: Item[]) => Item[]): void;
  /**
   * The `edit` passed in is already bound to the item, so the fields only say what changes.
   */
  children(item: Item, edit: (patch: (item: Item) => Partial<Item>) => void): ReactNode;
}

function RepeatList<Item extends { id: string }>(props: RepeatListProps<Item>) {
  const { label, kind, items, min, max, create, onChange, children } = props;
  const { t } = useTranslation('viduVideo');
  // Finds the item by id and not by position, so a late edit still hits the right one after an
  // earlier item was removed, and does nothing if its own item is gone. The patch is merged
  // shallowly: `{ name }` leaves `images` as it was.
  const edit = (id: string, patch: (item: Item) => Partial<Item>) =>
    onChange((held) => held.map((item) => (item.id === id ? { ...item, ...patch(item) } : item)));

  // Headings count from 1 by position, so removing the first of three renumbers the others to 1
  // and 2, while their keys stay the same.
  return (
    <section aria-label={label}>
      <div className="mv-form-label">
        {label} <small>{`${items.length}/${max}`}</small>
      </div>
      {items.map((item, index) => (
        <div key={item.id} className="vidu-repeat-item">
          <header>
            <h3>{t(`${kind}_index`, { index: index + 1 })}</h3>
            {items.length > min && (
              <button
                type="button"
                className="icon-button"
                title={t(`remove_${kind}`)}
                aria-label={t(`remove_${kind}`)}
                onClick={() => onChange((held) => held.filter(({ id }) => id !== item.id))}
              >
                ×
              </button>
            )}
          </header>
          <div className="mv-form-grid">{children(item, (patch) => edit(item.id, patch))}</div>
        </div>
      ))}
      {items.length < max && (
        <button type="button" className="vidu-add" onClick={() => onChange((held) => [...held, create()])}>
          + {t(`add_${kind}`)}
        </button>
      )}
    </section>
  );
}

interface ListProps {
  form: ViduForm;
  change: ChangeForm;
}

export function SubjectList({ form, change }: ListProps) {
  const { t } = useTranslation('viduVideo');
  return (
    <RepeatList
      label={t('reference_subjects')}
      kind="subject"
      items={form.subjects}
      min={1}
      max={7}
      create={newSubject}
      onChange={(update) => change(({ subjects }) => ({ subjects: update(subjects) }))}
    >
      {(subject, edit) => (
        <>
          <TextInput
            label={t('subject_name')}
            value={subject.name}
            maxLength={64}
            onChange={(name) => edit(() => ({ name }))}
          />
          <ViduAssetField
            label={t('subject_images')}
            mediaType="image"
            assets={subject.images}
            max={3}
            onChange={(update) => edit(({ images }) => ({ images: update(images) }))}
          />
        </>
      )}
    </RepeatList>
  );
}

export function KeyframeList({ form, change }: ListProps) {
  const { t } = useTranslation('viduVideo');
  // At two keyframes the remove buttons disappear. `images` is a list even though it holds one
  // picture at most, because `ViduAssetField` works on lists.
  return (
    <RepeatList
      label={t('keyframes')}
      kind="keyframe"
      items={form.keyframes}
      min={2}
      max={9}
      create={newKeyframe}
      onChange={(update) => change(({ keyframes }) => ({ keyframes: update(keyframes) }))}
    >
      {(frame, edit) => (
        <>
          <ViduAssetField
            label={t('keyframe_image')}
            mediaType="image"
            assets={frame.images}
            max={1}
            onChange={(update) => edit(({ images }) => ({ images: update(images) }))}
          />
          <TextInput
            label={t('prompt_label')}
            value={frame.prompt}
            rows={2}
            onChange={(prompt) => edit(() => ({ prompt }))}
          />
          <NumberInput
            label={t('duration_label')}
            value={frame.duration}
            {...KEYFRAME_SECONDS}
            onChange={(duration) => edit(() => ({ duration }))}
          />
        </>
      )}
    </RepeatList>
  );
}
