import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { MAX_SELECTED_STYLES } from '@/services/mv/model/visualStyles';
import { StyleGrid } from './StyleGrid';
import { type NamedStyle, styleImageKey, useVisualStyles } from './useVisualStyles';
import './MvVisualStyleSelector.css';

export interface MvVisualStyleSelectorProps {
  /** In the order in which they were chosen. */
  selectedStyleIds: readonly string[];
  /** Each of the two switches is uncontrolled unless it is given a value. */
  singleStyleCreation?: boolean;
  /** Another name for `singleStyleCreation`. */
  singleVisualStyle?: boolean;
  aiCreateVisualStyle?: boolean;
  disabled: boolean;
  onChange(ids: string[]): void;
  onSingleStyleCreationChange?(on: boolean): void;
  onSingleVisualStyleChange?(on: boolean): void;
  onAiCreateVisualStyleChange?(on: boolean): void;
}

const SCRIPT_SLOTS = [1, 2, 3];
const PREVIEW_MAX_SCALE = 5;

function useSwitch(given: boolean | undefined, onChange?: (on: boolean) => void) {
  const [own, setOwn] = useState(false);
  const set = (on: boolean) => {
    setOwn(on);
    onChange?.(on);
  };
  return [given ?? own, set] as const;
}

export function MvVisualStyleSelector({
  selectedStyleIds,
  disabled,
  onChange,
  ...props
}: MvVisualStyleSelectorProps) {
  const { t } = useTranslation('aiMvVideo');
  const styles = useVisualStyles();
  const [expanded, setExpanded] = useState(false);
  const [previewed, setPreviewed] = useState<NamedStyle | null>(null);
  const [isByAi, setByAi] = useSwitch(props.aiCreateVisualStyle, props.onAiCreateVisualStyleChange);
  const [isSingle, setSingle] = useSwitch(props.singleStyleCreation ?? props.singleVisualStyle, (on) => {
    props.onSingleStyleCreationChange?.(on);
    props.onSingleVisualStyleChange?.(on);
  });
  const limit = isSingle ? 1 : MAX_SELECTED_STYLES;

  function toggleStyle(id: string) {
    if (selectedStyleIds.includes(id)) return onChange(selectedStyleIds.filter((other) => other !== id));
    if (isByAi) setByAi(false);
    onChange([...selectedStyleIds, id]);
  }

  function switchSingleStyle(on: boolean) {
    if (on && isByAi) setByAi(false);
    if (on && selectedStyleIds.length > 1) onChange(selectedStyleIds.slice(0, 1));
    setSingle(on);
  }

  function switchAiStyle(on: boolean) {
    if (on) onChange([]);
    if (on && isSingle) setSingle(false);
    setByAi(on);
  }

  return (
    <div className="mv-styles">
      <p className="mv-styles-note">{t('visual_style_note')}</p>
      <ModeSwitch
        label={t('visual_style_single_creation')}
        hint={t('visual_style_single_creation_note')}
        checked={isSingle}
        disabled={disabled}
        onChange={switchSingleStyle}
      />
      <ModeSwitch
        label={t('visual_style_ai_creation')}
        hint={t('visual_style_ai_creation_note')}
        checked={isByAi}
        disabled={disabled}
        onChange={switchAiStyle}
      />

      <div className="mv-styles-bar">
        <span className="mv-styles-count" aria-live="polite">
          {selectedStyleIds.length} / {limit}
        </span>
        <button
          type="button"
          className="button button--small mv-styles-toggle"
          aria-expanded={expanded}
          onClick={() => setExpanded(!expanded)}
        >
          {t(expanded ? 'visual_style_collapse' : 'visual_style_expand')}
        </button>
      </div>
      {expanded && (
        <StyleGrid
          styles={styles}
          selectedStyleIds={selectedStyleIds}
          isFull={selectedStyleIds.length >= limit}
          disabled={disabled}
          onToggle={toggleStyle}
          onPreview={setPreviewed}
        />
      )}

      <ol className="mv-styles-slots" aria-live="polite">
        {SCRIPT_SLOTS.map((count, index) => {
          const style = styles.find(({ id }) => id === selectedStyleIds[isSingle ? 0 : index]);
          return (
            <li key={count} className={style ? 'is-filled' : undefined}>
              <small>{t('visual_style_script_slot', { count })}</small>
              {style?.name ?? t('visual_style_original_slot')}
            </li>
          );
        })}
      </ol>

      {previewed && (
        <ImageViewer
          label={t('visual_style_preview_aria', { name: previewed.name })}
          closeLabel={t('close')}
          images={[
            {
              src: previewed.original,
              cacheKey: styleImageKey(previewed, 'original'),
              alt: previewed.name,
              maxScale: PREVIEW_MAX_SCALE,
            },
          ]}
          onClose={() => setPreviewed(null)}
        />
      )}
    </div>
  );
}

interface ModeSwitchProps {
  label: string;
  hint: string;
  checked: boolean;
  disabled: boolean;
  onChange(on: boolean): void;
}

function ModeSwitch({ label, hint, checked, disabled, onChange }: ModeSwitchProps) {
  return (
    <label className="mv-styles-mode">
      <input type="checkbox" checked={checked} disabled={disabled} onChange={() => onChange(!checked)} />
      <span>
        {label}
        <small>{hint}</small>
      </span>
    </label>
  );
}
