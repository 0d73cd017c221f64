/** There are fewer descriptions than names: they repeat. */
const EXPLORE_CONCEPTS = {
  names: {
    'zh-CN':
      '孤独,恐惧,渴望,愤怒,悲伤,喜悦,迷失,归属,创伤,信任,边界,自我,阴影,原型,直觉,本能,蜕变,执念,放下,当下,内疚,羞耻,力量,爱,遗忘,记忆,梦境,命运,意志,自由,接纳,臣服,失控,掌控,嫉妒,依赖,觉知,慈悲'.split(
        ',',
      ),
    'zh-TW':
      '孤獨,恐懼,渴望,憤怒,悲傷,喜悅,迷失,歸屬,創傷,信任,邊界,自我,陰影,原型,直覺,本能,蛻變,執念,放下,當下,內疚,羞恥,力量,愛,遺忘,記憶,夢境,命運,意志,自由,接納,臣服,失控,掌控,嫉妒,依賴,覺知,慈悲'.split(
        ',',
      ),
    en: 'SOLITUDE,FEAR,DESIRE,ANGER,SORROW,JOY,LOST,BELONGING,TRAUMA,TRUST,BOUNDARY,SELF,SHADOW,ARCHETYPE,INTUITION,INSTINCT,METAMORPHOSIS,OBSESSION,LETTING GO,PRESENCE,GUILT,SHAME,POWER,LOVE,OBLIVION,MEMORY,DREAMSCAPE,DESTINY,WILL,FREEDOM,ACCEPTANCE,SURRENDER,CHAOS,CONTROL,JEALOUSY,DEPENDENCE,AWARENESS,COMPASSION'.split(
      ',',
    ),
  },
  descs: {
    'zh-CN': [
      '孤独是灵魂为自己留出的一间静室。',
      '恐惧是灵魂的信号，指向你将生长的地方。',
      '渴望是心里的罗盘，记得你真正的方向。',
      '愤怒是一团火，守护着你珍视的东西。',
      '悲伤是爱来过之后，留下的回声。',
      '喜悦是灵魂与此刻相认的瞬间。',
      '旧地图失效时，新的道路才会显现。',
      '归属是无需解释，也能安放自己的地方。',
      '创伤是尚未讲完的故事，等待被温柔听见。',
      '信任是看不见彼岸，仍愿意松开双手。',
    ],
    'zh-TW': [
      '孤獨是靈魂為自己留出的一間靜室。',
      '恐懼是靈魂的訊號，指向你將生長的地方。',
      '渴望是心裡的羅盤，記得你真正的方向。',
      '憤怒是一團火，守護著你珍視的東西。',
      '悲傷是愛來過之後，留下的回聲。',
      '喜悅是靈魂與此刻相認的瞬間。',
      '舊地圖失效時，新的道路才會顯現。',
      '歸屬是無需解釋，也能安放自己的地方。',
      '創傷是尚未講完的故事，等待被溫柔聽見。',
      '信任是看不見彼岸，仍願意鬆開雙手。',
    ],
    en: [
      'The quiet room that the soul keeps for itself.',
      'A signal pointing to where you will grow.',
      'A compass that recalls your true direction.',
      'A fire that guards what you hold dear.',
      'The echo that love leaves behind.',
      'The instant the soul meets the present.',
      'When old maps fail, new roads appear.',
      'Where you can rest without explaining.',
      'An unfinished story, waiting to be heard.',
      'Letting go before you can see the shore.',
    ],
  },
};

/**
 * The position in `names` is the concept's identity: a node's idx reads the same concept in each
 * language. All three lists must therefore keep the same order and length, and that length, 38,
 * must match the number of nodes the sky creates. The names are split at commas, so a name can't
 * contain one.
 */
export function getConceptTexts(language: string): { names: string[]; descs: string[] } {
  // Matches exact codes only: 'en' and 'zh-TW' have their own texts, and anything else, such as
  // 'fr' or 'en-US', gets Simplified Chinese.
  const key = language === 'zh-TW' || language === 'en' ? language : 'zh-CN';
  // Hands out the shared arrays, not copies, so callers must not change them.
  return { names: EXPLORE_CONCEPTS.names[key], descs: EXPLORE_CONCEPTS.descs[key] };
}
