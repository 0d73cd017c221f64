/*
 * Lets the user choose between the device's time zone and a manual one, and edit the region of the
 * profile. Typed text is kept as an edit and saved after a delay, on blur or on closing, while a
 * zone from the list sets its region at once. Both ways end in saveRegion, which notes what was
 * sent, so that a change made elsewhere can be told from an own save. The region input is
 * uncontrolled and has the stored region as its key, so it is built anew with a fresh default when
 * that changes.
 */
import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { TimeZoneSelect } from '@/components/controls/TimeZoneSelect';
import { useDebouncedSave } from '@/lib/react/useDebouncedSave';
import { useLatest } from '@/lib/react/useLatest';
import { isValidRegionCode, regionFromTimeZone } from '@/services/time/clientTimeZone';
import { formatDateTimeInZone } from '@/services/time/dateFormats';
import { COMMON_TIME_ZONES } from '@/services/time/timeZoneLabels';
import { useAuth } from '@/state/auth';
import { useKeptEdit } from '@/state/keptState';
import { useTimeZone } from '@/state/timeZone';
import { SidebarFact, SidebarSection } from './rows';

/** The region is saved on blur, or after this delay if the field keeps the focus. */
const REGION_DELAY_MS = 60_000;

export interface SidebarNotice {
  title: string;
  message: string;
}

interface ModeOptionProps {
  label: string;
  detail?: string | null;
  isSelected: boolean;
  onSelect: () => void;
}

/**
 * Both radio buttons share a name and so form one group. The checked state comes from the parent,
 * so the mark moves only when the mode really changes.
 */
function ModeOption({ label, detail, isSelected, onSelect }: ModeOptionProps) {
  return (
    <label className={isSelected ? 'sidebar-zone-mode is-selected' : 'sidebar-zone-mode'}>
      <input type="radio" name="time-zone-mode" checked={isSelected} onChange={onSelect} />
      <span>
        {label}
        {detail && <small>{detail}</small>}
      </span>
    </label>
  );
}

