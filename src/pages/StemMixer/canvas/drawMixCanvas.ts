/*
 * Paints one frame of the mixer from a snapshot of its state, keeping nothing between frames.
 * Positions within a track are first scaled to the track's share of the timeline, then shifted and
 * magnified by the viewport, while heights come from the track's lane. Waveforms lie at the
 * bottom, followed by the selected track's envelope and guides, then the playhead, the zoom bar
 * and the label. The gestures use the same geometry model, so a stroke lands where the envelope is
 * drawn.
 */
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import { dbToGain, envelopeValueAt } from '@/services/music/model/gain';
import { envelopeY, isZoomed, type Lane, laneOf } from '../model/geometry';
import { smoothPeaks } from '../model/peaks';
import {
  isAudible,
  MAX_PITCH_SEMITONES,
  PARAMETER_COLORS,
  type StemTrack,
  timelineShare,
} from '../model/track';
import { type MixerState, selectedTrackOf } from '../store/state';

/**
 * Canvas y grows downwards, so side -1 draws above the baseline and 1 below it.
 */
const WAVE_STROKES = {
  half: { selectedWidth: 1.8, width: 1.05, glow: 16, sides: [-1] },
  sym: { selectedWidth: 1.5, width: 1, glow: 14, sides: [-1, 1] },
};
const DOT_RADIUS_PX = 3;
/** How much of the amplitude the pitch and pan lines use. */
const GUIDE_REACH = 0.7;
const ZOOM_BAR = { heightPx: 5, fromBottomPx: 7 };

export interface MixScene {
  /**
   * The playhead is a position on the timeline from 0 to 1, or null if there is none to draw.
   */
  state: MixerState;
  playhead: number | null;
  editingLabel(title: string): string;
  emptyLabel: string;
}

type Frame = Pick<CanvasFrame, 'context' | 'width' | 'height'>;

/** A track's place on the canvas; `x` converts a position within the track. */
interface Placement extends Lane {
  x(position: number): number;
}

/**
 * With viewStart 0.25, zoom 2 and a width of 400, position 0.5 lands at (0.5 - 0.25) * 2 * 400 =
 * 200. Results outside the canvas are fine, as the canvas clips them.
 */
const timelineX = ({ viewStart, zoom }: MixerState, width: number, position: number): number =>
  (position - viewStart) * zoom * width;

function place({ width, height }: Frame, state: MixerState, track: StemTrack): Placement {
  // A track's own 0 to 1 covers only its share of the timeline. With a share of 0.5, the track's
  // end is drawn at timeline position 0.5.
  const share = timelineShare(track, state.tracks);
  return {
    ...laneOf(track.waveOffset, state, height),
    x: (position) => timelineX(state, width, position * share),
  };
}

function strokeLine(
  { context }: Frame,
  color: string,
  width: number,
  ...[x1, y1, x2, y2]: [number, number, number, number]
) {
  context.strokeStyle = color;
  context.lineWidth = width;
  context.beginPath();
  context.moveTo(x1, y1);
  context.lineTo(x2, y2);
  context.stroke();
}

function drawWaveform(frame: Frame, state: MixerState, track: StemTrack, rawPeaks: Float32Array): void {
  const { context } = frame;
  const { waveStyle } = state;
  const waveStroke = WAVE_STROKES[waveStyle];
  const { baseline, amplitude, x } = place(frame, state, track);
  const peaks = waveStyle === 'half' ? smoothPeaks(rawPeaks) : rawPeaks;
  const isSelected = track.id === state.selectedTrackId;
  const gain = dbToGain(track.gainDb);

  // Alpha, shadow and line settings would otherwise leak into everything painted after this
  // waveform.
  context.save();
  context.lineJoin = 'bevel';
  context.lineWidth = isSelected ? waveStroke.selectedWidth : waveStroke.width;
  context.strokeStyle = isSelected ? '#f3e7ff' : 'rgba(210,216,226,.28)';
  // Being inaudible outranks being selected: such a track is faint and has no glow, even when it
  // is the selected one.
  if (!isAudible(track, state.tracks)) context.globalAlpha = 0.14;
  else if (!isSelected) context.globalAlpha = 0.32;
  else {
    context.shadowColor = 'rgba(214,185,255,.9)';
    context.shadowBlur = waveStroke.glow;
  }
  context.beginPath();
  for (const side of waveStroke.sides) {
    // Each side starts with its own `moveTo`, so the upper and lower halves of "sym" aren't joined
    // by a line.
    for (let index = 0; index < peaks.length; index += 1) {
      const position = index / (peaks.length - 1);
      // The level is capped at the lane's amplitude. A peak of 0.5 at 0 dB under an envelope value
      // of 4 would give 2, and is drawn as 1.
      const level = Math.min(1, peaks[index]! * gain * envelopeValueAt(track.volumeEnvelope, position));
      context[index === 0 ? 'moveTo' : 'lineTo'](x(position), baseline + side * level * amplitude[waveStyle]);
    }
  }
  context.stroke();
  context.restore();
}

