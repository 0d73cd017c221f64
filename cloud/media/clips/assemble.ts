/*
 * Makes a clip without encoding anything: it splits a stored loop and the soundtrack into packets,
 * repeats both lists with new timestamps until the duration is covered, and hands them to
 * `muxWebm` in order of time.
 */
import { readFileSync } from 'node:fs';
import {
  clipSizes,
  FRAMES_PER_SECOND,
  type LoopName,
  loopFile,
  type Orientation,
  SOUNDTRACK,
} from './catalogue';
import { muxWebm, type Packet } from './webm';

const IVF_HEADER_BYTES = 32;
const IVF_FRAME_HEADER_BYTES = 12;
/** Both "show existing frame" and "frame type" are clear in the first byte of a VP9 key frame. */
const VP9_NOT_KEY_BITS = 0b1100;

/** Repeats an encoded loop and the soundtrack to the wanted length. */
export function assembleClip(
  loop: LoopName,
  orientation: Orientation,
  seconds: number,
): Uint8Array<ArrayBuffer> {
  const durationMs = Math.round(seconds * 1000);
  const repeat = (track: Packet['track'], source: Buffer[], stepMs: number) =>
    Array.from({ length: Math.ceil(durationMs / stepMs) }, (_, index): Packet => {
      const data = source[index % source.length]!;
      // A first byte of 0x82 has both bits clear and marks a key frame; 0x86 does not.
      const isKeyFrame = track === 'audio' || (data[0]! & VP9_NOT_KEY_BITS) === 0;
      return { track, timeMs: index * stepMs, isKeyFrame, data };
    });

  // Both tracks have steps of 40 ms, so their times coincide. Sorting is stable and keeps video
  // before audio at equal times.
  const packets = [
    ...repeat('video', readIvfFrames(loopFile(loop, orientation)), 1000 / FRAMES_PER_SECOND),
    ...repeat('audio', readSoundtrack(), SOUNDTRACK.packetMs),
  ].sort((a, b) => a.timeMs - b.timeMs);
  return muxWebm(packets, clipSizes[orientation], durationMs);
}

function readIvfFrames(file: URL): Buffer[] {
  const bytes = readFileSync(file);
  const frames: Buffer[] = [];
  for (let offset = IVF_HEADER_BYTES; offset < bytes.length; ) {
    const start = offset + IVF_FRAME_HEADER_BYTES;
    // The frame header begins with the size of the data, which leads to the next header.
    offset = start + bytes.readUInt32LE(offset);
    frames.push(bytes.subarray(start, offset));
  }
  return frames;
}

function readSoundtrack(): Buffer[] {
  const { file, packetBytes } = SOUNDTRACK;
  const bytes = readFileSync(file);
  return Array.from({ length: bytes.length / packetBytes }, (_, index) =>
    bytes.subarray(index * packetBytes, (index + 1) * packetBytes),
  );
}
