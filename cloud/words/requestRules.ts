import type { Language } from './themes/theme';

interface Rules {
  /**
   * How people phrase a request for a song. All that a pattern matches goes, except its group `subject`, which the
   * request names explicitly, or `rest`.
   */
  request: RegExp[];
  /** Instructions about the music, which aren't sung. */
  order: RegExp;
  /** Names moods only, such as "浪漫" or "a bit humorous". */
  mood: RegExp;
  /** Genres, instruments and voices. */
  sound: RegExp;
  /** What else is in a description of the sound, such as "soft" and "with". */
  soundDetail: RegExp;
  /** So short that it is only sung if the request names no subject explicitly. */
  aside: RegExp;
  /** Where a long sentence may continue on the next line. */
  linkWord: RegExp;
  /** Words that can't begin or end a line. */
  looseEnds: RegExp;
  minLength: number;
  maxLength: number;
}

const MOODS =
  '好听|欢快|轻[快松]|愉快|快乐|开心|活泼|可爱|热闹|喜庆|气势|哄睡|助眠|搞笑|幽默|自嘲|温[柔暖馨情]|清[新冷]|苍凉|凄美|俏皮|文艺|复古|魔性|霸气|磅礴|宏大|梦幻|神秘|轻柔|甜蜜?|感[动恩人]|伤感|悲伤|忧伤|沧桑|深情|怀[念旧]|治愈|浪漫|安静|舒缓|抒情|励志|走心|大气|激昂|力量|动感|热血|燃|炸|嗨|洗脑|酷|丧|唯美|庄重|空灵|慵懒';

const MOODS_EN =
  'warm|gentle|soft|slow(?:er)?|fast(?:er)?|quiet|happ(?:y|ier)|sad(?:der)?|fun(?:ny|nier)?|humorous|cheerful|catchy|emotional|romantic|chill|relax(?:ed|ing)|calm|dreamy|dark|moody|uplifting|energetic|epic|nostalgic|melancholic|bittersweet|hopeful|playful|co[sz]y|sweet|light|bright|angry|intense|powerful|simple|short|long|retro|vintage|modern|vibes?|feel(?:ing)?|mood|energy|tone|sound';

const WRITE = '(?:创作|生成|制作|[写唱做作编谱来点搞]|整(?!个))[出成]?';
const PIECE = '一?[首段支个篇]';
const SONG =
  '(?:(?<!国|山|战|酒)(?:儿童|公益|压轴|主打|[情儿民班校队司厂园拉])?歌曲?(?![手声词名单舞颂唱])|歌词|[^的歌]{2,3}曲(?![子风])|曲子|小调|民谣|说唱|rap|(?:背景)?音乐)';
/** What connects a song with its subject or occasion: 用的, 上放的, 那种温柔的. */
const USE = `(?:(?:[上时]?(?:要|能|可以)?[用放唱听写])?[的之])?(?:[那这]种|${PIECE})?(?:(?:${MOODS})的?)*`;
/** 给妈妈 names a person, 给你一个惊喜 doesn't. */
const FOR = '(?:[写唱送献]给|给(?![你他她它自]|我(?![的们家女儿妈爸老奶爷外姐妹哥弟])))';

/** "{subject}" and "{rest}" are the groups of `Rules.request`. */
const keeping = (pattern: string) => new RegExp(pattern.replace(/{([a-z]+)}/, '(?<$1>.{2,}?)'), 'i');

/** Words that only an order contains. */
export const ORDER_WORDS =
  /[歌写]|[来听做要整]一?[首段个]|音乐|风格|rap|\b(?:songs?|music|tunes?|tracks?|beats?|lyrics|lullaby|ballad|anthem|write|create)\b/i;

const anyOf = (...patterns: string[]) => new RegExp(patterns.join('|'), 'i');