export function TimeZoneSection({ onNotice }: { onNotice: (notice: SidebarNotice) => void }) {
  const { t, i18n } = useTranslation('common');
  const { profile, updateProfile } = useAuth();
  const { mode, detectedTimeZone, preferredTimeZone, effectiveTimeZone, setAutoMode, setManualTimeZone } =
    useTimeZone();
  const storedRegion = profile?.region_code ?? '';
  // chooseZone needs this after its waits, when the storedRegion it closed over may be outdated.
  const latestRegion = useLatest(storedRegion);
  const [typedRegion, keepRegion, forgetRegion, regionEdit] = useKeptEdit('region', storedRegion);
  // The last region sent from here, with '' for a cleared one and null before the first save.
  const sentRegion = useRef<string | null>(null);

  // Reports a failed update itself and returns false instead of throwing, so that callers can keep
  // the typed text.
  async function saveRegion(code: string | null, logPrefix: string): Promise<boolean> {
    // Set before the update, because the profile may change before the call returns.
    sentRegion.current = code ?? '';
    try {
      await updateProfile({ region_code: code });
      return true;
    } catch (error) {
      console.error(logPrefix, error);
      onNotice({
        title: t('timezone.region_update_failed_title'),
        message: t('timezone.region_update_failed_message'),
      });
      return false;
    }
  }

  // Trims and capitalizes the text, so ' de' is saved as 'DE', and a blank text clears the region
  // with null. An invalid code is dropped with a notice, while a valid one is forgotten only after
  // it was saved.
  async function saveTypedRegion(text: string): Promise<void> {
    const code = text.trim().toUpperCase();
    if (code && !isValidRegionCode(code)) {
      forgetRegion(text);
      onNotice({ title: t('timezone.region_invalid_title'), message: t('timezone.region_invalid_message') });
    } else if (await saveRegion(code || null, '更新地区失败:')) forgetRegion(text);
  }

  // Closing the sidebar also saves the typed region, although there is no blur event then.
  const regionField = useDebouncedSave(profile?.id ?? null, saveTypedRegion, REGION_DELAY_MS);

  // A region that an earlier visit couldn't save is saved again.
  const regionAtStart = useLatest(typedRegion === storedRegion ? null : typedRegion);
  useEffect(() => {
    // Compared with null, because an empty text is also an edit: it clears the region.
    if (regionAtStart.current !== null) regionField.schedule(regionAtStart.current);
  }, [regionField, regionAtStart]);

  // After 'DE' was sent from here, a stored 'DE' is the result of that save and not a replacement.
  const isReplaced = regionEdit.isChangedElsewhere() && storedRegion !== sentRegion.current;
  useEffect(() => {
    if (!isReplaced) return;
    // Nobody confirms the typed region, so it must not replace one that was saved elsewhere since.
    regionField.cancel();
    forgetRegion();
  });

  // Runs only for a choice from the list. The switch to manual mode sets the zone directly and
  // leaves the region alone.
  async function chooseZone(zone: string): Promise<void> {
    await setManualTimeZone(zone);
    const region = regionFromTimeZone(zone);
    // A zone without a region leaves the stored one and any typed text as they are.
    if (!region) return;
    // The time zone was chosen after the region was typed, so it wins, also over a save that is still running.
    regionField.cancel();
    // Waits for a running save, so that the region of the zone is written last.
    await regionField.flush();
    forgetRegion();
    // Nothing is sent if the region is already stored, in whatever case.
    if (region !== latestRegion.current.toUpperCase()) await saveRegion(region, '按时区更新地区失败:');
  }

  return (
    <SidebarSection icon="clock" title={t('timezone.title')}>
      <div className="sidebar-zone-modes" role="radiogroup" aria-label={t('timezone.title')}>
        <ModeOption
          label={t('timezone.auto_mode')}
          detail={detectedTimeZone}
          isSelected={mode === 'auto'}
          onSelect={setAutoMode}
        />
        <ModeOption
          label={t('timezone.manual_mode')}
          isSelected={mode === 'manual'}
          onSelect={() => setManualTimeZone(preferredTimeZone ?? detectedTimeZone ?? COMMON_TIME_ZONES[0]!)}
        />
      </div>
      {mode === 'manual' && (
        <TimeZoneSelect
          className="sidebar-zone-select"
          label={t('timezone.select_manual_tz')}
          value={preferredTimeZone ?? effectiveTimeZone}
          onChange={chooseZone}
        />
      )}
      <SidebarFact label={t('timezone.current_effective')} value={effectiveTimeZone} />
      {detectedTimeZone && <SidebarFact label={t('timezone.detected_device_tz')} value={detectedTimeZone} />}
      <SidebarFact
        label={t('timezone.local_time_example')}
        value={formatDateTimeInZone(Date.now(), i18n.language, effectiveTimeZone)}
      />
      <label className="sidebar-fact">
        {t('timezone.region')}
        <input
          key={storedRegion}
          className="field sidebar-region"
          maxLength={2}
          autoCapitalize="characters"
          autoComplete="off"
          defaultValue={isReplaced ? storedRegion : typedRegion}
          placeholder={t('timezone.region_not_set')}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return;
            // Otherwise the same key press would confirm the notice that it may open.
            event.preventDefault();
            // Leaving the field triggers onBlur, which saves without the delay.
            event.currentTarget.blur();
          }}
          onChange={(event) => {
            // The text is kept apart from the scheduled save, so it is still there if that save
            // fails.
            keepRegion(event.target.value);
            regionField.schedule(event.target.value);
          }}
          onBlur={() => void regionField.flush()}
        />
      </label>
      <p className="sidebar-hint">{t('timezone.region_hint')}</p>
    </SidebarSection>
  );
}
