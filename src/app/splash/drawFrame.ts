import type { Backdrop } from './backdrop';
import type { SplashParticle } from './particles';
import { type SplashWave, splashProgress, splashWaveConfig, waveHeight, waveOffset } from './waves';

type Context = CanvasRenderingContext2D;

interface Moment {
  seconds: number;
  /** See `splashProgress`. */
  progress: number;
}

export function drawFrame(
  context: Context,
  backdrop: Backdrop,
  particles: SplashParticle[],
  elapsedMs: number,
): void {
  const moment = { seconds: elapsedMs / 1000, progress: splashProgress(elapsedMs) };
  // Copied pixel by pixel: with the context's scale, it would be resampled in every frame.
  context.save();
  context.resetTransform();
  context.drawImage(backdrop.image, 0, 0);
  context.restore();
  drawResonance(context, backdrop, moment);
  splashWaveConfig.waves.forEach((wave, index) => {
    drawWave(context, backdrop, index, wave, moment);
  });
  for (const particle of particles) drawParticle(context, backdrop, particle, moment);
}

/** Draws the pulsing light in the centre. */
function drawResonance(context: Context, backdrop: Backdrop, { seconds, progress }: Moment): void {
  if (progress < 0.15) return;
  const { width, height, centreX, centreY } = backdrop;
  const strength = Math.min(1, (progress - 0.15) / 0.5);
  const pulse = 0.5 + 0.5 * Math.sin(1.8 * seconds);
  const radius = Math.max(1, 0.2 * Math.min(width, height) * strength);
  const { resonanceInner, resonanceOuter } = splashWaveConfig;
  const light = context.createRadialGradient(centreX, centreY, 0, centreX, centreY, radius);
  light.addColorStop(0, `rgba(${resonanceInner},${0.06 * strength * pulse})`);
  light.addColorStop(0.4, `rgba(${resonanceOuter},${0.03 * strength * pulse})`);
  light.addColorStop(1, `rgba(${resonanceOuter},0)`);
  context.fillStyle = light;
  // The gradient is transparent outside its circle, so a square is enough.
  context.fillRect(centreX - radius, centreY - radius, 2 * radius, 2 * radius);
}

function drawWave(
  context: Context,
  { width, height, centreY, lines, glows }: Backdrop,
  index: number,
  wave: SplashWave,
  { seconds, progress }: Moment,
): void {
  const step = width > 900 ? 3 : 2;
  const swing = waveHeight(wave.amp, height, progress);
  context.beginPath();
  for (let x = 0; x <= width; x += step) {
    context.lineTo(x, centreY + waveOffset(wave, x / width, seconds, swing, height));
  }

  const fade = Math.min(1, 3 * progress);
  const stroke = (colours: CanvasGradient, lineWidth: number, opacity: number) => {
    context.strokeStyle = colours;
    context.lineWidth = lineWidth;
    context.globalAlpha = opacity;
    context.stroke();
  };
  if (wave.haloWidth) stroke(glows[index]!, wave.haloWidth, 0.08 * fade ** 2);
  stroke(glows[index]!, wave.glowWidth, 0.18 * fade ** 2);
  stroke(lines[index]!, wave.mainWidth, fade);
  context.globalAlpha = 1;
}

/** Moves the particle along its wave and draws it with its glow. */
function drawParticle(
  context: Context,
  { width, height, centreY }: Backdrop,
  particle: SplashParticle,
  { seconds, progress }: Moment,
): void {
  particle.xPos += particle.speed;
  if (particle.xPos > 1) particle.xPos -= 1;
  const { xPos, size, brightness, wIdx } = particle;
  const wave = splashWaveConfig.waves[wIdx]!;
  const fade = Math.min(1, 2.5 * progress);
  const opacity = brightness * fade * (0.5 + 0.5 * Math.sin(2 * seconds + 10 * xPos));
  const radius = Math.max(0.01, size * fade);
  const swing = waveHeight(wave.amp, height, progress);
  const y = centreY + waveOffset(wave, xPos, seconds, swing, height);

  context.fillStyle = `rgb(${splashWaveConfig.particleRgb})`;
  const dot = (dotRadius: number, dotOpacity: number) => {
    context.globalAlpha = dotOpacity;
    context.beginPath();
    context.arc(xPos * width, y, dotRadius, 0, 2 * Math.PI);
    context.fill();
  };
  dot(radius, opacity);
  dot(2.2 * radius, 0.08 * opacity);
  context.globalAlpha = 1;
}
