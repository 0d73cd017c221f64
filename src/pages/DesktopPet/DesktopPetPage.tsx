/*
 * Lays out the desktop pet page: a hero, feature tabs, an invite step, a download step and two
 * showcase images. Features keeps the selected tab to itself, so switching tabs does not re-render
 * the rest of the page. The page component owns navigation, copying and the tip that reports the
 * copy result, while the smaller components turn a name into an icon or a set of translated texts.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { UnderlineTabs } from '@/components/controls/UnderlineTabs/UnderlineTabs';
import { BackBar } from '@/components/layout/BackBar/BackBar';
import { CopyIcon } from '@/components/media/CopyIcon';
import { LineIcon } from '@/components/media/LineIcon';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { copyTextToClipboard } from '@/lib/dom/copyText';
import { APP_WEB_HOST } from '@/platform/settings';
import { DesktopPetFeatureVisual, FEATURES, type Feature } from './DesktopPetFeatureVisual';
import './DesktopPetPage.css';

/**
 * Worked out once, when the module loads. Without a configured host it uses that of the current
 * page, including any port, and the scheme is https whichever one the page itself uses.
 */
const DOWNLOAD_URL = `https://${APP_WEB_HOST || window.location.host}/download/`;
const TOAST_MS = 2200;
/**
 * Shared by both showcase images. Width and height let the browser work out the 1200 to 750 ratio
 * before a lazy image arrives, and as const keeps 'lazy' and 'async' as the literal types that img
 * accepts.
 */
const SHOWCASE_IMAGE = {
  width: 1200,
  height: 750,
  loading: 'lazy',
  decoding: 'async',
  draggable: false,
} as const;

/**
 * SVG path data by icon name. Icon takes its allowed names from these keys, so a new entry can be
 * used at once.
 */
const ICON_PATHS = {
  gift: 'M4 8h16v4H4ZM6 12v8h12v-8M12 8v12M12 8C7 8 7 3 9.5 3.5 11 4 12 8 12 8s1-4 2.5-4.5C17 3 17 8 12 8',
  arrow: 'M5 12h14M13 6l6 6-6 6',
};

function Icon({ name }: { name: keyof typeof ICON_PATHS }) {
  return <LineIcon className="desktop-pet-icon" path={ICON_PATHS[name]} />;
}

/**
 * The selected feature picks the texts as well as the visual: with 'music', the title comes from
 * features.music.title. A new feature therefore needs label, index, title and body translations
 * too.
 */
function Features() {
  const { t } = useTranslation('desktopPet');
  const [feature, setFeature] = useState<Feature>('pet');
  return (
    <section id="desktop-pet-features" className="desktop-pet-section">
      <h2>
        <span className="desktop-pet-kicker">01</span> {t('features.title')}
      </h2>
      <UnderlineTabs
        label={t('features.title')}
        tabs={FEATURES.map((id) => ({ id, label: t(`features.${id}.label`) }))}
        active={feature}
        onSelect={setFeature}
      />
      <div className="desktop-pet-feature" role="tabpanel">
        <span className="desktop-pet-kicker">{t(`features.${feature}.index`)}</span>
        <h3>{t(`features.${feature}.title`)}</h3>
        <p>{t(`features.${feature}.body`)}</p>
        <DesktopPetFeatureVisual feature={feature} />
      </div>
    </section>
  );
}

/**
 * name is the prefix of the translation keys, so 'invite' reads invite.kicker, invite.title and
 * invite.body. The children follow below these texts.
 */
function Step({
  number,
  name,
  children,
}: {
  /**
   * A string, so that the leading zero is kept.
   */
  number: string;
  name: 'invite' | 'download';
  children: ReactNode;
}) {
  const { t } = useTranslation('desktopPet');
  return (
    <section className="desktop-pet-section">
      <span className="desktop-pet-kicker">{`${number} · ${t(`${name}.kicker`)}`}</span>
      <h2>{t(`${name}.title`)}</h2>
      <p>{t(`${name}.body`)}</p>
      {children}
    </section>
  );
}

export default function DesktopPetPage() {
  const { t } = useTranslation('desktopPet');
  const navigate = useNavigate();
  const { tip, showTip } = useTip(TOAST_MS);
  // The copy is awaited first because its result chooses the message. It takes the same constant
  // that the page displays, so the shown and copied addresses cannot differ.
  const copyUrl = async () =>
    showTip(t((await copyTextToClipboard(DOWNLOAD_URL)) ? 'download.copied' : 'download.copy_failed'));

  // The steps' 02 and 03 continue the 01 written inside Features, so moving or adding a section
  // means renumbering by hand. The invite button passes this page's route along as from in the
  // navigation state. The tip sits outside main, next to the content rather than within it.
  return (
    <div className="desktop-pet-page">
      <BackBar backLabel={t('back')} title="VESARO" />
      <main className="desktop-pet-content">
        <section className="desktop-pet-hero">
          <div className="desktop-pet-signal">
            <i />
            <i />
            <i />
            <i />
            <i />
          </div>
          <span className="desktop-pet-kicker">{t('hero.eyebrow')}</span>
          <h2>{t('hero.title')}</h2>
          <p>{t('hero.body')}</p>
        </section>
        <Features />
        <Step number="02" name="invite">
          <p className="desktop-pet-stats">
            <span>
              <b>1</b> {t('invite.friend')}
            </span>
            <span>
              <b>1000+</b> {t('invite.pets')}
            </span>
          </p>
          <button
            type="button"
            className="button button--primary"
            onClick={() => navigate('/task-center', { state: { from: '/desktop-pet' } })}
          >
            <Icon name="gift" />
            {t('invite.action')}
            <Icon name="arrow" />
          </button>
        </Step>
        <Step number="03" name="download">
          <div className="desktop-pet-terminal">
            <code>{DOWNLOAD_URL}</code>
            <button
              type="button"
              className="icon-button"
              title={t('download.copy')}
              aria-label={t('download.copy')}
              onClick={copyUrl}
            >
              <CopyIcon />
            </button>
          </div>
          <small>{t('download.note')}</small>
        </Step>
        <section className="desktop-pet-section" aria-label={t('showcase.label')}>
          <img
            {...SHOWCASE_IMAGE}
            src="/assets/cooperation/assets/app-music-workbench.png"
            alt={t('showcase.app_alt')}
          />
          <img
            {...SHOWCASE_IMAGE}
            src="/assets/cooperation/assets/desktop-pet-promo.png"
            alt={t('showcase.pet_alt')}
          />
        </section>
        <footer>{`${t('footer.brand')} · ${t('footer.platform')}`}</footer>
      </main>
      {tip}
    </div>
  );
}
