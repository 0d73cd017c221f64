import type { TextGroup } from './dictionary';

export const genreGuideTexts = {
  guide_view_aria: { 'zh-CN': '查看风格说明', 'zh-TW': '查看風格說明', en: 'View genre description' },
  guide_custom_genre_hint: {
    'zh-CN': '这是你自定义的风格,暂无内置说明',
    'zh-TW': '這是你自訂的風格,暫無內建說明',
    en: 'This is your custom genre — no built-in description',
  },
  genre_pop_desc: {
    'zh-CN':
      '旋律上口、段落清楚，鼓、贝斯与合成器各守其位，副歌一听就会；听感明亮亲切，适合通勤、聚会和日常循环',
    'zh-TW':
      '旋律上口、段落清楚，鼓、貝斯與合成器各守其位，副歌一聽就會；聽感明亮親切，適合通勤、聚會和日常循環',
    en: 'Clear verses, a chorus you can sing at once, drums and synths kept in their place; bright and close — like a radio in the kitchen.',
  },
  genre_rock_desc: {
    'zh-CN': '失真吉他、真鼓与贝斯撑起骨架，段落层层推高；听感直接有力，适合释放情绪、赶路和现场合唱',
    'zh-TW': '失真吉他、真鼓與貝斯撐起骨架，段落層層推高；聽感直接有力，適合釋放情緒、趕路和現場合唱',
    en: 'Distorted guitars, live drums and bass that climb section by section; direct and strong — a stage with the lights wide open.',
  },
  genre_hiphop_desc: {
    'zh-CN': '鼓点与采样循环打底，人声以说唱的节奏和押韵推进；听感松弛而有态度，适合讲故事、走街和健身',
    'zh-TW': '鼓點與取樣循環打底，人聲以饒舌的節奏和押韻推進；聽感鬆弛而有態度，適合講故事、走街和健身',
    en: 'Looped beats and samples under rhymes that ride the rhythm; relaxed with attitude — a story told on the corner.',
  },
  genre_trap_desc: {
    'zh-CN': '808 低音、滚动踩镲与稀疏的旋律，重拍落得慢而沉；听感冷峻厚重，适合夜行、健身和情绪外放的片段',
    'zh-TW': '808 低音、滾動踩鈸與稀疏的旋律，重拍落得慢而沉；聽感冷峻厚重，適合夜行、健身和情緒外放的片段',
    en: '808 bass, rolling hi-hats and sparse melodies over slow, heavy beats; cold and weighty — a dark street under neon.',
  },
  genre_rnb_desc: {
    'zh-CN': '柔和的电钢琴、圆润的低音与富有转音的人声，节奏略微靠后；听感丝滑亲密，适合夜晚、约会和独处',
    'zh-TW': '柔和的電鋼琴、圓潤的低音與富有轉音的人聲，節奏略微靠後；聽感絲滑親密，適合夜晚、約會和獨處',
    en: 'Soft electric piano, round bass and ornamented vocals slightly behind the beat; silky and intimate — candlelight after midnight.',
  },
  genre_soul_desc: {
    'zh-CN': '管乐、风琴与合唱托着真挚的主唱，和声来自福音传统；听感温暖饱满，适合倾诉、感恩和缓慢的午后',
    'zh-TW': '管樂、風琴與合唱托著真摯的主唱，和聲來自福音傳統；聽感溫暖飽滿，適合傾訴、感恩和緩慢的午後',
    en: 'Horns, organ and choir carry an honest lead voice, with harmonies from gospel; warm and full — a letter read aloud.',
  },
  genre_funk_desc: {
    'zh-CN': '贝斯拍弦、切分吉他与紧密的鼓组咬合在一起，律动大于旋律；听感弹跳诙谐，适合跳舞、派对和提神',
    'zh-TW': '貝斯拍弦、切分吉他與緊密的鼓組咬合在一起，律動大於旋律；聽感彈跳詼諧，適合跳舞、派對和提神',
    en: "Slapped bass, chopped guitar and tight drums locked together, groove before melody; bouncy and witty — feet that won't stay still.",
  },
  genre_electronic_desc: {
    'zh-CN': '合成器、鼓机与声音设计构成全部织体，段落靠音色推进；听感现代清晰，适合专注、夜跑和科技感画面',
    'zh-TW': '合成器、鼓機與聲音設計構成全部織體，段落靠音色推進；聽感現代清晰，適合專注、夜跑和科技感畫面',
    en: 'Synths, drum machines and designed sounds that move by colour; modern and clear — a city seen from above at night.',
  },
  genre_edm_desc: {
    'zh-CN': '四拍底鼓、上升音效与强烈的落点，专为大场地而写；听感高能直接，适合派对、运动和需要爆发的时刻',
    'zh-TW': '四拍底鼓、上升音效與強烈的落點，專為大場地而寫；聽感高能直接，適合派對、運動和需要爆發的時刻',
    en: 'Four-on-the-floor kicks, risers and a big drop, written for large rooms; high energy — ten thousand hands in the air.',
  },
  genre_house_desc: {
    'zh-CN': '稳定的 4/4 底鼓，速度约 120 到 130 BPM，配上灵魂人声与钢琴和弦；听感温热绵长，适合跳舞和长夜',
    'zh-TW': '穩定的 4/4 底鼓，速度約 120 到 130 BPM，配上靈魂人聲與鋼琴和弦；聽感溫熱綿長，適合跳舞和長夜',
    en: 'A steady 4/4 kick at about 120 to 130 BPM with soulful vocals and piano chords; warm and long — a dance floor before sunrise.',
  },
  genre_disco_desc: {
    'zh-CN': '弦乐、切分贝斯与八分踩镲推着四拍底鼓向前；听感华丽欢快，适合复古派对、婚礼和一切想转圈的场合',
    'zh-TW': '弦樂、切分貝斯與八分踩鈸推著四拍底鼓向前；聽感華麗歡快，適合復古派對、婚禮和一切想轉圈的場合',
    en: 'Strings, syncopated bass and eighth-note hats push a four-beat kick; glamorous and glad — a mirror ball starting to turn.',
  },
  genre_synthwave_desc: {
    'zh-CN': '八十年代合成器、门限混响军鼓与琶音低音；听感怀旧又带速度感，适合夜间驾驶、霓虹画面和复古影像',
    'zh-TW': '八十年代合成器、門限殘響軍鼓與琶音低音；聽感懷舊又帶速度感，適合夜間駕駛、霓虹畫面和復古影像',
    en: 'Eighties synths, gated snares and arpeggiated bass; nostalgic with speed — a coast road lit in pink and blue.',
  },
  genre_lofi_desc: {
    'zh-CN': '慢速鼓循环、带噪点的键盘与简短采样，刻意保留粗糙；听感松软安静，适合读书、写作和雨天发呆',
    'zh-TW': '慢速鼓循環、帶噪點的鍵盤與簡短取樣，刻意保留粗糙；聽感鬆軟安靜，適合讀書、寫作和雨天發呆',
    en: 'Slow drum loops, dusty keys and short samples left rough on purpose; soft and quiet — rain on the window while you read.',
  },
  genre_ambient_desc: {
    'zh-CN': '长音铺底、自然声与极少的节奏，音色缓慢变化；听感空旷安宁，适合冥想、入睡和需要留白的画面',
    'zh-TW': '長音鋪底、自然聲與極少的節奏，音色緩慢變化；聽感空曠安寧，適合冥想、入睡和需要留白的畫面',
    en: 'Long pads, natural sounds and hardly any beat, changing slowly; spacious and calm — fog lifting from a lake.',
  },
  genre_jazz_desc: {
    'zh-CN': '摇摆节奏、丰富的和弦与即兴独奏，钢琴、贝斯和铜管轮流说话；听感慵懒考究，适合咖啡馆、深夜和小酌',
    'zh-TW': '搖擺節奏、豐富的和弦與即興獨奏，鋼琴、貝斯和銅管輪流說話；聽感慵懶考究，適合咖啡館、深夜和小酌',
    en: 'Swing, rich chords and improvised solos where piano, bass and horns take turns; lazy yet refined — a small bar after closing.',
  },
  genre_blues_desc: {
    'zh-CN': '十二小节结构、推弦吉他与口琴，歌词反复诉说；听感苦中带甜，适合独饮、长途和放下心事的时候',
    'zh-TW': '十二小節結構、推弦吉他與口琴，歌詞反覆訴說；聽感苦中帶甜，適合獨飲、長途和放下心事的時候',
    en: 'Twelve bars, bent guitar strings and harmonica, with lines that come back; bitter and sweet — a long road with the window down.',
  },
  genre_classical_desc: {
    'zh-CN': '弦乐、木管与钢琴按乐章展开，靠主题发展而非节拍推动；听感典雅深远，适合阅读、仪式和庄重的叙事',
    'zh-TW': '弦樂、木管與鋼琴按樂章展開，靠主題發展而非節拍推動；聽感典雅深遠，適合閱讀、儀式和莊重的敘事',
    en: 'Strings, woodwinds and piano unfold in movements, led by themes and not by beats; elegant and deep — a hall holding its breath.',
  },
  genre_score_desc: {
    'zh-CN': '管弦乐与音效随画面起伏，动机反复出现并不断生长；听感有画面、有张力，适合短片、旁白和高潮场景',
    'zh-TW': '管弦樂與音效隨畫面起伏，動機反覆出現並不斷生長；聽感有畫面、有張力，適合短片、旁白和高潮場景',
    en: 'Orchestra and sound design follow the picture, with motifs that return and grow; vivid and tense — the moment before the door opens.',
  },
  genre_folk_desc: {
    'zh-CN': '木吉他、口琴与朴素的人声，和弦简单，歌词是主角；听感真诚贴近，适合旅途、回忆和围坐的夜晚',
    'zh-TW': '木吉他、口琴與樸素的人聲，和弦簡單，歌詞是主角；聽感真誠貼近，適合旅途、回憶和圍坐的夜晚',
    en: 'Acoustic guitar, harmonica and a plain voice, simple chords and words first; honest and close — friends around a small fire.',
  },
  genre_country_desc: {
    'zh-CN': '木吉他、班卓琴与滑棒吉他讲述家乡和道路；听感开阔亲切，适合自驾、田野画面和轻松的周末',
    'zh-TW': '木吉他、班卓琴與滑棒吉他講述家鄉和道路；聽感開闊親切，適合自駕、田野畫面和輕鬆的週末',
    en: 'Acoustic guitar, banjo and slide guitar telling of home and roads; open and friendly — a pickup under a wide sky.',
  },
  genre_indie_desc: {
    'zh-CN': '不拘一格的吉他与合成器，制作保留手工感，歌词私人；听感清新疏离，适合散步、独处和文艺短片',
    'zh-TW': '不拘一格的吉他與合成器，製作保留手工感，歌詞私人；聽感清新疏離，適合散步、獨處和文藝短片',
    en: 'Guitars and synths without a rulebook, handmade production and private words; fresh and a little distant — a film photo, slightly faded.',
  },
  genre_metal_desc: {
    'zh-CN': '高增益吉他、双踩底鼓与极具张力的人声，速度与重量并重；听感猛烈严密，适合宣泄、游戏和极限运动',
    'zh-TW': '高增益吉他、雙踩底鼓與極具張力的人聲，速度與重量並重；聽感猛烈嚴密，適合宣洩、遊戲和極限運動',
    en: 'High-gain guitars, double kick drums and extreme vocals, speed and weight at once; fierce and exact — a storm that keeps time.',
  },
  genre_punk_desc: {
    'zh-CN': '三个和弦、快速鼓点与喊唱，歌曲短而直接；听感粗粝热血，适合反叛、奔跑和不想解释的时候',
    'zh-TW': '三個和弦、快速鼓點與喊唱，歌曲短而直接；聽感粗糲熱血，適合反叛、奔跑和不想解釋的時候',
    en: 'Three chords, fast drums and shouted lines in short songs; raw and hot-blooded — a note slammed on the table.',
  },
  genre_reggae_desc: {
    'zh-CN': '反拍吉他、厚实的贝斯与松弛的鼓点，重音落在空处；听感晒得暖洋洋，适合海边、假日和放慢脚步',
    'zh-TW': '反拍吉他、厚實的貝斯與鬆弛的鼓點，重音落在空處；聽感曬得暖洋洋，適合海邊、假日和放慢腳步',
    en: 'Off-beat guitar, thick bass and loose drums that stress the gaps; sun-warmed — a hammock near the sea.',
  },
  genre_latin_desc: {
    'zh-CN': '康加鼓、木吉他与铜管交织出舞蹈律动，节奏层次丰富；听感热情明快，适合舞会、夏夜和节庆',
    'zh-TW': '康加鼓、木吉他與銅管交織出舞蹈律動，節奏層次豐富；聽感熱情明快，適合舞會、夏夜和節慶',
    en: 'Congas, nylon guitar and brass woven into a dance, with layered rhythm; passionate and bright — a square on a summer night.',
  },
  genre_kpop_desc: {
    'zh-CN': '多段落拼接、密集的记忆点与精致的人声编排，舞曲底子；听感鲜明高光，适合舞台、练舞和短视频',
    'zh-TW': '多段落拼接、密集的記憶點與精緻的人聲編排，舞曲底子；聽感鮮明高光，適合舞台、練舞和短影音',
    en: 'Many sections, hook after hook and polished vocal parts on a dance beat; vivid and glossy — lights, camera, the whole stage at once.',
  },
  genre_chinese_desc: {
    'zh-CN':
      '古筝、笛子、二胡等民族乐器配五声旋律，常与流行编曲结合；听感悠远含蓄，适合古风故事、山水与节日画面',
    'zh-TW':
      '古箏、笛子、二胡等民族樂器配五聲旋律，常與流行編曲結合；聽感悠遠含蓄，適合古風故事、山水與節日畫面',
    en: 'Guzheng, dizi and erhu with pentatonic melodies, often over pop arrangements; distant and restrained — ink spreading on wet paper.',
  },
} satisfies TextGroup;

