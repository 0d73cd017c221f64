import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { DURATION_S, keyframeFields, withFieldValue } from './model/cameraPath';
import { type Ratio, TIME_TRAVEL_RATIOS } from './model/ratios';
import { NumberField } from './NumberField';
import type { Travel } from './travel';

export function PathControls({ travel }: { travel: Travel }) {
  const { store } = travel;
  const { groups, group, images, ratio, duration, keyframes, isPlaying, isExporting } = useStore(
    store,
    useShallow(({ playhead: _, ...state }) => state),
  );

  function selectGroup(id: string): void {
    const chosen = groups.find((candidate) => candidate.id === id);
    if (chosen) void travel.selectGroup(chosen);
  }

  return (
    <>
      <label>
        <span className="field-label">图片组</span>
        <select
          className="field"
          value={group?.id ?? ''}
          onChange={(event) => selectGroup(event.target.value)}
        >
          <option value="">选择图片组</option>
          {groups.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </select>
      </label>
      <div className="travel-pair">
        <label>
          <span className="field-label">取景比例</span>
          <select
            className="field"
            value={ratio}
            onChange={(event) => store.setState({ ratio: event.target.value as Ratio })}
          >
            {Object.keys(TIME_TRAVEL_RATIOS).map((label) => (
              <option key={label}>{label}</option>
            ))}
          </select>
        </label>
        <NumberField
          label="时长（秒）"
          value={duration}
          min={DURATION_S.min}
          max={DURATION_S.max}
          step={1}
          onCommit={travel.setDuration}
        />
      </div>
      <div className="travel-pair">
        <button
          type="button"
          className="button"
          disabled={images.length === 0 || isExporting}
          aria-label={isPlaying ? '停止预览' : '预览路径'}
          onClick={() => (isPlaying ? travel.pause() : travel.play())}
        >
          {isPlaying ? '停止预览' : '预览路径'}
        </button>
        <button type="button" className="button" disabled={isExporting} onClick={travel.rewind}>
          回到起点
        </button>
      </div>

      <div className="travel-heading">
        <h2>摄像头关键帧</h2>
        <button
          type="button"
          className="button button--small"
          disabled={isExporting}
          onClick={travel.addKeyframe}
        >
          添加当前帧
        </button>
      </div>
      {keyframes.map((keyframe, index) => (
        <fieldset key={index} className="travel-keyframe">
          <legend>帧 {index + 1}</legend>
          {keyframeFields(duration).map((field) => (
            <NumberField
              key={field.name}
              {...field}
              value={keyframe[field.name]}
              onCommit={(entered) =>
                store.setState({ keyframes: withFieldValue(keyframes, index, field, entered) })
              }
            />
          ))}
        </fieldset>
      ))}
    </>
  );
}
