/*
 * Shows a help button that opens a dialog explaining the mixer's controls, grouped as SECTIONS
 * lists them. The texts come from the stemMixer translations, and whether the dialog is open is
 * local state, so the mixer store isn't involved.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';
import './Guide.css';

/**
 * The names are parts of translation keys: 'tracks' gives help_tracks_title, and 'eq_low' gives
 * help_item_eq_low. A new entry therefore needs its text too, and the order here is the order on
 * screen.
 */
const SECTIONS = [
  { name: 'canvas', items: ['canvas', 'wave_style', 'zoom', 'edit_span', 'play', 'undo'] },
  {
    name: 'tracks',
    items: [
      'reorder',
      'include',
      'curves',
      'fold',
      'volume',
      'pitch',
      'pan',
      'eq_low',
      'eq_mid',
      'eq_high',
      'offset',
      'solo',
      'mute',
      'track_reset',
    ],
  },
  { name: 'export', items: ['export', 'reset'] },
] as const;

/** Every item begins with its control's name and a colon. */
function GuideItem({ text }: { text: string }) {
  // Accepts the ASCII and the full-width colon. For "Volume: drag" the search gives 6, so the
  // first 7 characters, "Volume:", are bold. Without a colon, -1 + 1 is 0 and the whole text stays
  // plain.
  const nameEnd = text.search(/[:：]/) + 1;
  return (
    <li>
      <b>{text.slice(0, nameEnd)}</b>
      {text.slice(nameEnd)}
    </li>
  );
}

export function Guide() {
  const { t } = useTranslation('stemMixer');
  const [isOpen, setOpen] = useState(false);

  return (
    <>
      <button type="button" className="mixer-chip" aria-label={t('help_btn')} onClick={() => setOpen(true)}>
        ? {t('help_btn')}
      </button>
      {isOpen && (
        <Dialog title={t('help_title')} closeLabel={t('close')} onClose={() => setOpen(false)}>
          <div className="dialog-body mixer-guide">
            <p>{t('help_lead')}</p>
            {SECTIONS.map(({ name, items }) => (
              <section key={name}>
                <h3>{t(`help_${name}_title`)}</h3>
                <ul>
                  {items.map((item) => (
                    <GuideItem key={item} text={t(`help_item_${item}`)} />
                  ))}
                </ul>
              </section>
            ))}
          </div>
        </Dialog>
      )}
    </>
  );
}
