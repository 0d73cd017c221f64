/*
 * Shows the tiles for how a shot is generated and rendered, with the estimated price of its clip.
 * The values come from the view's shown storyboard and setting, so a version, its draft or an open
 * edit is displayed as it stands. Changes take one of two routes: with an open edit they go to the
 * version editor's draft and setting, otherwise straight to the storyboard or its clip setting.
 * Outside an edit, a new generation mode is first put to the user as a question, because the
 * frames have to be redrawn.
 */
import { useTranslation } from 'react-i18next';
import { publicVideoModelLabel } from '@/services/media/publicModelLabel';
import { compatibleClipDurations } from '@/services/mv/model/clips/clipDurations';
import type { MvClipSetting } from '@/services/mv/model/clips/clipSettings';
import { allowedClipResolutions } from '@/services/mv/model/clips/compatibility';
import type { MvVideoModel } from '@/services/mv/model/clips/videoModel';
import type { StoryboardEdit } from '@/services/mv/model/generation/storyboardEdits';
import type { MvGenerationMode } from '@/services/mv/model/plans/productionOptions';
import { updateSetting } from '../../clips/clipRequests';
import { ask } from '../../store/question';
import { mvText } from '../../store/texts';
import { useWorkspace } from '../../store/useWorkspace';
import { changeVersionSetting } from '../../versions/versionEditor';
import { changeGenerationMode, changeMusicAudioInput, withAudioPurpose } from '../actions/adjustStoryboard';
import { changeEditDraft } from '../actions/detailDialog';
import { unusableReason } from '../renderChecks';
import { optionsOf, SelectTile } from '../SelectTile';
import { AUDIO_POLICY_LABELS, MODE_LABELS, PURPOSE_LABELS } from '../shotTexts';
import type { ShotPrices } from '../useShotPrices';
import type { CardView } from './cardView';

interface VideoSettingsProps {
  view: CardView;
  /**
   * Outside an edit, the output audio can be changed only while this is true.
   */
  isImageShown: boolean;
  prices: ShotPrices;
}

/**
 * Keeps an unusable model in the list, but disabled and with the reason after its name. The reason
 * depends on the current setting: with the audio policy 'sfx_only', a model without native audio
 * reads "name · reason", and it can be chosen again under another policy if nothing else rules it
 * out.
 */
function modelOption(model: MvVideoModel, { shown, setting }: CardView) {
  const name = model.label || publicVideoModelLabel(model.id);
  const reason = unusableReason(model, shown, setting);
  return { value: model.id, label: reason ? `${name} · ${mvText(reason)}` : name, disabled: reason !== '' };
}

/**
 * While a version is edited, changes go to the version editor, otherwise to the storyboard and its clip
 * setting.
 */
export function VideoSettings({ view, isImageShown, prices }: VideoSettingsProps) {
  const { t } = useTranslation('aiMvVideo');
  const workspace = useWorkspace();
  const { storyboard, shown, setting, edit, models } = view;
  // The setting may name a model that isn't in the list. The resolution tile then has no options,
  // while the model tile still offers the listed models.
  const model = models.find(({ id }) => id === setting.model);
  const allowedResolutions = model ? allowedClipResolutions(model, shown) : [];
  // Audio that is enabled without a purpose is shown as 'lip_sync'; disabled audio selects the
  // empty value.
  const audioInput = shown.music_audio_input;

  const isFrozen = view.isLocked || view.isLoading;
  // Outside an edit, resolution, model and duration also need at least one model that can make the
  // video. An edit is exempt, so that a combination that can't be rendered can still be corrected.
  // The audio policy tile doesn't use this flag: if 'sfx_only' rules out every model, the policy
  // must stay changeable, or the user couldn't get out of that state.
  const isSettingFrozen = isFrozen || (!edit && !view.canMakeVideo);
  const changeSetting = (change: Partial<MvClipSetting>) =>
    edit ? changeVersionSetting(workspace, change) : updateSetting(workspace, storyboard.id, change);
  // The price covers this one clip. If there is none, the price line is left out.
  const price = prices.ofClips([setting]);
  // The price is worked out for a copy of the storyboard with the wanted mode, not the current
  // one, so the question names the cost of the frames about to be drawn. The change itself waits
  // in proceed.
  const askToRedraw = (generation_mode: MvGenerationMode) =>
    ask(workspace, {
      title: t('redraw_frames_title'),
      message: t('redraw_frames_message', { points: prices.ofFrames({ ...storyboard, generation_mode }) }),
      proceed: () => void changeGenerationMode(workspace, storyboard, generation_mode),
    });
  // Clears the last error along with the change. An edit with an error never counts as saved, so a
  // leftover message would keep the render button disabled even when the draft matches.
  function changeEdit(change: StoryboardEdit): void {
    workspace.set({ storyboardEditError: '' });
    changeEditDraft(workspace, change);
  }

  return (
    <div className="mv-shot-card-pairs">
      <SelectTile
        label={t('generation_mode')}
        value={shown.generation_mode}
        options={optionsOf(MODE_LABELS, mvText)}
        disabled={isFrozen || view.isChanging}
        onChange={(mode) => (edit ? changeEdit({ generation_mode: mode }) : askToRedraw(mode))}
      />
      <SelectTile
        label={t('beat_segment_music_audio_purpose')}
        value={audioInput.enabled ? audioInput.purpose || 'lip_sync' : ''}
        options={optionsOf(PURPOSE_LABELS, mvText)}
        disabled={isFrozen || view.isChanging}
        onChange={(purpose) =>
          edit
            ? changeEdit({ music_audio_input: withAudioPurpose(audioInput, purpose) })
            : changeMusicAudioInput(workspace, storyboard, purpose)
        }
      />
      <SelectTile
        label={t('video_resolution')}
        value={setting.resolution}
        options={(model?.resolutions ?? []).map((value) => ({
          value,
          label: value,
          disabled: !allowedResolutions.includes(value),
        }))}
        disabled={isSettingFrozen}
        onChange={(resolution) => changeSetting({ resolution })}
      />
      <SelectTile
        label={t('video_model')}
        value={setting.model}
        options={models.map((candidate) => modelOption(candidate, view))}
        disabled={isSettingFrozen}
        onChange={(id) => changeSetting({ model: id })}
      />
      <SelectTile
        label={t('video_duration')}
        value={setting.duration_seconds}
        options={compatibleClipDurations(model, shown).map((value) => ({ value, label: `${value}s` }))}
        disabled={isSettingFrozen}
        onChange={(duration_seconds) => changeSetting({ duration_seconds })}
      />
      <SelectTile
        label={t('video_output_audio')}
        value={setting.audio_policy}
        options={optionsOf(AUDIO_POLICY_LABELS, mvText)}
        disabled={isFrozen || (!edit && !isImageShown)}
        onChange={(audio_policy) => changeSetting({ audio_policy })}
      />
      {setting.audio_policy === 'sfx_only' && (
        <p className="mv-shot-card-note">{t('production_audio_sfx_note')}</p>
      )}
      {price && <p className="mv-shot-card-price">{t('video_estimated_cost', { points: price })}</p>}
    </div>
  );
}
