/*
 * Shows the pro form's instrument card: a grid of known instruments, the user's custom ones, an
 * input to add more, and a free text about their roles. Known instruments are toggled in
 * selectedInsts through toggleSelection, whereas custom ones are added and removed by rules run
 * through edit with the kind 'inst'. The selection limit is applied twice, by disabling buttons
 * and again inside the toggle call.
 */
import { useTranslation } from 'react-i18next';
import { CustomChipInput } from '@/features/generation/stylePicker/CustomChipInput';
import { FormCard } from '@/features/generation/stylePicker/FormCard';
import { FormIcon, RemoveIcon } from '@/features/generation/stylePicker/icons';
import { optionLabel } from '@/features/generation/stylePicker/labels';
import { toggleSelection } from '@/features/generation/stylePicker/selection';
import {
  ANY_STYLE_VALUE,
  INSTRUMENT_KEYS,
  withoutAnySelection,
} from '@/services/music/musicStyles/vocabulary';
import { addCustomChip, MAX_INSTRUMENTS, removeCustomChip } from '../../form/edits';
import { MAX_INST_DESC_LENGTH, SECTION } from '../../form/form';
import { listSummary } from '../../form/summaries';
import { useActions, useField } from '../../store/hooks';
import { Group } from '../fields/Group';
import { CUSTOM_INSTRUMENT_ICON, INSTRUMENT_ICONS } from './instrumentIcons';
import { useCardFrame } from './useCardFrame';
import './InstrumentCard.css';

const ICON_PX = 26;

/**
 * The text is optional and limited only in length; it is stored as typed in instDesc, apart from
 * the selection.
 */
function InstrumentRoles() {
  const { t } = useTranslation('music');
  const { updateForm } = useActions();
  return (
    <Group label={t('inst_relation_label')} english="Instrument Roles" aside={t('optional_tag')}>
      <div className="vm-text-box">
        <textarea
          className="field"
          rows={5}
          aria-label={t('inst_relation_label')}
          placeholder={t('inst_relation_ph')}
          maxLength={MAX_INST_DESC_LENGTH}
          value={useField('instDesc')}
          onChange={(event) => updateForm({ instDesc: event.target.value })}
        />
      </div>
    </Group>
  );
}

export function InstrumentCard() {
  // The first namespace is the default for t. The second is needed for the remove button, whose
  // text is looked up with ns: 'common'.
  const { t, i18n } = useTranslation(['music', 'common']);
  const { edit, updateForm } = useActions();
  const selected = useField('selectedInsts');
  const customInsts = useField('customInsts');
  // The neutral value is not an instrument, so it takes no place in the limit or in the count
  // shown below the grid.
  const count = withoutAnySelection(selected).length;
  // Once the limit is reached, only instruments not yet chosen are blocked. With a limit of 3 and
  // three chosen, a fourth is disabled, but the three stay clickable so that one can be given up,
  // and the neutral value stays available too.
  const isBlocked = (key: string) =>
    count >= MAX_INSTRUMENTS && key !== ANY_STYLE_VALUE && !selected.includes(key);

  // An instrument without its own drawing gets the percussion icon, so a key added to the
  // vocabulary still renders. Custom entries use their text as React key and must therefore be
  // unique within customInsts.
  return (
    <FormCard
      {...useCardFrame('06', SECTION.instruments)}
      title={t('card_inst_title')}
      summary={listSummary(selected, i18n.language)}
    >
      <div className="vm-instruments">
        {[ANY_STYLE_VALUE, ...INSTRUMENT_KEYS].map((key) => (
          <button
            key={key}
            type="button"
            className="vm-instrument"
            aria-pressed={selected.includes(key)}
            disabled={isBlocked(key)}
            onClick={() => updateForm({ selectedInsts: toggleSelection(selected, key, MAX_INSTRUMENTS) })}
          >
            <FormIcon path={INSTRUMENT_ICONS[key] ?? INSTRUMENT_ICONS.inst_percussion!} size={ICON_PX} />
            {optionLabel(key, i18n.language)}
          </button>
        ))}
        {customInsts.map((text) => (
          <div key={text} className="vm-instrument vm-instrument--custom">
            <FormIcon path={CUSTOM_INSTRUMENT_ICON} size={ICON_PX} />
            {text}
            <button
              type="button"
              aria-label={`${t('btn.remove', { ns: 'common' })} ${text}`}
              onClick={() => edit(removeCustomChip, text, 'inst')}
            >
              <RemoveIcon />
            </button>
          </div>
        ))}
      </div>
      <Group label={t('inst_custom_label')} english="Custom Instrument">
        <div className="style-chips">
          <CustomChipInput
            label={t('inst_add')}
            placeholder={t('custom_ph_inst')}
            onAdd={(text) => edit(addCustomChip, text, 'inst')}
          />
        </div>
      </Group>
      <p className="style-hint">
        {t('inst_multi_hint')} ·{' '}
        <em>
          {count} / {MAX_INSTRUMENTS}
        </em>
      </p>
      <InstrumentRoles />
    </FormCard>
  );
}
