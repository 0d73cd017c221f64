import { useMemo, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { formatTimecode } from '@/services/mv/model/formatters';
import { updateCue } from '../model/cueEdits';
import { redoTimeline, undoTimeline } from '../model/history';
import { MvPreviewStage } from '../stage/MvPreviewStage';
import type { MvPreviewStageProps } from '../stage/stageProps';
import { previewTasks } from '../store/previewCopies';
import { useEditor, useEditorFields, useEditorState } from '../store/useEditor';
import { IconButton } from './IconButton';
import { useFullscreen } from './useFullscreen';
import './Monitor.css';

type MonitorProps = Pick<MvPreviewStageProps, 'storyboardDisplayUrls'>;

function Preview({ storyboardDisplayUrls }: MonitorProps) {
  const { project, playback, set, apply } = useEditor();
  const { clips, cues, tool, ...shown } = useEditorFields(
    'clips',
    'cues',
    'tool',
    'transitions',
    'playhead',
    'playing',
    'scrubbing',
    'selectedCueId',
  );
  const taskFields = useEditorFields('tasks', 'selectedVersionIds', 'previewCopies');
  const tasks = useMemo(() => previewTasks(taskFields), [taskFields]);

  return (
    <MvPreviewStage
      {...shown}
      aspectRatio={project.ratio}
      timeline={clips}
      subtitles={cues}
      tasks={tasks}
      storyboardDisplayUrls={storyboardDisplayUrls}
      playheadRef={playback.playheadRef}
      subtitleEditing={tool === 'subtitle'}
      onSelectSubtitle={(selectedCueId) => {
        playback.stop();
        set({ selectedCueId, tool: 'subtitle' });
      }}
      onHoldSubtitle={(cueHeld) => set({ cueHeld })}
      onUpdateSubtitle={(cueId, patch) => apply(updateCue, cueId, patch)}
      onBufferingChange={(buffering) => set({ buffering })}
      onPlaybackError={playback.fail}
    />
  );
}

function Clock() {
  const { durationSeconds } = useEditor().project;
  const time = useEditorState(({ playhead }) => formatTimecode(playhead));
  return (
    <span className="mv-editor-clock">
      <b>{time}</b> / {formatTimecode(durationSeconds)}
    </span>
  );
}

function PlayButton() {
  const { togglePlay } = useEditor().playback;
  const { playing, buffering } = useEditorFields('playing', 'buffering');
  const action = playing ? 'pause' : 'play';
  return (
    <IconButton
      className="mv-editor-play"
      icon={action}
      labelKey={action}
      aria-busy={buffering}
      onClick={togglePlay}
    />
  );
}

/** The stage and its playback controls. */
export function Monitor({ storyboardDisplayUrls }: MonitorProps) {
  const { t } = useTranslation('aiMvVideo');
  const { playback, set, apply } = useEditor();
  const { tasksLoading, buffering, undoStack, redoStack } = useEditorFields(
    'tasksLoading',
    'buffering',
    'undoStack',
    'redoStack',
  );
  const stage = useRef<HTMLElement>(null);
  const { isFullscreen, toggle } = useFullscreen(stage, () => set({ error: t('fullscreen_failed') }));
  const fullscreenButton = isFullscreen ? (
    <IconButton icon="exit-fullscreen" labelKey="exit_fullscreen" onClick={toggle} />
  ) : (
    <IconButton icon="fullscreen" labelKey="fullscreen" onClick={toggle} />
  );

  return (
    <div className="mv-editor-monitor">
      <section ref={stage} className="mv-editor-stage" aria-label={t('video_preview')}>
        <Preview storyboardDisplayUrls={storyboardDisplayUrls} />
        {(tasksLoading || buffering) && (
          <p className="mv-editor-stage-status" role="status">
            {t(tasksLoading ? 'video_tasks_loading' : 'preview_buffering')}
          </p>
        )}
        {isFullscreen && (
          <div className="mv-editor-transport">
            <Clock />
            <PlayButton />
            <div>{fullscreenButton}</div>
          </div>
        )}
      </section>
      <div className="mv-editor-transport">
        <Clock />
        <PlayButton />
        <div>
          <IconButton icon="start" labelKey="go_start" onClick={() => playback.seekTo(0)} />
          <IconButton
            icon="undo"
            labelKey="undo"
            disabled={undoStack.length === 0}
            onClick={() => apply(undoTimeline)}
          />
          <IconButton
            icon="redo"
            labelKey="redo"
            disabled={redoStack.length === 0}
            onClick={() => apply(redoTimeline)}
          />
          {fullscreenButton}
        </div>
      </div>
    </div>
  );
}
