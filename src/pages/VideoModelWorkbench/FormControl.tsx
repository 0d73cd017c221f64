/*
 * Turns one entry of the control table into an input bound to the form field it names. Kinds with
 * a fixed layout return early; the others share a translated label and are told apart by the
 * switch. Edits leave as patches through `change`, so no value is held here between renders.
 */
import { useTranslation } from 'react-i18next';
import { ChoicePills } from '@/components/controls/ChoicePills/ChoicePills';
import { CheckInput, NumberInput, SelectInput, TextInput } from '@/features/mv/FormFields';
import type { ViduCapabilities } from '@/services/mv/model/vidu';
import type { Control, Option } from './model/controls';
import type { ChangeForm, ViduForm } from './model/form';
import { offeredRatios } from './model/rules';
import { KeyframeList, SubjectList } from './RepeatLists';
import { ViduAssetField } from './ViduAssetField';

interface FormControlProps {
  control: Control;
  form: ViduForm;
  capabilities: ViduCapabilities;
  change: ChangeForm;
}

/** Draws one control of the mode table. */
export function FormControl({ control, form, capabilities, change }: FormControlProps) {
  const { t } = useTranslation('viduVideo');
  // The patch has one computed key, so a control for `duration` sends `{ duration: 8 }`. As
  // `value` is unknown, nothing here checks its type; the match between kind and field rests on
  // the `Control` union.
  const onChange = (value: unknown) => change({ [control.field]: value });
  const optionText = ({ value, label, name }: Option) => (label ? t(label) : (name ?? value));

  // These three kinds have no `label` in their type, so they must return before `control.label` is
  // read below.
  if (control.kind === 'subjects') return <SubjectList form={form} change={change} />;
  if (control.kind === 'keyframes') return <KeyframeList form={form} change={change} />;
  if (control.kind === 'ratio') {
    const options = offeredRatios(form, capabilities).map((value) => ({ value }));
    return (
      <SelectInput
        half
        label={t('aspect_label')}
        value={form.aspectRatio}
        options={options}
        onChange={onChange}
      />
    );
  }

  const label = t(control.label);
  const common = { label, disabled: control.disabled, onChange };
  switch (control.kind) {
    case 'text': {
      const { field, maxLength, rows, counted, placeholder } = control;
      return (
        <TextInput
          {...common}
          {...{ maxLength, rows, counted }}
          value={form[field]}
          placeholder={placeholder && t(placeholder)}
        />
      );
    }
    case 'number': {
      const { field, min, max, step } = control;
      // The limits are only handed to the input; `ViduModeForm` compares the value with them again
      // before it allows an order.
      return <NumberInput {...common} {...{ min, max, step }} value={form[field]} />;
    }
    case 'check':
      return <CheckInput {...common} value={form[control.field]} />;
    case 'select': {
      const options = control.options.map((option) => ({ value: option.value, label: optionText(option) }));
      // Options with words need a whole row on a phone.
      const half = options.every((option) => option.label === option.value);
      // With the options `720p` and `1080p`, labels equal values and `half` is true. One option
      // whose text differs from its value makes it false.
      return <SelectInput {...common} half={half} value={form[control.field]} options={options} />;
    }
    case 'switch':
      return (
        <section aria-label={label}>
          <div className="mv-form-label">{label}</div>
          <ChoicePills
            choices={control.options.map((option) => ({ id: option.value, label: optionText(option) }))}
            chosen={form[control.field]}
            onChoose={onChange}
          />
        </section>
      );
    case 'checks': {
      const ticked = form[control.field];
      // Builds a new array and leaves the form's own untouched. A ticked value goes to the end:
      // `['a', 'b']` plus `c` gives `['a', 'b', 'c']`, and unticking `a` then leaves `['b', 'c']`.
      const toggle = (value: string, isOn: boolean) =>
        onChange(isOn ? [...ticked, value] : ticked.filter((other) => other !== value));
      return (
        <section aria-label={label}>
          <div className="mv-form-label">{label}</div>
          <div className="mv-form-grid">
            {control.options.map((option) => (
              <CheckInput
                key={option.value}
                label={optionText(option)}
                value={ticked.includes(option.value)}
                onChange={(isOn) => toggle(option.value, isOn)}
              />
            ))}
          </div>
        </section>
      );
    }
    case 'assets': {
      // The change below is a function of the latest form, not of this render's. An upload may
      // finish after other edits, and a list captured at its start would undo them.
      const { field, mediaType, max } = control;
      return (
        <ViduAssetField
          {...{ label, mediaType, max }}
          assets={form[field]}
          onChange={(update) => change((latest) => ({ [field]: update(latest[field]) }))}
        />
      );
    }
  }
}
