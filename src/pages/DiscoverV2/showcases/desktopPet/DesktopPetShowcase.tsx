/*
 * Renders a decorative scene of two windows, a pet and a music workbench, that acts as one slider.
 * useScrub supplies the position and the input handlers; the position is passed on as the CSS
 * variable --dpmod-scrub and also picks a pose from POSES. The phase class is set only during a
 * scrub; in automatic mode the stage carries `is-auto` instead.
 */
import type { CSSProperties } from 'react';
import { classNames } from '@/lib/dom/classNames';
import { times } from '../model/motion';
import type { ShowcaseProps } from '../showcaseProps';
import { useScrub } from './useScrub';
import './DesktopPetShowcase.css';

/**
 * Must stay in ascending order, since the first entry whose `until` exceeds the position wins:
 * 0.23 is idle, 0.24 already thinking, and 0.58 up to 1 music.
 */
const POSES = [
  { phase: 'idle', until: 0.24, image: '/assets/desktop-pet/idle.png' },
  { phase: 'thinking', until: 0.58, image: '/assets/desktop-pet/thinking.png' },
  { phase: 'music', until: Infinity, image: '/assets/desktop-pet/music-playing.png' },
];
/**
 * Each symbol is also its React key, so none may appear twice.
 */
const TOOLS = ['♪', '◇', '▣', '◐'];
const WAVEFORM_PERCENT = [
  18, 29, 46, 31, 62, 77, 44, 69, 88, 53, 72, 39, 64, 84, 48, 71, 33, 58, 76, 42, 61, 28,
];

/**
 * The index can serve as the key because the marks are identical and never change order.
 */
const marks = (count: number) => times(count, (index) => <i key={index} />);

/**
 * All poses are in the DOM at once, and nothing here knows the current one. Which of them shows is
 * up to the classes on the stage, so a new phase also needs styles for its `dpmod-pose-` and
 * `phase-` classes.
 */
function PetWindow() {
  return (
    <div className="dpmod-window dpmod-pet">
      <div className="dpmod-header">
        <i className="dpmod-live" />
        <span className="dpmod-caption">PET WINDOW</span>
        <span className="dpmod-trailing">01</span>
      </div>
      <div className="dpmod-viewport">
        {POSES.map(({ phase, image }) => (
          // As a background, an image that fails leaves no broken icon behind.
          <i
            key={phase}
            className={`dpmod-pose dpmod-pose-${phase}`}
            style={{ backgroundImage: `url(${image})` }}
          />
        ))}
      </div>
      <div className="dpmod-footer">
        ONLINE
        <span className="dpmod-trailing dpmod-bars">{marks(3)}</span>
      </div>
    </div>
  );
}

/**
 * Takes no props, so the scrub can reach these elements only through the stage's classes and the
 * CSS variable they inherit.
 */
function Workbench() {
  return (
    <div className="dpmod-window dpmod-workbench">
      <div className="dpmod-header">
        <b>VESARO</b>
        <span className="dpmod-caption">CREATIVE WORKSPACE</span>
        <span className="dpmod-trailing dpmod-dots">{marks(2)}</span>
      </div>
      <div className="dpmod-body">
        <div className="dpmod-tools">
          {TOOLS.map((tool) => (
            <span key={tool}>{tool}</span>
          ))}
        </div>
        <div className="dpmod-project">
          <div className="dpmod-heading">
            <small>PROJECT 01</small>
            我的创作
            <b>AI</b>
          </div>
          <div className="dpmod-prompt">{marks(3)}</div>
          <div className="dpmod-waveform">
            {WAVEFORM_PERCENT.map((height, index) => (
              <i key={index} style={{ height: `${height}%` }} />
            ))}
            <b className="dpmod-playhead" />
          </div>
          <div className="dpmod-result">{marks(2)}</div>
          <div className="dpmod-result">{marks(2)}</div>
        </div>
      </div>
      <div className="dpmod-timeline" />
    </div>
  );
}

export default function DesktopPetShowcase({ active }: ShowcaseProps) {
  const { position, isAuto, handlers } = useScrub(active);
  // The last pose ends at Infinity, so a position from 0 to 1 always finds one.
  const { phase } = POSES.find(({ until }) => position < until)!;

  // The cast is needed because CSSProperties doesn't know custom properties. The tabIndex lets the
  // stage take focus, without which the arrow keys would never arrive. In automatic mode the
  // position is a constant, so aria-valuetext announces the mode and not a phase.
  return (
    <div
      className={classNames(
        'dpmod-stage',
        active ? 'is-active' : 'is-paused',
        isAuto ? 'is-auto' : `is-scrubbing phase-${phase}`,
      )}
      style={{ '--dpmod-scrub': position } as CSSProperties}
      role="slider"
      tabIndex={0}
      aria-label="桌宠与音乐创作台联动演示"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(position * 100)}
      aria-valuetext={isAuto ? '自动演示' : phase}
      {...handlers}
    >
      <div className="dpmod-backdrop" />
      <PetWindow />
      <Workbench />
      <div className="dpmod-signal">{marks(3)}</div>
    </div>
  );
}
