import type { Size } from '../ratios';

/** One VP8 key frame or one Opus packet. */
export interface Packet {
  track: 'video' | 'audio';
  timeMs: number;
  data: Uint8Array;
}

/** Element IDs of the Matroska format. */
const IDS = {
  EBML: '1a45dfa3',
  DocType: '4282',
  DocTypeVersion: '4287',
  DocTypeReadVersion: '4285',
  Segment: '18538067',
  Info: '1549a966',
  TimestampScale: '2ad7b1',
  Duration: '4489',
  MuxingApp: '4d80',
  WritingApp: '5741',
  Tracks: '1654ae6b',
  TrackEntry: 'ae',
  TrackNumber: 'd7',
  TrackUID: '73c5',
  TrackType: '83',
  CodecID: '86',
  CodecPrivate: '63a2',
  CodecDelay: '56aa',
  SeekPreRoll: '56bb',
  Video: 'e0',
  PixelWidth: 'b0',
  PixelHeight: 'ba',
  Audio: 'e1',
  SamplingFrequency: 'b5',
  Channels: '9f',
  Cues: '1c53bb6b',
  CuePoint: 'bb',
  CueTime: 'b3',
  CueTrackPositions: 'b7',
  CueTrack: 'f7',
  CueClusterPosition: 'f1',
  Cluster: '1f43b675',
  Timestamp: 'e7',
  SimpleBlock: 'a3',
};

/** Each track's number, which is also Matroska's code for its type. */
const TRACKS = { video: 1, audio: 2 };
const NANOSECONDS_PER_MS = 1_000_000;
const OPUS_RATE_HZ = 48_000;
/** Version 1, mono, 312 samples of pre-skip, 48 kHz, no gain, no channel mapping. */
const OPUS_HEAD = Buffer.concat([Buffer.from('OpusHead'), Buffer.from('0101380180bb0000000000', 'hex')]);
/** The pre-skip as a time. */
const OPUS_DELAY_NS = 6_500_000;
/** How much a decoder must hear before its output is right. */
const OPUS_PREROLL_NS = 80_000_000;

const CLUSTER_MS = 2000;

/** A seekable WebM file of packets in time order, the first of them a video frame. */
export function muxWebm(packets: Packet[], size: Size, durationMs: number): Uint8Array<ArrayBuffer> {
  const groups = groupByTime(packets);
  const clusters = groups.map(cluster);
  const header = Buffer.concat([info(durationMs), tracks(size)]);

  // The index precedes the clusters, so that players can seek at once. Its numbers have a fixed width, so its
  // length is known before the positions are.
  const cuesFrom = (firstPosition: number) => {
    let position = firstPosition;
    const points = groups.map((group, index) => {
      const point = cuePoint(group[0]!.timeMs, position);
      position += clusters[index]!.length;
      return point;
    });
    return element('Cues', ...points);
  };
  const cues = cuesFrom(header.length + cuesFrom(0).length);

  const docType = [text('DocType', 'webm'), uint('DocTypeVersion', 4), uint('DocTypeReadVersion', 2)];
  return new Uint8Array(
    Buffer.concat([element('EBML', ...docType), element('Segment', header, cues, ...clusters)]),
  );
}

function groupByTime(packets: Packet[]): Packet[][] {
  const groups: Packet[][] = [];
  for (const packet of packets) {
    const startMs = groups.at(-1)?.[0]?.timeMs ?? -CLUSTER_MS;
    if (packet.track === 'video' && packet.timeMs - startMs >= CLUSTER_MS) groups.push([]);
    groups.at(-1)!.push(packet);
  }
  return groups;
}

const info = (durationMs: number) =>
  element(
    'Info',
    uint('TimestampScale', NANOSECONDS_PER_MS),
    float('Duration', durationMs),
    text('MuxingApp', 'VESARO'),
    text('WritingApp', 'VESARO'),
  );

function tracks({ width, height }: Size): Buffer {
  const entry = (number: number, codec: string, ...settings: Buffer[]) =>
    element(
      'TrackEntry',
      uint('TrackNumber', number),
      uint('TrackUID', number),
      uint('TrackType', number),
      text('CodecID', codec),
      ...settings,
    );
  const video = element('Video', uint('PixelWidth', width), uint('PixelHeight', height));
  const audio = element('Audio', float('SamplingFrequency', OPUS_RATE_HZ), uint('Channels', 1));
  return element(
    'Tracks',
    entry(TRACKS.video, 'V_VP8', video),
    entry(
      TRACKS.audio,
      'A_OPUS',
      element('CodecPrivate', OPUS_HEAD),
      uint('CodecDelay', OPUS_DELAY_NS),
      uint('SeekPreRoll', OPUS_PREROLL_NS),
      audio,
    ),
  );
}

const cuePoint = (timeMs: number, position: number) =>
  element(
    'CuePoint',
    uint('CueTime', timeMs),
    element('CueTrackPositions', uint('CueTrack', TRACKS.video), uint('CueClusterPosition', position)),
  );

function cluster(packets: Packet[]): Buffer {
  const startMs = packets[0]!.timeMs;
  const blocks = packets.map(({ track, timeMs, data }) => {
    const header = Buffer.from([0x80 | TRACKS[track], 0, 0, KEY_FRAME]);
    header.writeInt16BE(timeMs - startMs, 1);
    return element('SimpleBlock', header, data);
  });
  return element('Cluster', uint('Timestamp', startMs), ...blocks);
}

const KEY_FRAME = 0x80;

type ElementName = keyof typeof IDS;

/** Marks a size that takes up four bytes. */
const FOUR_BYTE_SIZE = 0x1000_0000;

function element(name: ElementName, ...content: Uint8Array[]): Buffer {
  const size = content.reduce((sum, part) => sum + part.length, 0);
  return Buffer.concat([Buffer.from(IDS[name], 'hex'), uint32(FOUR_BYTE_SIZE | size), ...content]);
}

function uint32(value: number): Buffer {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32BE(value);
  return bytes;
}

const uint = (name: ElementName, value: number) => element(name, uint32(value));

const text = (name: ElementName, value: string) => element(name, Buffer.from(value));

function float(name: ElementName, value: number): Buffer {
  const bytes = Buffer.alloc(8);
  bytes.writeDoubleBE(value);
  return element(name, bytes);
}