export const RULES: Record<Language, Rules> = {
  zh: {
    request: [
      /^请依据.*创作歌词/,
      new RegExp(
        `^(?:AI ?|请|麻烦|随便|可不可以|可以|能不能|你?能|帮忙|[帮替]我们?(?=把|${WRITE})|把|给我(?=${WRITE})|我?(?:想要?|要|需要)(?=听?${PIECE}|${WRITE}|给.*${WRITE}))+`,
      ),
      // 把歌词换成…
      /^.{0,8}?歌词(?:重新)?(?:改编?|换|写)?成?(?=.)|^.{0,6}?(?:改编?|换|翻唱)成|^(?:歌名|标题|题目|主题)(?:就?[叫是为])?/,
      new RegExp(
        `^(?:听|(?:.{0,6}[段文个]话?)?${WRITE}|.{0,8}[变改]成)?(?:${PIECE})?${SONG}?[吗以叫]?$`,
        'i',
      ),
      new RegExp(`^.{0,4}?[给为替帮][他她它]们?${WRITE}.*$`),
      keeping('^以{subject}为主题.*$'),
      // 给妈妈写首歌
      keeping(
        `^.{0,4}?[给为替帮](?!我${WRITE}){subject}[上时]?(?:${WRITE}(?:${PIECE}|的?${SONG}).*|${PIECE}${SONG})$`,
      ),
      // 写一首讲述成长的歌
      keeping(
        `^(?:.{0,12}?(?:关于|有关|描[写述]|讲述|主题[是为])|讲|唱的是|表达对?)(?:一[个段])?{subject}(?:${USE}${SONG}吗?)?$`,
      ),
      // 写给妈妈的歌, 唱给外公听
      keeping(`^(?:${WRITE})?(?:${PIECE}.{0,6}?)?${FOR}{subject}(?:${USE}${SONG}|听)?$`),
      // 写一首温柔的歌送给妈妈, 写首歌感谢医生
      keeping(
        `^(?:听|${WRITE}(?:${PIECE})?|${PIECE}).{0,6}?${SONG}(?:[写唱送献]?给|在)?{subject}(?:听|[上时][用放唱播])?$`,
      ),
      // 摇篮曲给女儿
      keeping(`^.{0,4}?${SONG}[写唱送献]?给(?!了){subject}$`),
      // 写一首春天的歌
      keeping(`^(?:(?:听|${WRITE})${PIECE}|一?首){rest}${USE}(?:${SONG}吗?)?$`),
      keeping(`^(?:听|${WRITE}){rest}${USE}${SONG}吗?$`),
      // 唱出我们的青春
      keeping('^[写唱](?![字信歌戏片作])(?:出|一下)?(?=.{3}){rest}$'),
      // 毕业季的歌
      keeping(`^(?!.*[教听爱欢玩弹了]){rest}${USE}(?<![老唱])${SONG}吗?$`),
      /(?<=[节会庆礼])[上时]?用的?$/,
    ],
    order: anyOf(
      '歌曲|曲(?:[子风]|$)|[合对]唱|旋律|节奏|风格|[男女童](?:声|[高中低]音)|鼓点|BPM|编曲|伴奏|[副主]歌|前奏|氛围',
      '^dj|^ktv|流行|摇滚|民谣|电子|说唱|饶舌|爵士|[古国港]风|[歌语]风$|翻唱|不变$',
      '镜头|电影感|质感|画风|画质|色调',
      // What it is for
      '适合|^(?:可以|能)[让帮用当放在]|^.{1,3}用$|^.{2,4}唱的?$|[友学子们生]唱的?$|一起[唱喊]$|惊喜$',
      '^为主?题|^给?(?:[他她它]们?|自己)听?$|^介绍|^(?:纪念|感谢|庆祝|祝福|表白)(?:[他她它]|一下)?$',
      '^(?:你好|谢谢)$|^.{0,5}首.?歌$|^.歌$|写歌给|让我写|给我[写唱]|^我?想听',
      // How it should sound
      '^(?:要(?![有去走来当做]|.*了$)|不想?要|别太?|希望能?|整体|最好|务必|一定要|尽量|带点|有点)|一[点些]$|[那这](?:种(?:感觉)?|样)$',
      '^(?:来点|加点|多[写加用]|少[写加用]|越(?!来).*越好$|让人|像在|我?想让[你他她大].*[哭笑动心]$|最后要|里?要有.*名字)',
      '^(?:结尾|开头|高潮|口语|语言|前面.*后面)|升调|方言|^.{1,3}感$|^.{0,3}分钟(?:左右|以内)?$|^写.段$|要用$|路线$',
      `^(?:${MOODS})[但又而]`,
    ),
    mood: new RegExp(`^(?:${MOODS}|[很更最又而且但是的地点些])+$`),
    sound:
      /重?金属|摇滚|朋克|爵士|放克|蓝调|嘻哈|电子|舞曲|R&B|[大中小]?提琴|电?(?:钢琴|吉他)|尤克里里|贝斯|古筝|琵琶|二胡|笛子?|唢呐|萨克斯|[小铜圆]号|铜管|弦乐|口琴|竖琴|八音盒|合成器|[双大]?踩?鼓点?|低音炮?|[男女童和人]声/gi,
    soundDetail: new RegExp(
      `${MOODS}|[主独合]奏|[二三四]重奏|失真|转音|有力|[很更最又而且但是的地点些要有多加重快慢低高强一来和与声]`,
      'g',
    ),
    aside: /^(?!.*[我你他她们了去])\p{Script=Han}{1,4}$/u,
    linkWord:
      /^(?:让|把|被|在|和|跟|陪|却|又|还|要|会|就|都|才|终于|正在|已经|那|这|但|可是|像|等|直到|因为|想起|看着|听着|带着)$/,
    looseEnds:
      /^(?:要有|然后|但是?|可是|而且|因为|所以|并且|以及|还有|就是|这是|的|了|是)+|(?:(?<!是.*)的|和|与|(?<![自现实存])在|把|被|跟|还?是|还|很)+$/g,
    minLength: 2,
    maxLength: 14,
  },
  en: {
    request: [
      // Father of the bride song
      /(?<=^(?!(?:i|we|want|need|write|make|create|give|sing)\b)(?:[\w'’]+ ){2,}(?!(?:an?|this|that|the|my|our|your|his|her|same|old) )[\w'’]+) song$/i,
      / (?:but |turned )?(?:as|into) an? (?:\w+ )?(?:song|rap|ballad)$/i,
      /^(?:(?:hi|hey|hello|please|pls) )+| (?:please|pls|lol|haha)$|^sing (?=happy)/gi,
      /^(?:(?:can|could) (?:you?|yu) )?(?:i(?:['’]d| would)? (?:want|like|need) )?(?:you )?(?:to )?(?:write|make|create|compose|generate|give|sing|have)? ?(?:me |us )?(?:an? |the |some )?(?:[\w'’&-]+ ){0,6}?(?:so+n+g|snog|track|tune|ballad|anthem|lullaby|jingle|shanty|carol|hymn|ode|music|lyrics|words|rap|beats|waltz|duet|piece|something(?: [\w-]+)?) (?:to (?:play|sing) (?:at|for|in|to)|(?:to|that) says?|called|titled|dedicated to|a[bout]{2,4}|between|for|4|of|on|to) (?<subject>.+)/i,
      /^(?:(?:can|could) (?:you?|yu) )?(?:(?:write|sing|make(?: it| this)?) a[bout]{2,4}|(?:write|make|sing)(?: [\w']+){1,3} for) (?<subject>.+)|^(?:to|for) (?=my |our |\w+$)/i,
      /^(?:write|make|create|compose) .{0,80}? about (?<subject>.+)/i,
      // 80s synthwave about driving
      /^(?:(?!i['’]|(?:i|you|we|he|she|it|they|who|my|is|are|\w+ing) )[\w'’&-]+ ){1,6}about (?<subject>.+)/i,
    ],
    order: anyOf(
      String.raw`\bbeat$|\b(?:beats|bpm|tempo|vocals?|voices?|lyrics?|melody|chorus|verse|instrumental|acoustic|choir)\b`,
      String.raw`\b(?:folk|pop|jazz|lo-?fi|hip-?hop|orchestral|genre|style|upbeat|camera|shots?|cinematic)\b`,
      String.raw`^(?!my |the )(?:[\w'’-]+ ){0,2}(?:piano|guitars?|strings|drums)(?: only| and \w+)?$`,
      String.raw`^(?:keep it|use (?:simple|her|his|the)|include|add|mention|avoid|start (?:slow|soft|quiet|with)|end (?:on|with)|should (?:be|sound|have)|it (?:should|has to)|i(?: want|['’]d like) it to)\b`,
      String.raw`^(?:no \w+ing|nothing \w+|(?:fe)?male singer|kid[- ]friendly|around \w+ minutes|like a (?:\w+ )?(?:movie|ending|scene).*|for tomorrow|tomorrow|thanks|sing|write)$`,
      '^(?:with lots of|to play at|something (?:he|she|they|we|i) can) |i hope$',
      String.raw`\b(?:make it|please)\b|^good (?:for|to) |^something \w+(?: and \w+)*$`,
      String.raw`^(?:an? )?(?:[\w-]+ ){0,3}(?:songs?|music|tracks?|tunes?|anthem|ballad|lullaby|rap|duet)$`,
      String.raw`^(?:an? )?(?:\w+ )?(?:song|something) that `,
      String.raw`^(?:(?:i|we) )?(?:want|need|write|make|create|give me) (?:.* )?(?:song|lullaby|anthem|rap|ballad|jingle|tune|track)\b`,
    ),
    mood: new RegExp(
      `^(?:(?:${MOODS_EN}|an?|bit|little|very|more|less|and|but|not|too|of|kind)(?: |$))+$`,
      'i',
    ),
    sound:
      /\b(?:metal|rock|punk|jazz|blues|funky?|r&b|reggae|disco|techno|trap|synth(?:wave|s)?|drums?|pianos?|guitars?|ukulele|violins?|cellos?|fiddle|strings|flute|sax(?:ophone)?|trumpet|harp|brass|organ|orchestra|choir|bass|sub|voice|singer)\b/gi,
    soundDetail: new RegExp(
      String.raw`\b(?:${MOODS_EN}|an?|the|and|with|by|of|some|female|male|deep|heavy|double|late|solo|lines?|section|songs?|acoustic|electric)\b`,
      'gi',
    ),
    aside: /^(?!the\b|.*\b(?:my|our|your|i)\b)[\w'’-]+(?: [\w'’-]+){0,2}$/i,
    linkWord:
      /^(?:and|but|for|when|while|because|with|where|who|until|under|through|as|before|after|like|that|at|by|on|in|from|into|i|we|they|she|he)$/i,
    looseEnds:
      /^(?:(?:and|but|so|then|because|that|which|about) )+|(?: (?:the|an?|of|with|and|to|for|in|on|my|where|when|while|who|that|because|until))+$/gi,
    minLength: 3,
    maxLength: 42,
  },
};
