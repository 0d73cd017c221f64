/**
 * Draws line icons from a table of SVG paths. The table's keys also form the type of the valid
 * names, so a new entry can be used at once and an unknown name does not compile.
 */
const PATHS = {
  back: 'M19 12H5m6-6-6 6 6 6',
  upload: 'M12 19V5m-6 6 6-6 6 6',
  vault: 'M6 4h12a2 2 0 0 1 2 2v12a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2ZM4 10h16m-10 4h4',
  help: 'M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18ZM9.4 9.5a2.7 2.7 0 1 1 4 2.3c-.9.5-1.4 1-1.4 1.9m0 3v.1',
  sliders: 'M5 20v-6m0-4V4m7 16v-8m0-4V4m7 16v-4m0-4V4M3 14h4m3-6h4m3 8h4',
  pen: 'M16.5 4.5a2.1 2.1 0 0 1 3 3L8 19l-4 1 1-4ZM14.5 6.5l3 3',
  diary: 'M7 3h11a1 1 0 0 1 1 1v16a1 1 0 0 1-1 1H7a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2Zm2 5h6m-6 4h4',
  microphone: 'M12 3a3 3 0 0 0-3 3v5a3 3 0 0 0 6 0V6a3 3 0 0 0-3-3ZM5.5 11a6.5 6.5 0 0 0 13 0M12 17.5V21',
  waves: 'M4 10v4m4-7v10m4-13v16m4-12v8m4-5v2',
};

export type MemoIconName = keyof typeof PATHS;

export function MemoIcon({ name, size = 20 }: { name: MemoIconName; size?: number }) {
  // The paths rely on this 24-unit box. `size` scales the stroke as well: at 17, it is 1.5 * 17 /
  // 24, or about 1.06 pixels wide.
  return (
    <svg aria-hidden="true" width={size} height={size} viewBox="0 0 24 24" fill="none">
      <path
        d={PATHS[name]}
        stroke="currentColor"
        strokeWidth={1.5}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </svg>
  );
}
