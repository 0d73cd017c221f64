export type Language = 'zh' | 'en';

interface Rules {
  /** How people phrase a request for a song, apart from its subject. */
  request: RegExp[];
  /** Instructions about the music, which aren't sung. */
  order: RegExp;
  /** Where a long sentence may continue on the next line. */
  linkWord: RegExp;
  /** Words that can't begin or end a line. */
  looseEnds: RegExp;
  minLength: number;
  maxLength: number;
}

const RULES: Record<Language, Rules> = {
  zh: {
    request: [
      /^请依据.*创作歌词/,
      /^我?想要/,
      /^.{0,6}?(?:改编?|换)成/,
      /^.{0,8}?一?首(?![都先页次尔歌])/,
      /^[情儿民]?歌曲?(?=[送献]?给)/,
      /^.{0,10}?(?:关于|有关|描写|描述|讲述|主题[是为])/,
      /的(?:[一这那][首种])?(?:歌曲?|音乐|曲子|旋律|歌词|故事|感觉|氛围|心情|场景|画面|.{0,4}(?:小调|版本?))$/,
    ],
    order:
      /歌曲|曲[子风]|旋律|节奏|风格|[男女童]声|流行|摇滚|民谣|电子|说唱|爵士|[古国]风|鼓点|BPM|适合|镜头|电影感|质感|画风|画质|色调|编曲|伴奏|[副主]歌|前奏|氛围|^.{0,5}首歌$|^可以.*唱$|^(?:要有?|不要太|希望能?|整体|最好|尽量|带点|有点)|^[很更最]?(?:好听|欢快|轻快|快乐|开心|温柔|温暖|伤感|悲伤|治愈|浪漫|安静|舒缓|抒情|励志|动感|燃|炸|酷|唯美)$/i,
    linkWord: /^(?:让|把|被|在|和|跟|陪|却|又|还|那|这|像|等|直到|因为|想起|看着|听着|带着)$/,
    looseEnds:
      /^(?:然后|但是?|可是|而且|因为|所以|并且|和|与|以及|还有|就是|的|了|是)+|(?:的|和|与|在|把|被|跟|是|很)+$/g,
    minLength: 2,
    maxLength: 14,
  },
  en: {
    request: [
      /^(?:please )?(?:(?:can|could) you )?(?:i(?:['’]d| would)? (?:want|like|need) )?(?:you )?(?:to )?(?:write|make|create|compose|generate|give|sing|have)? ?(?:me |us )?(?:an? |the |some )?(?:[\w'’&-]+ ){0,6}?(?:song|track|tune|ballad|anthem|lullaby|music|lyrics|piece|something) (?:about|for|of|on|to) /i,
      /^(?:please )?(?:write|sing|make (?:it|this)) about /i,
    ],
    order:
      /\b(?:beats?|bpm|tempo|vocals?|voice|folk|pop|jazz|lo-?fi|hip-?hop|orchestral|genre|style|lyrics?|melody|chorus|verse|instrumental|upbeat|acoustic|make it|please|camera|shots?|cinematic|(?:piano|guitar|drums) only)\b|^good (?:for|to) |^something \w+$|^(?:an? )?(?:[\w-]+ ){0,3}(?:songs?|music|tracks?|tunes?)$/i,
    linkWord:
      /^(?:and|but|when|while|because|with|where|who|until|under|through|as|before|after|like|that|at|by|on|in|from|into|i|we|they|she|he)$/i,
    looseEnds:
      /^(?:(?:and|but|so|then|because|that|which) )+|(?: (?:the|an?|of|with|and|to|for|in|on|my))+$/gi,
    minLength: 3,
    maxLength: 42,
  },
};

const SEPARATORS =
  /[,.;:!?，。；：！？、…~～()（）"“”「」《》\n]+|\s[-–—]+\s|——|(?<=\p{Script=Han})\s+(?=\p{Script=Han})/u;
const MARKS = /\[[^\]]*\]|#\S+|https?:\S+|\p{Extended_Pictographic}\uFE0F?/gu;

const segmenter = new Intl.Segmenter('zh', { granularity: 'word' });

/** Chinese characters count individually, other words between them as one. */
const lengthOf = (line: string, language: Language): number =>
  language === 'en' ? line.length : (line.match(/\p{Script=Han}|[^\s\p{Script=Han}]+/gu) ?? []).length;

function breakLines(sentence: string, language: Language): string[] {
  const { linkWord, maxLength } = RULES[language];
  if (lengthOf(sentence, language) <= maxLength) return [sentence];
  const parts = [''];
  for (const { segment } of segmenter.segment(sentence)) {
    if (linkWord.test(segment)) parts.push('');
    parts[parts.length - 1] += segment;
  }
  const lines = [''];
  for (const part of parts) {
    if (lengthOf(lines.at(-1)! + part, language) > maxLength) lines.push('');
    lines[lines.length - 1] += part;
  }
  // A short remainder makes little sense without its sentence.
  return lines.filter((line) => {
    const length = lengthOf(line, language);
    return length >= maxLength / 2.5 && length <= maxLength;
  });
}

/**
 * The user's own words as lines to sing: whole phrases of the prompt that are about the subject. `simplified`
 * is the prompt in simplified Chinese.
 */
export function phrasesOf(prompt: string, simplified: string, language: Language): string[] {
  const { request, order, looseEnds, minLength } = RULES[language];
  const isSung = (line: string) =>
    line.length >= minLength && /\p{L}/u.test(line) && /\p{Script=Han}/u.test(line) === (language === 'zh');
  const asWritten = (line: string) => {
    const at = simplified.indexOf(line);
    return at < 0 ? line : prompt.slice(at, at + line.length);
  };
  const lines = simplified
    .replace(MARKS, '\n')
    .split(SEPARATORS)
    .map((part) => request.reduce((rest, pattern) => rest.replace(pattern, ''), part.trim()).trim())
    .filter((part) => !order.test(part))
    .flatMap((part) => breakLines(part, language))
    .map((line) => line.trim().replace(looseEnds, '').trim())
    .filter(isSung)
    .map(asWritten);
  return [...new Set(lines)];
}
