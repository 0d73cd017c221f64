import { ParticleScene } from './ParticleScene';
import { DIARY_SCENE_ASSETS, MEMO_DIARY_SCENE_PARAMS } from './scenes';

/** The animated image on the memo card of the discover page. It pauses while another card is active. */
export function MemoDiaryParticle({ active = true }: { active?: boolean }) {
  return (
    <ParticleScene
      {...DIARY_SCENE_ASSETS}
      className="dv2-m1-particle"
      params={MEMO_DIARY_SCENE_PARAMS}
      densityFalloff={25}
      paused={!active}
      failureWarning="[MemoDiaryParticle] failed to load memo asset:"
    />
  );
}
