const REFERENCE = String.raw`@?(?:参考|參考|原|这[张幅]|這[張幅])?(?:图|圖|照)(?:片|像|相)?\s*(\d*)`;
const START = String.raw`(?:^|[\s，。！？；：,.;:]|把|将|將|让|讓|给|給)\s*`;

/** Only these ask for a change of the image itself. "Its style", "its person" and the like want a new one. */
const EDITS = [
  new RegExp(`${START}${REFERENCE}[^\\s，。！？；,.;]{0,10}?\\s*(?:改|变|變|换|換|转|轉|调成|調成|上色)`),
  new RegExp(`${START}${REFERENCE}\\s*(?:重?[画畫绘繪]成|做成)`),
  new RegExp(`重[画畫绘繪]\\s*${REFERENCE}(?!的)`),
  /\b(?:turn|convert|change|transform|make|redraw|repaint|restyle|edit)\s+(?:@图(\d+)|(?:the|this|my) (?:\w+ )?(?:image|photo|picture)\b(?!['’]s))/i,
];

/** The index of the reference image that the prompt asks to change; -1 if it wants a new image. */
export function editedReference(prompt: string, referenceCount: number): number {
  const edit = EDITS.map((pattern) => pattern.exec(prompt)).find(Boolean);
  if (!edit || referenceCount === 0) return -1;
  const number = Number(edit[1]) || 1;
  return number <= referenceCount ? number - 1 : 0;
}
