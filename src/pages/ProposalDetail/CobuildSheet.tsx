/*
 * Shows the bottom sheet of a proposal in one of two shapes: a choice between two ways to take
 * part, or the form for the chosen way, coins or work. The parent holds the current step and is
 * asked to change it through onStep, while the amounts and the message stay in local state here.
 * The hooks run before the early return for the choice, so what was entered survives going back
 * and picking a way again.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { groupDigits } from './proposal';

export type CobuildStep = 'choice' | 'coin' | 'work';

/**
 * The const assertion keeps each way a literal type, so it fits CobuildStep in onStep and
 * completes translation keys such as cobuild_coin_label.
 */
const WAYS = [
  { way: 'coin', glyph: '✦' },
  { way: 'work', glyph: '🤝' },
] as const;
const PRESET_AMOUNTS = ['50', '100', '200', '500', '1000', '2000'];
const SAMPLE_BALANCE = 3280;

interface CobuildSheetProps {
  step: CobuildStep;
  onStep: (step: CobuildStep) => void;
  onConfirm: () => void;
}

/** A preview of co-building: nothing that is entered here is sent. */
export function CobuildSheet({ step, onStep, onConfirm }: CobuildSheetProps) {
  const { t } = useTranslation('social');
  // The initial value has to be one of PRESET_AMOUNTS, or no button would start out pressed.
  const [preset, setPreset] = useState('200');
  // Holds digits only, as the input strips the rest: "1a2" becomes "12". While something is typed
  // it wins over the preset in the confirm label, and no preset button shows as pressed.
  const [custom, setCustom] = useState('');
  const [message, setMessage] = useState('');

  // Clears the typed amount because it would otherwise still win: with 350 typed, pressing 100
  // empties custom and the confirm button shows 100.
  function choosePreset(amount: string): void {
    setPreset(amount);
    setCustom('');
  }

  if (step === 'choice') {
    return (
      <section className="cobuild-sheet" data-bottom-bar>
        <header className="cobuild-intro">
          <h2>{t('cobuild_title')}</h2>
          <small>{t('cobuild_subtitle')}</small>
        </header>
        <div className="proposal-pair">
          {WAYS.map(({ way, glyph }) => (
            <button key={way} type="button" className="cobuild-option" onClick={() => onStep(way)}>
              <b aria-hidden="true">{glyph}</b>
              {t(`cobuild_${way}_label`)}
              <small>{t(`cobuild_${way}_desc`)}</small>
            </button>
          ))}
        </div>
      </section>
    );
  }

  // The choice has returned above, so a false value here means work.
  const isCoin = step === 'coin';
  return (
    <section className="cobuild-sheet" data-bottom-bar>
      <header className="cobuild-head">
        <BackButton label={t('aria_back')} icon="‹" onClick={() => onStep('choice')} />
        <h2>{t(isCoin ? 'coin_select_title' : 'work_title')}</h2>
        {isCoin && <small>{t('coin_balance', { amount: groupDigits(SAMPLE_BALANCE) })}</small>}
      </header>
      {isCoin ? (
        <>
          <div className="cobuild-presets">
            {PRESET_AMOUNTS.map((amount) => (
              <button
                key={amount}
                type="button"
                className="cobuild-option"
                aria-pressed={amount === preset && !custom}
                onClick={() => choosePreset(amount)}
              >
                <b>{amount}</b>
                <small>{t('coin_label')}</small>
              </button>
            ))}
          </div>
          <label>
            <span className="field-label">{t('coin_custom_label')}</span>
            <input
              className="field"
              inputMode="numeric"
              placeholder={t('coin_custom_placeholder')}
              value={custom}
              onChange={(event) => setCustom(event.target.value.replace(/\D/g, ''))}
            />
          </label>
        </>
      ) : (
        <textarea
          className="field"
          rows={5}
          aria-label={t('work_title')}
          placeholder={t('work_placeholder')}
          value={message}
          onChange={(event) => setMessage(event.target.value)}
        />
      )}
      <button type="button" className="button button--primary" onClick={onConfirm}>
        {isCoin ? t('coin_confirm', { amount: custom || preset }) : t('work_submit')}
      </button>
    </section>
  );
}
