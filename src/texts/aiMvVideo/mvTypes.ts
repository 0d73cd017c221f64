/*
 * Describes the seven MV types a user can choose from, in three languages. The entries form a flat
 * table in which the type is encoded in the key: the prefix mv_type_, the type's identifier, then
 * a suffix for the part. Each type has the same seven parts, a title, an English name, a one-line
 * description, a long detail text and three tags, which makes 49 entries. A caller that builds
 * keys from an identifier and a suffix relies on that regularity, so a new type needs the full set
 * and a renamed identifier has to change in all seven keys.
 */
import type { TextGroup } from '../dictionary';

/**
 * The identifier cannot be worked out from the display text: animation_visual is shown as
 * "Animated Visual". The _english entries repeat one string in all three locales, so the English
 * name can appear beside a translated title; leave them untranslated. Each _detail string holds
 * two paragraphs split by \n\n, the first on how the type looks and moves, the second opening with
 * the music it suits. HTML collapses line breaks by default, so the gap shows only if the view
 * preserves whitespace or splits the text. Keep one break per string, so that the three languages
 * divide at the same point.
 */
export const mvTypes = {
  mv_type_narrative_story_title: { 'zh-CN': '剧情叙事型', 'zh-TW': '劇情敘事型', en: 'Narrative Story' },
  mv_type_narrative_story_english: {
    'zh-CN': 'Narrative Story MV',
    'zh-TW': 'Narrative Story MV',
    en: 'Narrative Story MV',
  },
  mv_type_narrative_story_desc: {
    'zh-CN': '把歌词意象写进人物关系，歌曲像一部短片被看见。',
    'zh-TW': '把歌詞意象寫進人物關係，歌曲像一部短片被看見。',
    en: 'Weave lyric imagery into character relationships and let the song unfold like a short film.',
  },
  mv_type_narrative_story_detail: {
    'zh-CN':
      '以人物、关系、场所和情绪转折推动整支 MV。歌词里的地点、物件、季节、梦境与隐喻会成为故事线索、关键道具和人物行动：前奏交代处境，主歌埋下线索，副歌抵达关系或目标的高点，尾奏留下余韵。歌词被编进前因后果，而不是逐句图解。\n\n适合流行、民谣、R&B 与抒情歌曲，尤其是歌词里有人物和往事的作品。画面聚焦人物的眼神、选择与关系变化，让观众像看一部短片那样听完整首歌。',
    'zh-TW':
      '以人物、關係、場所和情緒轉折推動整支 MV。歌詞裡的地點、物品、季節、夢境與隱喻會成為故事線索、關鍵道具和人物行動：前奏交代處境，主歌埋下線索，副歌抵達關係或目標的高點，尾奏留下餘韻。歌詞被編進前因後果，而不是逐句圖解。\n\n適合流行、民謠、R&B 與抒情歌曲，尤其是歌詞裡有人物和往事的作品。畫面聚焦人物的眼神、選擇與關係變化，讓觀眾像看一部短片那樣聽完整首歌。',
    en: 'Characters, relationships, places, and emotional turns drive the MV. The places, objects, seasons, dreams, and metaphors in the lyrics become clues, key props, and actions: the intro sets the situation, the verse plants the clues, the chorus brings the relationship or goal to its peak, and the outro lingers. Lyrics are woven into cause and effect rather than shown line by line.\n\nSuits pop, folk, R&B, and ballads, especially songs whose lyrics hold people and memories. The images focus on glances, choices, and shifting relationships, so the song plays like a short film.',
  },
  mv_type_narrative_story_tag_1: { 'zh-CN': '剧情电影感', 'zh-TW': '劇情電影感', en: 'Cinematic story' },
  mv_type_narrative_story_tag_2: { 'zh-CN': '歌词线索', 'zh-TW': '歌詞線索', en: 'Lyric clues' },
  mv_type_narrative_story_tag_3: { 'zh-CN': '情绪递进', 'zh-TW': '情緒遞進', en: 'Emotional arc' },
  mv_type_performance_stage_title: { 'zh-CN': '歌手表演型', 'zh-TW': '歌手表演型', en: 'Performance Stage' },
  mv_type_performance_stage_english: {
    'zh-CN': 'Performance Stage MV',
    'zh-TW': 'Performance Stage MV',
    en: 'Performance Stage MV',
  },
  mv_type_performance_stage_desc: {
    'zh-CN': '在真实演出现场捕捉歌手与听众的情绪。',
    'zh-TW': '在真實演出現場捕捉歌手與聽眾的情緒。',
    en: 'Capture the singer and audience in a real performance setting.',
  },
  mv_type_performance_stage_detail: {
    'zh-CN':
      '让歌手在小型音乐会、Livehouse、酒吧驻唱、户外音乐节、街头、天台或庭院里真实演唱。主歌观察呼吸、眼神、麦克风和与听众的交流，副歌捕捉合唱、自然光变化与掌声，间奏记录调音、候场等细节。除非创意描述提出，不加入舞蹈编排、舞台机械或巨型灯阵。\n\n适合人声突出、现场感强的流行、民谣、摇滚与爵士作品。画面聚焦歌手的演唱状态、真实的场地质感，以及台上台下彼此回应的瞬间。',
    'zh-TW':
      '讓歌手在小型音樂會、Livehouse、酒吧駐唱、戶外音樂節、街頭、天台或庭院裡真實演唱。主歌觀察呼吸、眼神、麥克風和與聽眾的交流，副歌捕捉合唱、自然光變化與掌聲，間奏記錄調音、候場等細節。除非創意描述提出，不加入舞蹈編排、舞台機械或巨型燈陣。\n\n適合人聲突出、現場感強的流行、民謠、搖滾與爵士作品。畫面聚焦歌手的演唱狀態、真實的場地質感，以及台上台下彼此回應的瞬間。',
    en: "The singer performs in a real venue: a small concert, a live house or bar residency, an outdoor festival, a street, a rooftop, or a courtyard. Verses watch breath, gaze, the microphone, and contact with listeners; choruses catch sing-alongs, changing natural light, and applause; interludes keep real details such as tuning and waiting. No dance, choreography, stage machinery, or giant light arrays unless the creative brief asks for them.\n\nSuits pop, folk, rock, and jazz with a strong voice and a live feel. The images focus on the singer's presence, the texture of a real venue, and the moments when stage and audience answer each other.",
  },
  mv_type_performance_stage_tag_1: { 'zh-CN': '歌手特写', 'zh-TW': '歌手特寫', en: 'Singer close-ups' },
  mv_type_performance_stage_tag_2: { 'zh-CN': '现场空间', 'zh-TW': '現場空間', en: 'Live spaces' },
  mv_type_performance_stage_tag_3: { 'zh-CN': '观众互动', 'zh-TW': '觀眾互動', en: 'Audience connection' },
  mv_type_visual_atmosphere_title: { 'zh-CN': '视觉氛围型', 'zh-TW': '視覺氛圍型', en: 'Visual Atmosphere' },
  mv_type_visual_atmosphere_english: {
    'zh-CN': 'Visual Atmosphere MV',
    'zh-TW': 'Visual Atmosphere MV',
    en: 'Visual Atmosphere MV',
  },
  mv_type_visual_atmosphere_desc: {
    'zh-CN': '用色彩、光影和空间状态表达情绪。',
    'zh-TW': '用色彩、光影和空間狀態表達情緒。',
    en: 'Uses color, light, and space to express emotion.',
  },
  mv_type_visual_atmosphere_detail: {
    'zh-CN':
      '不依赖完整剧情，而是由光线、色彩、天气、房间、窗景和人物状态承载情绪。镜头以缓慢的移动、停留与叠化跟随音乐呼吸，始终置身真实的空间与自然的材质之中，不使用抽象装置或违背现实的尺度。\n\n适合抒情歌曲、氛围电子、City Pop、Lo-fi 与轻摇滚。画面聚焦光影的流动、空间的质感和人物安静的片刻，让情绪慢慢浮现。',
    'zh-TW':
      '不依賴完整劇情，而是由光線、色彩、天氣、房間、窗景和人物狀態承載情緒。鏡頭以緩慢的移動、停留與疊化跟隨音樂呼吸，始終置身真實的空間與自然的材質之中，不使用抽象裝置或違背現實的尺度。\n\n適合抒情歌曲、氛圍電子、City Pop、Lo-fi 與輕搖滾。畫面聚焦光影的流動、空間的質感和人物安靜的片刻，讓情緒慢慢浮現。',
    en: "Light, color, weather, rooms, window views, and the characters' states carry the emotion instead of a complete plot. The camera breathes with the music through slow moves, holds, and dissolves, and stays in real spaces with natural materials, without abstract installations or impossible scale.\n\nSuits ballads, ambient electronic, City Pop, Lo-fi, and light rock. The images focus on drifting light, the texture of a space, and quiet moments, letting the mood surface slowly.",
  },
  mv_type_visual_atmosphere_tag_1: { 'zh-CN': '光影情绪', 'zh-TW': '光影情緒', en: 'Light and mood' },
  mv_type_visual_atmosphere_tag_2: { 'zh-CN': '空间质感', 'zh-TW': '空間質感', en: 'Spatial texture' },
  mv_type_visual_atmosphere_tag_3: { 'zh-CN': '慢镜头', 'zh-TW': '慢鏡頭', en: 'Slow shots' },
  mv_type_beat_sync_title: { 'zh-CN': '节奏卡点型', 'zh-TW': '節奏卡點型', en: 'Beat Sync' },
  mv_type_beat_sync_english: { 'zh-CN': 'Beat Sync MV', 'zh-TW': 'Beat Sync MV', en: 'Beat Sync MV' },
  mv_type_beat_sync_desc: {
    'zh-CN': '按鼓点与重拍切镜，制造高能冲击。',
    'zh-TW': '按鼓點與重拍切鏡，製造高能衝擊。',
    en: 'Cuts on drums and accents for high-energy impact.',
  },
  mv_type_beat_sync_detail: {
    'zh-CN':
      '把鼓点、重拍、停顿、Drop 和副歌爆点转化为切镜、动作定格、灯光闪烁与转场爆发。舞蹈、奔跑、舞台、光束、速度线和波形图案构成主要画面，每一次切换都落在音乐的发力点上。\n\n适合电子、说唱、舞曲、摇滚和节奏鲜明的流行歌曲，也适合短视频宣传。画面聚焦动作的力度、切换的速度与高能段落的视觉冲击。',
    'zh-TW':
      '把鼓點、重拍、停頓、Drop 和副歌爆點轉化為切鏡、動作定格、燈光閃爍與轉場爆發。舞蹈、奔跑、舞台、光束、速度線和波形圖案構成主要畫面，每一次切換都落在音樂的發力點上。\n\n適合電子、說唱、舞曲、搖滾和節奏鮮明的流行歌曲，也適合短影片宣傳。畫面聚焦動作的力度、切換的速度與高能段落的視覺衝擊。',
    en: 'Drums, accents, pauses, drops, and chorus hits become cuts, freezes in the action, flashes of light, and bursting transitions. Dance, running, stages, beams, speed lines, and waveform motifs fill the frame, and every switch lands where the music strikes.\n\nSuits electronic, rap, dance, rock, and rhythmic pop, as well as short-video promotion. The images focus on the force of movement, the pace of the cuts, and the impact of the high-energy passages.',
  },
  mv_type_beat_sync_tag_1: { 'zh-CN': '鼓点切换', 'zh-TW': '鼓點切換', en: 'Drum cuts' },
  mv_type_beat_sync_tag_2: { 'zh-CN': '动作快切', 'zh-TW': '動作快切', en: 'Action cuts' },
  mv_type_beat_sync_tag_3: { 'zh-CN': '高能转场', 'zh-TW': '高能轉場', en: 'High-energy transitions' },
  mv_type_experimental_art_title: { 'zh-CN': '艺术实验型', 'zh-TW': '藝術實驗型', en: 'Experimental Art' },
  mv_type_experimental_art_english: {
    'zh-CN': 'Experimental Art MV',
    'zh-TW': 'Experimental Art MV',
    en: 'Experimental Art MV',
  },
  mv_type_experimental_art_desc: {
    'zh-CN': '用超现实空间和装置感探索艺术边界。',
    'zh-TW': '用超現實空間和裝置感探索藝術邊界。',
    en: 'Explores visual boundaries with surreal spaces and installation-like scenes.',
  },
  mv_type_experimental_art_detail: {
    'zh-CN':
      '用抽象空间、镜面装置、液态材质、身体剪影、符号拼贴和非线性转场，让音乐的结构、噪声、静默与情绪变得可以感知。画面不急于讲清一个故事，而是让形态随着声音生长、断裂与重组。\n\n适合先锋电子、实验流行、概念单曲与艺术短片。画面聚焦材质、符号和空间之间出人意料的关系，为观众留下自由解读的余地。',
    'zh-TW':
      '用抽象空間、鏡面裝置、液態材質、身體剪影、符號拼貼和非線性轉場，讓音樂的結構、噪聲、靜默與情緒變得可以感知。畫面不急於講清一個故事，而是讓形態隨著聲音生長、斷裂與重組。\n\n適合先鋒電子、實驗流行、概念單曲與藝術短片。畫面聚焦材質、符號和空間之間出人意料的關係，為觀眾留下自由解讀的餘地。',
    en: "Abstract spaces, mirror installations, liquid materials, body silhouettes, symbol collage, and non-linear transitions make the music's structure, noise, silence, and emotion perceptible. Rather than explain a story, forms grow, break, and regroup with the sound.\n\nSuits avant-garde electronic, experimental pop, concept singles, and art films. The images focus on unexpected relations between materials, symbols, and spaces, and leave the reading open to the viewer.",
  },
  mv_type_experimental_art_tag_1: { 'zh-CN': '超现实', 'zh-TW': '超現實', en: 'Surreal' },
  mv_type_experimental_art_tag_2: { 'zh-CN': '装置美学', 'zh-TW': '裝置美學', en: 'Installation aesthetics' },
  mv_type_experimental_art_tag_3: { 'zh-CN': '抽象符号', 'zh-TW': '抽象符號', en: 'Abstract symbols' },
  mv_type_animation_visual_title: { 'zh-CN': '动画视觉型', 'zh-TW': '動畫視覺型', en: 'Animated Visual' },
  mv_type_animation_visual_english: {
    'zh-CN': 'Animated Visual MV',
    'zh-TW': 'Animated Visual MV',
    en: 'Animated Visual MV',
  },
  mv_type_animation_visual_desc: {
    'zh-CN': '根据歌曲气质匹配最合适的动画形式与视觉风格。',
    'zh-TW': '根據歌曲氣質匹配最合適的動畫形式與視覺風格。',
    en: 'Match each song with the animation form and visual style that suits it best.',
  },
  mv_type_animation_visual_detail: {
    'zh-CN':
      '从二维手绘、水彩、水墨、赛璐璐、剪纸拼贴、定格、黏土、偶动画、像素、低多边形、风格化三维、动态图形、动态文字与混合媒介中，为歌曲选定一种动画形式，并依据情绪、速度、层次和音色，统一线条、色彩、材质、运动、空间变形与转场的规则。\n\n适合想象力丰富、角色感鲜明或难以实拍的歌曲，不限曲风。画面聚焦统一的美术语言与跟随音乐变化的运动，让整支 MV 自成一个世界。',
    'zh-TW':
      '從二維手繪、水彩、水墨、賽璐璐、剪紙拼貼、定格、黏土、偶動畫、像素、低多邊形、風格化三維、動態圖形、動態文字與混合媒介中，為歌曲選定一種動畫形式，並依據情緒、速度、層次和音色，統一線條、色彩、材質、運動、空間變形與轉場的規則。\n\n適合想像力豐富、角色感鮮明或難以實拍的歌曲，不限曲風。畫面聚焦統一的美術語言與跟隨音樂變化的運動，讓整支 MV 自成一個世界。',
    en: "One animation form is chosen for the song among 2D hand-drawn, watercolor, ink wash, cel, paper-cut collage, stop motion, clay, puppets, pixels, low-poly, stylized 3D, motion graphics, kinetic type, and mixed media. Consistent rules for line, color, material, motion, spatial deformation, and transitions are drawn from the music's mood, tempo, layers, and timbre.\n\nSuits songs of any genre that are imaginative, full of character, or hard to film. The images focus on one coherent art style and on motion that follows the music, so the MV becomes a world of its own.",
  },
  mv_type_animation_visual_tag_1: { 'zh-CN': '二维与手绘', 'zh-TW': '二維與手繪', en: '2D and hand-drawn' },
  mv_type_animation_visual_tag_2: { 'zh-CN': '定格与三维', 'zh-TW': '定格與三維', en: 'Stop motion and 3D' },
  mv_type_animation_visual_tag_3: {
    'zh-CN': '图形与混合媒介',
    'zh-TW': '圖形與混合媒介',
    en: 'Graphic and mixed media',
  },
  mv_type_promo_edit_title: { 'zh-CN': '混剪宣传型', 'zh-TW': '混剪宣傳型', en: 'Promo Edit' },
  mv_type_promo_edit_english: { 'zh-CN': 'Promo Edit MV', 'zh-TW': 'Promo Edit MV', en: 'Promo Edit MV' },
  mv_type_promo_edit_desc: {
    'zh-CN': '高光镜头、标题贴片与 Hook 段快速传播。',
    'zh-TW': '高光鏡頭、標題貼片與 Hook 段快速傳播。',
    en: 'Highlight shots, title slates, and hook sections for fast promotion.',
  },
  mv_type_promo_edit_detail: {
    'zh-CN':
      '把表演、舞台、造型、城市、车辆、观众与标题贴片剪成高密度的高光混剪，服务于歌曲的发行与宣传。围绕 30 秒 Hook 展开，用强节奏、大标题、分屏、快速切换和高对比画面在最短时间内抓住注意力。\n\n适合新歌预告、专辑发行、巡演宣传和社交平台传播，尤其是副歌记忆点鲜明的作品。画面聚焦歌手形象、歌名信息与最有冲击力的瞬间。',
    'zh-TW':
      '把表演、舞台、造型、城市、車輛、觀眾與標題貼片剪成高密度的高光混剪，服務於歌曲的發行與宣傳。圍繞 30 秒 Hook 展開，用強節奏、大標題、分割畫面、快速切換和高對比畫面在最短時間內抓住注意力。\n\n適合新歌預告、專輯發行、巡演宣傳和社群平台傳播，尤其是副歌記憶點鮮明的作品。畫面聚焦歌手形象、歌名資訊與最有衝擊力的瞬間。',
    en: 'A dense highlight edit of performance, stage, styling, city, vehicles, audience, and title cards, made for release and promotion. It is built on a 30-second hook and uses strong rhythm, big titles, split screens, fast switches, and high contrast to catch attention at once.\n\nSuits single teasers, album releases, tour promotion, and social media, especially songs with a memorable chorus. The images focus on the artist, the song title, and the most striking moments.',
  },
  mv_type_promo_edit_tag_1: { 'zh-CN': '高光混剪', 'zh-TW': '高光混剪', en: 'Highlight edit' },
  mv_type_promo_edit_tag_2: { 'zh-CN': '宣发标题', 'zh-TW': '宣發標題', en: 'Promo titles' },
  mv_type_promo_edit_tag_3: { 'zh-CN': '30秒Hook', 'zh-TW': '30秒Hook', en: '30s hook' },
} satisfies TextGroup;
