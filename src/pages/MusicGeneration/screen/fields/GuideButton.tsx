import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';
import { GROOVE_KEYS } from '@/services/music/musicStyles/vocabulary';
import type { TextKey } from '@/texts/keys';
import './GuideButton.css';

type MusicKey = TextKey<'music'>;

export type GuideKind = 'tempo' | 'key' | 'time_sig' | 'groove' | 'language';

interface Guide {
  title: MusicKey;
  intro: MusicKey;
  /** The text keys of their names; a description's key is the name's with "_d". */
  items: readonly string[];
  tip?: MusicKey;
}

const GUIDES: Record<GuideKind, Guide> = {
  tempo: {
    title: 'guide_tempo_title',
    intro: 'guide_tempo_intro',
    items: ['guide_tempo_lv1', 'guide_tempo_lv2', 'guide_tempo_lv3', 'guide_tempo_lv4'],
    tip: 'guide_tempo_tip',
  },
  key: {
    title: 'guide_key_title',
    intro: 'guide_key_intro',
    items: ['guide_key_major', 'guide_key_minor', 'guide_key_pent', 'guide_key_blues'],
  },
  time_sig: {
    title: 'guide_ts_title',
    intro: 'guide_ts_intro',
    items: ['guide_ts_34', 'guide_ts_44', 'guide_ts_68', 'guide_ts_78'],
  },
  groove: {
    title: 'guide_groove_title',
    intro: 'guide_groove_intro',
    items: GROOVE_KEYS,
    tip: 'guide_groove_tip',
  },
  language: { title: 'language_guide_title', intro: 'language_guide_message', items: [] },
};

/** The round "?" beside a label, with the guide that it opens. */
export function GuideButton({ kind }: { kind: GuideKind }) {
  const { t } = useTranslation('music');
  const [isOpen, setOpen] = useState(false);
  const { title, intro, items, tip } = GUIDES[kind];
  const label = t(kind === 'language' ? 'language_guide_open_aria' : 'guide_open_aria');

  return (
    <>
      <button
        type="button"
        className="vm-guide-button"
        aria-label={label}
        title={label}
        onClick={() => setOpen(true)}
      >
        ?
      </button>
      {isOpen && (
        <Dialog title={t(title)} closeLabel={t('guide_close')} onClose={() => setOpen(false)}>
          <div className="dialog-body vm-guide">
            <p>{t(intro)}</p>
            {items.map((item) => (
              <dl key={item}>
                <dt>{t(item as MusicKey)}</dt>
                <dd>{t(`${item}_d` as MusicKey)}</dd>
              </dl>
            ))}
            {tip && <p className="vm-guide-tip">{t(tip)}</p>}
          </div>
        </Dialog>
      )}
    </>
  );
}
