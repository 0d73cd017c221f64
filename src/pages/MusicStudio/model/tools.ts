/** In the order of the stage, from the top. Each one's place, type and accent are in the entry's style sheet. */
export const STUDIO_TOOLS = [
  {
    id: 'compose',
    path: '/vesaro-music',
    texts: 'studio_compose',
    align: 'left',
    mark: 'diamond',
    icon: 'dots',
  },
  {
    id: 'stem-mixer',
    path: '/stem-mixer',
    texts: 'studio_mixer',
    align: 'right',
    mark: 'diamond',
    icon: 'dots',
  },
  { id: 'audio-lab', path: '/audio-lab', texts: 'studio_audio', align: 'left', mark: null, icon: 'rings' },
  { id: 'cover', path: '/cover-music', texts: 'studio_cover', align: 'right', mark: 'ring', icon: 'ripple' },
] as const;

export type StudioTool = (typeof STUDIO_TOOLS)[number];
export type StudioToolId = StudioTool['id'];

/** The `data-guide` value by which the guide finds a tool's entry. */
export const guideAnchor = (id: StudioToolId): string => `music-studio-${id}`;
