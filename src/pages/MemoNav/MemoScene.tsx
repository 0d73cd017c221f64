/*
 * Draws one entrance of the memo home: a particle picture with a tag, title, description and
 * action. The scene's number selects its translations, so number 2 reads scene2_title and
 * scene2_desc.
 */
import { Trans, useTranslation } from 'react-i18next';
import { ParticleScene } from '@/features/particles/ParticleScene';
import { isEnglish } from '@/texts/languages';
import type { Scene } from './scenes';
import './MemoScene.css';

/**
 * The keys are the tag numbers used in the translated descriptions: 1 and 3 emphasise, 5 breaks
 * the line.
 */
const DESCRIPTION_TAGS = { 1: <em />, 3: <em />, 5: <br /> };

/**
 * The whole section reacts to a click. The button has no handler of its own, since a second one
 * would enter twice.
 */
export function MemoScene({ scene, onEnter }: { scene: Scene; onEnter(): void }) {
  const { t, i18n } = useTranslation('memo');
  const title = t(`scene${scene.number}_title`);

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the click of the button inside bubbles up to here.
    <section className="memo-scene" data-side={scene.side} aria-label={title} onClick={onEnter}>
      <ParticleScene
        {...scene.particles}
        className="memo-scene-particles"
        failureWarning="[MemoNav] failed to load scene asset:"
      />
      <span className="memo-scene-tag">SCENE · 0{scene.number}</span>
      <div className="memo-scene-text">
        {!isEnglish(i18n.language) && <span className="memo-scene-subline">{scene.subline}</span>}
        <h2>{title}</h2>
        <p>
          <Trans t={t} i18nKey={`scene${scene.number}_desc`} components={DESCRIPTION_TAGS} />
        </p>
        <button type="button" className="memo-scene-action">
          {scene.action} <span aria-hidden="true">{scene.arrow}</span>
        </button>
      </div>
    </section>
  );
}