export const styleGuideTexts = {
  guide_open_aria: { 'zh-CN': '了解更多', 'zh-TW': '了解更多', en: 'Learn more' },
  guide_close: { 'zh-CN': '关闭', 'zh-TW': '關閉', en: 'Close' },
  guide_audio_pending: { 'zh-CN': '试听片段准备中', 'zh-TW': '試聽片段準備中', en: 'Sample coming soon' },
  guide_play_aria: { 'zh-CN': '播放试听片段', 'zh-TW': '播放試聽片段', en: 'Play sample' },
  guide_stop_aria: { 'zh-CN': '停止试听片段', 'zh-TW': '停止試聽片段', en: 'Stop sample' },
  guide_genre_title: { 'zh-CN': '风格流派指引', 'zh-TW': '風格流派指引', en: 'Genre Guide' },
  guide_genre_subtitle: {
    'zh-CN': '点击任一风格,查看其风格特点与听感说明',
    'zh-TW': '點擊任一風格,查看其風格特點與聽感說明',
    en: 'Tap any genre to see its style traits and how it sounds',
  },
  guide_tempo_title: { 'zh-CN': '速度 · 解析', 'zh-TW': '速度 · 解析', en: 'Tempo · Guide' },
  guide_tempo_intro: {
    'zh-CN': '速度(BPM)指每分钟节拍数,直接决定歌曲的整体律动感与情绪推进强度。',
    'zh-TW': '速度(BPM)指每分鐘節拍數,直接決定歌曲的整體律動感與情緒推進強度。',
    en: "Tempo (BPM) is beats per minute. It dictates a song's overall pace and emotional drive.",
  },
  guide_tempo_lv1: { 'zh-CN': '60-80 BPM · 慢板', 'zh-TW': '60-80 BPM · 慢板', en: '60-80 BPM · Slow' },
  guide_tempo_lv1_d: {
    'zh-CN': '抒情/治愈/夜曲;放松、内省、深情。',
    'zh-TW': '抒情/療癒/夜曲;放鬆、內省、深情。',
    en: 'Ballad / healing / night song; relaxed, introspective, heartfelt.',
  },
  guide_tempo_lv2: { 'zh-CN': '90-110 BPM · 中板', 'zh-TW': '90-110 BPM · 中板', en: '90-110 BPM · Mid' },
  guide_tempo_lv2_d: {
    'zh-CN': '流行/民谣;最常见的传唱区,平稳叙述、贴近呼吸。',
    'zh-TW': '流行/民謠;最常見的傳唱區,平穩敘述、貼近呼吸。',
    en: 'Pop / folk; the most natural singalong zone, steady and breath-aligned.',
  },
  guide_tempo_lv3: { 'zh-CN': '120-140 BPM · 快板', 'zh-TW': '120-140 BPM · 快板', en: '120-140 BPM · Fast' },
  guide_tempo_lv3_d: {
    'zh-CN': '电子/舞曲/律动 Pop;欢快、推进、舞池主战区。',
    'zh-TW': '電子/舞曲/律動 Pop;歡快、推進、舞池主戰區。',
    en: 'Electronic / dance / groove pop; uplifting, propulsive, the dance-floor sweet spot.',
  },
  guide_tempo_lv4: { 'zh-CN': '150+ BPM · 极速', 'zh-TW': '150+ BPM · 極速', en: '150+ BPM · Very fast' },
  guide_tempo_lv4_d: {
    'zh-CN': 'D&B/朋克/Hardcore;高强度、情绪外放。',
    'zh-TW': 'D&B/龐克/Hardcore;高強度、情緒外放。',
    en: 'D&B / punk / hardcore; intense, outward-driven energy.',
  },
  guide_tempo_tip: {
    'zh-CN': '提示:不确定时选择"不限制",由模型按风格自适应给出最合适的 BPM。',
    'zh-TW': '提示:不確定時選擇"不限制",由模型按風格自適應給出最合適的 BPM。',
    en: 'Tip: When unsure, pick "Any" — the model will choose a fitting BPM by style.',
  },
  guide_key_title: { 'zh-CN': '调式 · 解析', 'zh-TW': '調式 · 解析', en: 'Key · Guide' },
  guide_key_intro: {
    'zh-CN': '调式决定旋律的"色彩感"和情绪基调。同一段旋律,换调式后情绪会完全不同。',
    'zh-TW': '調式決定旋律的"色彩感"和情緒基調。同一段旋律,換調式後情緒會完全不同。',
    en: 'A key sets the melodic "color" and emotional tone. The same line in different keys feels entirely different.',
  },
  guide_key_major: { 'zh-CN': '大调 Major', 'zh-TW': '大調 Major', en: 'Major' },
  guide_key_major_d: {
    'zh-CN': '明亮、积极、温暖、开阔。Pop/Rock/儿童歌常用。',
    'zh-TW': '明亮、積極、溫暖、開闊。Pop/Rock/兒童歌常用。',
    en: "Bright, positive, warm, open. Common in pop / rock / children's songs.",
  },
  guide_key_minor: { 'zh-CN': '小调 Minor', 'zh-TW': '小調 Minor', en: 'Minor' },
  guide_key_minor_d: {
    'zh-CN': '忧郁、内敛、深沉。抒情/电影配乐/夜曲常用。',
    'zh-TW': '憂鬱、內斂、深沉。抒情/電影配樂/夜曲常用。',
    en: 'Melancholy, restrained, deep. Common in ballads / film score / nocturnes.',
  },
  guide_key_pent: { 'zh-CN': '五声 Pentatonic', 'zh-TW': '五聲 Pentatonic', en: 'Pentatonic' },
  guide_key_pent_d: {
    'zh-CN': '东方、空灵、民族感。中国风/日本风/民谣常用。',
    'zh-TW': '東方、空靈、民族感。中國風/日本風/民謠常用。',
    en: 'Oriental, ethereal, ethnic. Common in Chinese / Japanese / folk styles.',
  },
  guide_key_blues: { 'zh-CN': '蓝调 Blues Scale', 'zh-TW': '藍調 Blues Scale', en: 'Blues Scale' },
  guide_key_blues_d: {
    'zh-CN': '苦涩、慵懒、表现张力强。Blues/Jazz/R&B 主轴。',
    'zh-TW': '苦澀、慵懶、表現張力強。Blues/Jazz/R&B 主軸。',
    en: 'Bittersweet, languid, expressive. Backbone of blues / jazz / R&B.',
  },
  guide_ts_title: { 'zh-CN': '拍号 · 解析', 'zh-TW': '拍號 · 解析', en: 'Time Signature · Guide' },
  guide_ts_intro: {
    'zh-CN': '拍号定义每小节的节拍数与节拍时值,是律动感的最底层骨架。',
    'zh-TW': '拍號定義每小節的節拍數與節拍時值,是律動感的最底層骨架。',
    en: 'A time signature defines beats per measure and beat value — the deepest layer of groove.',
  },
  guide_ts_34: { 'zh-CN': '3/4 · 圆舞曲', 'zh-TW': '3/4 · 圓舞曲', en: '3/4 · Waltz' },
  guide_ts_34_d: {
    'zh-CN': '"强-弱-弱"循环。优雅、摇摆、华尔兹氛围。',
    'zh-TW': '"強-弱-弱"循環。優雅、搖擺、華爾茲氛圍。',
    en: '"Strong-weak-weak" cycle. Graceful, lilting, waltz feel.',
  },
  guide_ts_44: { 'zh-CN': '4/4 · 通用拍', 'zh-TW': '4/4 · 通用拍', en: '4/4 · Common' },
  guide_ts_44_d: {
    'zh-CN': '最常见拍号,流行/摇滚/电子默认。容易传唱与跟随。',
    'zh-TW': '最常見拍號,流行/搖滾/電子預設。容易傳唱與跟隨。',
    en: 'The default for pop / rock / electronic. Easy to sing and follow.',
  },
  guide_ts_68: { 'zh-CN': '6/8 · 复合拍', 'zh-TW': '6/8 · 複合拍', en: '6/8 · Compound' },
  guide_ts_68_d: {
    'zh-CN': '"333 333"摇曳感。常用于民谣/英伦摇滚/抒情慢板。',
    'zh-TW': '"333 333"搖曳感。常用於民謠/英倫搖滾/抒情慢板。',
    en: '"333 333" lilt. Common in folk / Britpop / slow ballads.',
  },
  guide_ts_78: { 'zh-CN': '7/8 · 不规则拍', 'zh-TW': '7/8 · 不規則拍', en: '7/8 · Irregular' },
  guide_ts_78_d: {
    'zh-CN': '不对称律动。Prog Rock/世界音乐/电影配乐常用。',
    'zh-TW': '不對稱律動。Prog Rock/世界音樂/電影配樂常用。',
    en: 'Asymmetric groove. Common in prog rock / world music / film score.',
  },
  guide_groove_title: {
    'zh-CN': '律动与骨架 · 解析',
    'zh-TW': '律動與骨架 · 解析',
    en: 'Groove & Pattern · Guide',
  },
  guide_groove_intro: {
    'zh-CN': '律动是节奏的"性格"。同一拍号下,选不同律动会让歌曲风骨完全改变。',
    'zh-TW': '律動是節奏的"性格"。同一拍號下,選不同律動會讓歌曲風骨完全改變。',
    en: "Groove is the rhythm's personality. Same time signature, different groove — entirely different feel.",
  },
  guide_groove_tip: {
    'zh-CN': '提示:不熟悉时选 1-2 项即可,避免互相冲突。',
    'zh-TW': '提示:不熟悉時選 1-2 項即可,避免互相衝突。',
    en: 'Tip: pick 1-2 if unsure — too many can clash.',
  },
  groove_four_d: {
    'zh-CN': '每拍踩 4 个底鼓,Disco/EDM 标配,推进力极强。',
    'zh-TW': '每拍踩 4 個底鼓,Disco/EDM 標配,推進力極強。',
    en: 'Four kicks per bar — Disco / EDM staple, maximum drive.',
  },
  groove_syncopated_d: {
    'zh-CN': '强拍偏移,Funk/Latin 灵魂,律动复杂。',
    'zh-TW': '強拍偏移,Funk/Latin 靈魂,律動複雜。',
    en: 'Off-beat accents — Funk / Latin soul, complex groove.',
  },
  groove_swing_d: {
    'zh-CN': '前长后短,Jazz/老 R&B 经典摇摆。',
    'zh-TW': '前長後短,Jazz/老 R&B 經典搖擺。',
    en: 'Long-short pairs — Jazz / classic R&B swing.',
  },
  groove_shuffle_d: {
    'zh-CN': '近似 Swing,但更偏向 Blues 与早期摇滚。',
    'zh-TW': '近似 Swing,但更偏向 Blues 與早期搖滾。',
    en: 'Like swing, leaning Blues and early rock.',
  },
  groove_halftime_d: {
    'zh-CN': '将节奏感拉慢一半,Hip-Hop/Trap 常用。',
    'zh-TW': '將節奏感拉慢一半,Hip-Hop/Trap 常用。',
    en: 'Halves the perceived speed — Hip-Hop / Trap classic.',
  },
  groove_doubletime_d: {
    'zh-CN': '把律动加倍,瞬间提速,推动副歌爆发。',
    'zh-TW': '把律動加倍,瞬間提速,推動副歌爆發。',
    en: 'Doubles the feel — accelerates into chorus drops.',
  },
  groove_bossa_d: {
    'zh-CN': '巴西 Bossa Nova,温柔慵懒的拉丁律动。',
    'zh-TW': '巴西 Bossa Nova,溫柔慵懶的拉丁律動。',
    en: 'Brazilian Bossa Nova — soft, languid Latin sway.',
  },
  groove_funk_d: {
    'zh-CN': '强切分+紧密 16 分音符,The Pocket 之源。',
    'zh-TW': '強切分+緊密 16 分音符,The Pocket 之源。',
    en: 'Heavy syncopation + tight 16ths — origin of "the pocket".',
  },
  groove_trap_d: {
    'zh-CN': '808 + 滚动 hi-hat,慢拍下的暗潮汹涌。',
    'zh-TW': '808 + 滾動 hi-hat,慢拍下的暗潮洶湧。',
    en: '808 kicks + rolling hats — slow, brooding intensity.',
  },
  groove_dnb_d: {
    'zh-CN': '170+ BPM 碎拍,鼓打稠密。',
    'zh-TW': '170+ BPM 碎拍,鼓打稠密。',
    en: '170+ BPM breakbeats, dense drum hits.',
  },
  groove_reggae_d: {
    'zh-CN': 'Off-beat 切分,2、4 拍重音,空气感强。',
    'zh-TW': 'Off-beat 切分,2、4 拍重音,空氣感強。',
    en: 'Off-beat skanks, accents on 2 & 4 — airy bounce.',
  },
  groove_latin_d: {
    'zh-CN': 'Salsa/Mambo/Cumbia 等拉丁打击律动。',
    'zh-TW': 'Salsa/Mambo/Cumbia 等拉丁打擊律動。',
    en: 'Salsa / Mambo / Cumbia — Latin percussion grooves.',
  },
  groove_marching_d: {
    'zh-CN': '军鼓行进感,庄严有序,常用于史诗/进行曲。',
    'zh-TW': '軍鼓行進感,莊嚴有序,常用於史詩/進行曲。',
    en: 'Snare-led march — orderly, used in epic / parade.',
  },
  groove_boombap_d: {
    'zh-CN': '90s Hip-Hop 经典:Boom 大底鼓,Bap 实军鼓。',
    'zh-TW': '90s Hip-Hop 經典:Boom 大底鼓,Bap 實軍鼓。',
    en: '90s Hip-Hop classic: Boom kick + Bap snare.',
  },
  groove_triplet_d: {
    'zh-CN': '一拍三连击,Trap 现代变体常用。',
    'zh-TW': '一拍三連擊,Trap 現代變體常用。',
    en: 'Three hits per beat — modern trap variant.',
  },
  groove_breakbeat_d: {
    'zh-CN': '采样老 Funk Break,UK 电子源头之一。',
    'zh-TW': '取樣老 Funk Break,UK 電子源頭之一。',
    en: 'Sampled funk breaks — root of UK electronic.',
  },
  groove_polyrhythm_d: {
    'zh-CN': '多声部叠加不同律动,世界音乐与现代爵士常见。',
    'zh-TW': '多聲部疊加不同律動,世界音樂與現代爵士常見。',
    en: 'Layered conflicting rhythms — world music / modern jazz.',
  },
  groove_pocket_d: {
    'zh-CN': '紧凑、踏实、带空间的"卡点感",律动的最高境界。',
    'zh-TW': '緊湊、踏實、帶空間的"卡點感",律動的最高境界。',
    en: 'Tight, grounded, breathing — the apex of groove.',
  },
  groove_free_d: {
    'zh-CN': '不固定节拍,自由速度变化,实验/即兴。',
    'zh-TW': '不固定節拍,自由速度變化,實驗/即興。',
    en: 'No fixed pulse — free tempo, experimental / improv.',
  },
} satisfies TextGroup;
