import { sampledPath, setupCanvas, strokeLine } from '@/lib/canvas/drawing';

/** A function of t, which runs from 0 to 1 across the plot. */
type Wave = (t: number) => number;

const sineWave: Wave = (t) => Math.sin(3 * Math.PI * t) ** 2;
const riseAndFall: Wave = (t) => 1.5 * Math.sin(Math.PI * t);
const wave2Fn: Wave = (t) => riseAndFall(t) - 0.5;
const compositeWave: Wave = (t) => sineWave(t) + wave2Fn(t);

interface DemoChart {
  /** The id of the canvas, and the name of the style variable with its colour. */
  id: string;
  wave: Wave;
  minVal: number;
  maxVal: number;
  overlays?: DemoChart[];
}

const PERSONAL: DemoChart = { id: 'wave1', wave: sineWave, minVal: 0, maxVal: 1 };
const OUTER_FORCE: DemoChart = { id: 'wave2', wave: wave2Fn, minVal: -1, maxVal: 1.5 };
const COMPOSITE: DemoChart = {
  id: 'wave3',
  wave: compositeWave,
  minVal: -1,
  maxVal: 2.5,
  overlays: [PERSONAL, OUTER_FORCE],
};

const MARGIN_PX = { side: 36, top: 10, bottom: 18 };
const ROWS = 4;
const COLUMNS = 10;
const YEARS_PER_COLUMN = 8;

const themeColor = (name: string) => getComputedStyle(document.documentElement).getPropertyValue(`--${name}`);

function drawWave(canvas: HTMLCanvasElement, chart: DemoChart): void {
  const context = setupCanvas(canvas, canvas.clientWidth, canvas.clientHeight);
  if (!context) return;
  const { minVal, maxVal, overlays = [] } = chart;
  const { side: left, top } = MARGIN_PX;
  const [right, bottom] = [canvas.clientWidth - left, canvas.clientHeight - MARGIN_PX.bottom];
  const toX = (t: number) => left + t * (right - left);
  const toY = (value: number) => bottom - ((value - minVal) / (maxVal - minVal)) * (bottom - top);

  context.strokeStyle = themeColor('grid-line');
  context.fillStyle = themeColor('grid-text');
  context.font = '10px JetBrains Mono, monospace';
  for (let row = 0; row <= ROWS; row++) {
    const y = top + (row / ROWS) * (bottom - top);
    strokeLine(context, left, y, right, y);
  }
  context.textAlign = 'center';
  for (let column = 0; column <= COLUMNS; column++) {
    const x = toX(column / COLUMNS);
    strokeLine(context, x, top, x, bottom);
    context.fillText(String(column * YEARS_PER_COLUMN), x, bottom + 12);
  }
  context.textAlign = 'right';
  context.fillText(`+${maxVal}`, left - 6, top + 4);
  context.fillText(String(minVal), left - 6, bottom + 4);
  context.lineWidth = 1.2;
  context.setLineDash([4, 4]);
  strokeLine(context, left, toY(0), right, toY(0));

  const strokeCurve = ({ id, wave }: DemoChart, lineWidth: number, dash: number[]) => {
    context.strokeStyle = themeColor(id);
    context.lineWidth = lineWidth;
    context.setLineDash(dash);
    context.stroke(sampledPath(Math.floor(2 * (right - left)), (t) => [toX(t), toY(wave(t))]));
  };
  context.lineJoin = 'round';
  context.lineCap = 'round';
  strokeCurve(chart, 2.5, []);
  context.globalAlpha = 0.25;
  for (const overlay of overlays) strokeCurve(overlay, 1.2, [6, 4]);
}

export function drawAllWaves(): void {
  for (const chart of [PERSONAL, OUTER_FORCE, COMPOSITE]) {
    drawWave(document.querySelector<HTMLCanvasElement>(`#${chart.id}`)!, chart);
  }
}