function drawEnvelope({ context }: Frame, track: StemTrack, placement: Placement): void {
  const points = track.volumeEnvelope.map(({ t, v }) => [placement.x(t), envelopeY(placement, v)] as const);
  context.strokeStyle = PARAMETER_COLORS.volume;
  context.fillStyle = PARAMETER_COLORS.volume;
  context.lineWidth = 2;
  context.beginPath();
  // On an empty path the first `lineTo` acts as a `moveTo`, so no separate start is needed.
  for (const [x, y] of points) context.lineTo(x, y);
  context.stroke();
  context.beginPath();
  for (const [x, y] of points) {
    // Moving to the arc's starting point first keeps the dots separate. Without it, lines would
    // join them and the fill would cover the areas in between.
    context.moveTo(x + DOT_RADIUS_PX, y);
    context.arc(x, y, DOT_RADIUS_PX, 0, 2 * Math.PI);
  }
  context.fill();
}

function drawGuides(frame: Frame, track: StemTrack, { baseline, amplitude, x }: Placement): void {
  const guides = [
    { value: track.pitchSemitones / MAX_PITCH_SEMITONES, color: PARAMETER_COLORS.pitch, dash: [6, 4] },
    { value: track.pan, color: PARAMETER_COLORS.pan, dash: [2, 4] },
  ];
  for (const { value, color, dash } of guides) {
    // Zero lies on the baseline and positive values above it. A pan of 0.5 with a "sym" amplitude
    // of 100 px is drawn 0.5 * 100 * 0.7 = 35 px up.
    const y = baseline - value * amplitude.sym * GUIDE_REACH;
    frame.context.setLineDash(dash);
    strokeLine(frame, color, 2, x(0), y, x(1), y);
  }
  // The dash pattern stays on the context, so without this reset the playhead would be dashed as
  // well.
  frame.context.setLineDash([]);
}

function drawZoomBar({ context, width, height }: Frame, { viewStart, zoom }: MixerState): void {
  const top = height - ZOOM_BAR.fromBottomPx;
  context.fillStyle = 'rgba(255,255,255,.08)';
  context.fillRect(0, top, width, ZOOM_BAR.heightPx);
  context.fillStyle = 'rgba(224,192,138,.7)';
  // The thumb is the visible part of the timeline. At zoom 4 and viewStart 0.125 on 400 px, it
  // runs from 50 to 150; `pressAt` in the gestures uses the same numbers for grabbing it.
  context.fillRect(viewStart * width, top, width / zoom, ZOOM_BAR.heightPx);
}

function drawLabel({ context, width }: Frame, label: string, color: string): void {
  context.font = '11px ui-monospace, monospace';
  context.textAlign = 'left';
  // The box starts at 8 and is 28 px wider than the text, so this limit keeps its right edge at
  // least 8 px inside the canvas. `fillText` squeezes a longer label into the width.
  const textWidth = Math.min(context.measureText(label).width, width - 44);
  context.fillStyle = 'rgba(4,9,20,.78)';
  context.fillRect(8, 8, textWidth + 28, 22);
  context.fillStyle = color;
  context.fillRect(16, 16, 6, 6);
  context.fillStyle = '#e6ebf5';
  context.fillText(label, 28, 23, textWidth);
}

function drawNotice({ context, width, height }: Frame, text: string): void {
  context.font = '12px sans-serif';
  context.textAlign = 'center';
  context.fillStyle = 'rgba(222,232,248,.74)';
  // Splits a text into two lines if it would be cut off.
  const middle = context.measureText(text).width > width - 24 ? text.indexOf(' ', text.length / 2) : -1;
  const lines = middle < 0 ? [text] : [text.slice(0, middle), text.slice(middle + 1)];
  for (const [index, line] of lines.entries()) {
    // Two lines sit 9 px above and below the place of a single one, which keeps the block centred.
    context.fillText(line, width / 2, height / 2 + 4 + (index - (lines.length - 1) / 2) * 18, width - 24);
  }
}

export function drawMixCanvas(frame: Frame, { state, playhead, editingLabel, emptyLabel }: MixScene): void {
  const { context, width, height } = frame;
  const included = state.tracks.filter((track) => track.included);
  const selected = selectedTrackOf(state);

  context.clearRect(0, 0, width, height);
  strokeLine(frame, 'rgba(255,255,255,.06)', 1, 0, height / 2, width, height / 2);
  // The notice is for tracks that exist but are all left out; with no tracks at all, nothing is
  // written here.
  if (state.tracks.length > 0 && included.length === 0) drawNotice(frame, emptyLabel);
  for (const track of included) if (track.peaks) drawWaveform(frame, state, track, track.peaks);
  if (selected?.included) {
    const placement = place(frame, state, selected);
    drawEnvelope(frame, selected, placement);
    // `visible` governs only the guides, and the label below appears even if the selected track
    // isn't included.
    if (selected.visible) drawGuides(frame, selected, placement);
  }
  if (playhead !== null) {
    const x = timelineX(state, width, playhead);
    strokeLine(frame, 'rgba(224,192,138,.9)', 1.5, x, 0, x, height);
  }
  if (isZoomed(state)) drawZoomBar(frame, state);
  if (selected) drawLabel(frame, editingLabel(selected.title), selected.color);
}
