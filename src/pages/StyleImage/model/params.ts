const colors = (list: string): string[] => list.trim().split(/\s+/);

/** The order within a palette decides ties in the nearest-colour search. "free" takes the image's own colours. */
export const PIXEL_PALETTES = {
  free: [] as string[],
  gameboy: colors('#0f380f #306230 #8bac0f #9bbc0f'),
  gbpocket: colors('#1b1b1b #565656 #a8a8a8 #e8e8e8'),
  cga: colors(`
    #000000 #0000aa #00aa00 #00aaaa #aa0000 #aa00aa #aa5500 #aaaaaa
    #555555 #5555ff #55ff55 #55ffff #ff5555 #ff55ff #ffff55 #ffffff
  `),
  nes: colors(`
    #7c7c7c #0000fc #0000bc #4428bc #940084 #a80020 #a81000 #881400
    #503000 #007800 #006800 #005800 #004058 #000000 #000000 #000000
    #bcbcbc #0078f8 #0058f8 #6844fc #d800cc #e40058 #f83800 #e45c10
    #ac7c00 #00b800 #00a800 #00a844 #008888 #000000 #000000 #000000
    #f8f8f8 #3cbcfc #6888fc #9878f8 #f878f8 #f85898 #f87858 #fca044
    #f8b800 #b8f818 #58d854 #58f898 #00e8d8 #787878 #000000 #000000
    #ffffff #a4e4fc #b8b8f8 #d8b8f8 #f8b8f8 #f8a4c0 #f0d0b0 #fce0a8
    #f8d878 #d8f878 #b8f8b8 #b8f8d8 #00fcfc #f8d8f8 #000000 #000000
  `),
  c64: colors(`
    #000000 #ffffff #880000 #aaffee #cc44cc #00cc55 #0000aa #eeee77
    #dd8855 #664400 #ff7777 #333333 #777777 #aaff66 #0088ff #bbbbbb
  `),
  mono: colors('#000000 #ffffff'),
  sepia: colors('#110805 #3d1f10 #7a4522 #b07345 #d4a87a #e8d0a0 #f5ecd8'),
  neon: colors(`
    #000000 #ff0080 #ff6600 #ffff00 #00ff00 #00ffff #0080ff #8800ff
    #ff00ff #ffffff
  `),
  pastel: colors(`
    #ffb3ba #ffdfba #ffffba #baffc9 #bae1ff #ccbaf5 #f5baf5 #ffffff
    #000000 #ffd6e7
  `),
};

export type PixelPreset = keyof typeof PIXEL_PALETTES;
export const PIXEL_PRESETS = Object.keys(PIXEL_PALETTES) as PixelPreset[];

export const PIXEL_SHAPES = ['square', 'circle', 'diamond', 'rounded'] as const;
export type PixelShape = (typeof PIXEL_SHAPES)[number];

export interface PixelArtParams {
  preset: PixelPreset;
  shape: PixelShape;
  /** A cell's edge, in pixels of the source and of the output alike. */
  pixelSize: number;
  /** For the "free" preset only. */
  colorCount: number;
  brightness: number;
  contrast: number;
  saturation: number;
  dithering: boolean;
  edgeDetect: boolean;
  showGrid: boolean;
  edgeColor: string;
  backgroundColor: string;
}

export const DEFAULT_PIXEL_PARAMS: PixelArtParams = {
  preset: 'free',
  shape: 'square',
  pixelSize: 8,
  colorCount: 16,
  brightness: 0,
  contrast: 0,
  saturation: 0,
  dithering: false,
  edgeDetect: false,
  showGrid: false,
  edgeColor: '#000000',
  backgroundColor: '#000000',
};
