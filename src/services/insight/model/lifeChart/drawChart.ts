/*
 * Draws one chart onto a canvas in layers: background, grid and labels, then the curve with its
 * filled area, then the point markers. `drawChart` fits the canvas to its container, computes a
 * single `Plot` and hands it to each step, so they share the same scales. The steps also share the
 * context's state, so what one leaves set affects the next. The curve is clipped to the plot,
 * while labels and markers may reach into the margins.
 */
import { sampledPath, setupCanvas, strokeLine } from '@/lib/canvas/drawing';
import { colorFor, isPlain, sortedPoints } from './chart';
import { fmtX, fmtYTick } from './notation';
import { canvasHeightFor, type Plot, type PlotSubject, plotOf, ticksBetween } from './plot';
import { CANVAS_THEMES, type LifeTheme } from './themes';
import { waveOf } from './wave';

const TICK_FONT = "10px 'Outfit',sans-serif";
const MARKER_FONT = "600 10px 'JetBrains Mono','Outfit',monospace";
/**
 * The least room for a step between ticks. A plot 758 px wide has room for 13, which `MAX_X_TICKS`
 * lowers to 12; for the years 0 to 100 `ticksBetween` then picks steps of 10.
 */
const X_TICK_PX = 58;
const Y_TICK_PX = 38;
const MAX_X_TICKS = 12;
const LABEL_GAP_PX = 5;

export interface ChartDrawing extends PlotSubject {
  theme: LifeTheme;
  showMarkers: boolean;
}

function drawGrid(context: CanvasRenderingContext2D, plot: Plot, { view, theme }: ChartDrawing): void {
  const colors = CANVAS_THEMES[theme];
  const { left, right, top, bottom, width, height, toX, toY } = plot;
  context.fillStyle = colors.background;
  context.fillRect(left, top, width, height);

  context.strokeStyle = colors.grid;
  context.fillStyle = colors.label;
  context.font = TICK_FONT;
  context.textAlign = 'right';
  context.textBaseline = 'middle';
  for (const y of ticksBetween(plot.min, plot.max, Math.floor(height / Y_TICK_PX))) {
    strokeLine(context, left, toY(y), right, toY(y));
    // A long label is compressed to the margin's width; otherwise the canvas's edge would cut off its sign
    // and first digits.
    context.fillText(
      fmtYTick(y, document.documentElement.lang),
      left - LABEL_GAP_PX,
      toY(y),
      left - LABEL_GAP_PX,
    );
  }
  context.textAlign = 'center';
  context.textBaseline = 'top';
  for (const x of ticksBetween(view.start, view.end, Math.min(MAX_X_TICKS, Math.floor(width / X_TICK_PX)))) {
    strokeLine(context, toX(x), top, toX(x), bottom);
    context.fillText(fmtX(x), toX(x), bottom + LABEL_GAP_PX);
  }

  // Stroked after the grid, so that the border covers the ends of its lines.
  context.strokeStyle = colors.border;
  context.strokeRect(left, top, width, height);
  // If zero is just the lower or upper limit, the border already marks it.
  if (plot.min < 0 && plot.max > 0) {
    context.strokeStyle = colors.zeroLine;
    context.setLineDash([6, 4]);
    strokeLine(context, left, toY(0), right, toY(0));
    // The curve and the markers are stroked with the same context and would be dashed too.
    context.setLineDash([]);
  }
}

function drawCurve(
  context: CanvasRenderingContext2D,
  plot: Plot,
  { chart, charts, view, theme }: ChartDrawing,
): void {
  const color = colorFor(chart.colorIdx);
  const wave = waveOf(chart, charts);
  // At least 500 samples, and 2.5 per pixel on plots wider than 200 px. `t` is the share of the
  // view: from 20 to 60, 0.25 stands for x = 30.
  const curve = sampledPath(Math.floor(Math.max(2.5 * plot.width, 500)), (t) => {
    const x = view.start + t * plot.span;
    return [plot.toX(x), plot.toY(wave(x))];
  });

  // A copy, so that the two lines along the bottom close the area but aren't stroked with the
  // curve.
  const area = new Path2D(curve);
  area.lineTo(plot.right, plot.bottom);
  area.lineTo(plot.left, plot.bottom);
  const gradient = context.createLinearGradient(0, plot.top, 0, plot.bottom);
  gradient.addColorStop(0, color.light);
  gradient.addColorStop(1, CANVAS_THEMES[theme].fillEnd);
  context.fillStyle = gradient;
  context.fill(area);

  context.lineWidth = 2.5;
  context.strokeStyle = color.main;
  // Set only after the area is filled, so that just the line glows.
  context.shadowColor = color.glow;
  context.shadowBlur = CANVAS_THEMES[theme].shadowBlur;
  context.stroke(curve);
  context.shadowBlur = 0;
}

function drawMarkers(
  context: CanvasRenderingContext2D,
  plot: Plot,
  { chart, view, theme }: ChartDrawing,
): void {
  const { markerFill, markerLabel } = CANVAS_THEMES[theme];
  context.lineWidth = 2;
  context.strokeStyle = colorFor(chart.colorIdx).main;
  context.font = MARKER_FONT;
  for (const point of sortedPoints(chart.points)) {
    // Nothing is clipped here, so a point outside the view would be drawn in the margin or beyond.
    if (point.x < view.start || point.x > view.end) continue;
    const [x, y] = [plot.toX(point.x), plot.toY(point.y)];
    const fillDisc = (radius: number, color: string) => {
      context.beginPath();
      context.arc(x, y, radius, 0, 2 * Math.PI);
      context.fillStyle = color;
      context.fill();
    };
    fillDisc(4.5, markerFill);
    // Outlines the larger disc, whose arc is still the current path. The next `fillDisc` begins a
    // new one.
    context.stroke();
    fillDisc(2, colorFor(chart.colorIdx).main);

    // With the plot's top at 4, a point at y = 20 has its label below. The label is centred on the
    // point because `drawGrid` left `textAlign` at "center".
    const fitsAbove = y - 10 > plot.top + 12;
    context.textBaseline = fitsAbove ? 'bottom' : 'top';
    context.fillStyle = markerLabel;
    context.fillText(fmtX(point.x), x, fitsAbove ? y - 10 : y + 16);
  }
}

/** Draws the chart as wide as the canvas's container; does nothing while that is hidden. */
export function drawChart(canvas: HTMLCanvasElement, drawing: ChartDrawing): void {
  const width = canvas.parentElement?.clientWidth;
  if (!width) return;
  const height = canvasHeightFor(width);
  const context = setupCanvas(canvas, width, height);
  if (!context) return;
  canvas.style.height = `${height}px`;

  const { chart, showMarkers } = drawing;
  const plot = plotOf(drawing, width);
  drawGrid(context, plot, drawing);
  // A merged chart without usable sources still gets a curve, flat at zero.
  if (isPlain(chart) && chart.points.length === 0) return;
  context.save();
  context.beginPath();
  context.rect(plot.left, plot.top, plot.width, plot.height);
  context.clip();
  drawCurve(context, plot, drawing);
  context.restore();
  // Drawn without the clipping, because the first marker is on the plot's edge.
  if (showMarkers && isPlain(chart)) drawMarkers(context, plot, drawing);
}
