/*
 * Draws the illustration for one desktop pet feature. The exported component looks up the matching
 * visual by name, and that visual builds its picture from fixed assets, sample numbers and
 * translated text. No data is loaded and no state is held, so a new feature value simply swaps one
 * component for another.
 */
import { useTranslation } from 'react-i18next';
import './DesktopPetFeatureVisual.css';

/**
 * The type below derives from this list, so a name added here also needs an entry in VISUALS
 * before the lookup compiles.
 */
export const FEATURES = ['pet', 'music', 'mv', 'image'] as const;
export type Feature = (typeof FEATURES)[number];

/**
 * Bar heights in percent. Each value is also its bar's React key, so the values must stay
 * distinct.
 */
const WAVEFORM_PERCENTS = [
  28, 54, 36, 82, 62, 94, 43, 71, 51, 87, 38, 67, 91, 48, 74, 32, 58, 84, 44, 68, 35, 76,
];
/**
 * number serves as key, caption and part of the file name: '02' loads the image ending in
 * frame-02, so the leading zero matters.
 */
const SHOTS = [
  { number: '01', time: '00:00' },
  { number: '02', time: '00:08' },
  { number: '03', time: '00:17' },
];

/**
 * The empty alt marks the frame as decoration, which screen readers skip.
 */
function Frame({ number }: { number: string }) {
  return <img src={`/assets/ai-mv-storyboard-frame-${number}.webp`} alt="" draggable={false} />;
}

/**
 * The picture is the whole content here, so unlike the frames it carries a translated alt text.
 */
function PetStore() {
  const { t } = useTranslation('desktopPet');
  return (
    <div className="pet-visual pet-visual--store" data-media-slot="pet-store">
      <img src="/assets/desktop-pet/pet-showcase.webp" alt={t('features.pet.visual_alt')} draggable={false} />
    </div>
  );
}

function MusicWorkbench() {
  const { t } = useTranslation('desktopPet');
  return (
    <div className="pet-visual pet-visual--music" data-media-slot="music-workbench">
      <p className="pet-visual-line">
        <b>{t('visual.music.status')}</b> 02:41
      </p>
      <h4>
        <small>{t('visual.music.project_label')}</small>
        {t('features.music.project')}
      </h4>
      <div className="pet-visual-waveform">
        {WAVEFORM_PERCENTS.map((percent) => (
          <i key={percent} style={{ height: `${percent}%` }} />
        ))}
      </div>
      <p className="pet-visual-line">
        01 <span>{t('features.music.track_one')}</span> 03:24
      </p>
      <p className="pet-visual-line">
        02 <span>{t('features.music.track_two')}</span> 03:08
      </p>
    </div>
  );
}

function MvWorkbench() {
  const { t } = useTranslation('desktopPet');
  return (
    <div className="pet-visual pet-visual--mv" data-media-slot="mv-workbench">
      {SHOTS.map(({ number, time }) => (
        <figure key={number}>
          <Frame number={number} />
          <figcaption className="pet-visual-line">
            <span>{`${t('visual.mv.shot')} ${number}`}</span> {time}
          </figcaption>
        </figure>
      ))}
    </div>
  );
}

function ImageWorkbench() {
  const { t } = useTranslation('desktopPet');
  return (
    <div className="pet-visual pet-visual--image" data-media-slot="image-workbench">
      <Frame number="04" />
      <Frame number="05" />
      <p className="pet-visual-line">
        <b>{t('visual.image.label')}</b> {t('features.image.status')}
      </p>
    </div>
  );
}

/**
 * Holds components rather than elements, so only the selected one is rendered.
 */
const VISUALS = { pet: PetStore, music: MusicWorkbench, mv: MvWorkbench, image: ImageWorkbench };

export function DesktopPetFeatureVisual({ feature }: { feature: Feature }) {
  // The capital letter is needed, since JSX reads a lowercase tag as an HTML element.
  const Visual = VISUALS[feature];
  return <Visual />;
}
