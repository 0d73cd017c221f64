import type { MbtiType } from './mbtiTypes';

export interface MbtiTypeDescription {
  title: string;
  summary: string;
  keywords: string[];
}

export const TYPE_DESCRIPTIONS: Record<MbtiType, Record<'zh' | 'zh_tw' | 'en', MbtiTypeDescription>> = {
  INTJ: {
    zh: {
      title: '战略架构师',
      summary: '习惯从长远着眼，把复杂的局面拆成可以一步步实现的蓝图。',
      keywords: ['远见', '独立', '系统思考'],
    },
    zh_tw: {
      title: '戰略架構師',
      summary: '習慣從長遠著眼，把複雜的局面拆成可以一步步實現的藍圖。',
      keywords: ['遠見', '獨立', '系統思考'],
    },
    en: {
      title: 'Strategic Architect',
      summary:
        'You take the long view and turn tangled situations into a blueprint that can be built step by step.',
      keywords: ['Visionary', 'Independent', 'Systematic'],
    },
  },
  INTP: {
    zh: {
      title: '概念探索者',
      summary: '着迷于事物背后的原理，乐于在推演与质疑中逼近答案。',
      keywords: ['好奇', '逻辑', '开放'],
    },
    zh_tw: {
      title: '概念探索者',
      summary: '著迷於事物背後的原理，樂於在推演與質疑中逼近答案。',
      keywords: ['好奇', '邏輯', '開放'],
    },
    en: {
      title: 'Concept Explorer',
      summary: 'You are fascinated by how things work, and close in on answers by reasoning and questioning.',
      keywords: ['Curious', 'Logical', 'Open-minded'],
    },
  },
  ENTJ: {
    zh: {
      title: '目标统筹者',
      summary: '善于看清目标、调动资源，带着团队果断地把事情做成。',
      keywords: ['果断', '领导力', '高效'],
    },
    zh_tw: {
      title: '目標統籌者',
      summary: '善於看清目標、調動資源，帶著團隊果斷地把事情做成。',
      keywords: ['果斷', '領導力', '高效'],
    },
    en: {
      title: 'Goal Orchestrator',
      summary: 'You see the goal clearly, rally what it takes and lead people decisively to the finish.',
      keywords: ['Decisive', 'Leading', 'Efficient'],
    },
  },
  ENTP: {
    zh: {
      title: '创意辩证者',
      summary: '喜欢挑战成见，在观点的碰撞中发现别人没想到的可能。',
      keywords: ['机敏', '创新', '善辩'],
    },
    zh_tw: {
      title: '創意辯證者',
      summary: '喜歡挑戰成見，在觀點的碰撞中發現別人沒想到的可能。',
      keywords: ['機敏', '創新', '善辯'],
    },
    en: {
      title: 'Creative Debater',
      summary: 'You challenge assumptions and find unexpected possibilities where ideas collide.',
      keywords: ['Quick-witted', 'Inventive', 'Outspoken'],
    },
  },
  INFJ: {
    zh: {
      title: '洞察引导者',
      summary: '能读懂人心深处的需要，安静而坚定地朝着理想前行。',
      keywords: ['洞察', '理想', '共情'],
    },
    zh_tw: {
      title: '洞察引導者',
      summary: '能讀懂人心深處的需要，安靜而堅定地朝著理想前行。',
      keywords: ['洞察', '理想', '共情'],
    },
    en: {
      title: 'Insight Guide',
      summary: 'You sense what people need deep down and move toward your ideals with quiet resolve.',
      keywords: ['Insightful', 'Idealistic', 'Empathetic'],
    },
  },
  INFP: {
    zh: {
      title: '价值共鸣者',
      summary: '忠于内心的价值，用想象力和温柔为世界赋予意义。',
      keywords: ['真诚', '想象力', '温柔'],
    },
    zh_tw: {
      title: '價值共鳴者',
      summary: '忠於內心的價值，用想像力和溫柔為世界賦予意義。',
      keywords: ['真誠', '想像力', '溫柔'],
    },
    en: {
      title: 'Value Resonator',
      summary: 'You stay true to your values and give the world meaning through imagination and gentleness.',
      keywords: ['Sincere', 'Imaginative', 'Gentle'],
    },
  },
  ENFJ: {
    zh: {
      title: '关系推动者',
      summary: '看得见每个人的潜力，擅长凝聚人心、带动彼此成长。',
      keywords: ['感染力', '利他', '凝聚力'],
    },
    zh_tw: {
      title: '關係推動者',
      summary: '看得見每個人的潛力，擅長凝聚人心、帶動彼此成長。',
      keywords: ['感染力', '利他', '凝聚力'],
    },
    en: {
      title: 'Connection Catalyst',
      summary: 'You see the potential in everyone and bring people together so that they grow.',
      keywords: ['Inspiring', 'Generous', 'Unifying'],
    },
  },
  ENFP: {
    zh: {
      title: '灵感点燃者',
      summary: '对新鲜的人和想法满怀热情，总能点亮身边人的灵感。',
      keywords: ['热情', '灵感', '自由'],
    },
    zh_tw: {
      title: '靈感點燃者',
      summary: '對新鮮的人和想法滿懷熱情，總能點亮身邊人的靈感。',
      keywords: ['熱情', '靈感', '自由'],
    },
    en: {
      title: 'Inspiration Igniter',
      summary: 'You meet new people and ideas with enthusiasm and spark inspiration in those around you.',
      keywords: ['Enthusiastic', 'Creative', 'Free-spirited'],
    },
  },
  ISTJ: {
    zh: {
      title: '秩序执行者',
      summary: '尊重事实与规则，有条不紊地兑现自己的每一个承诺。',
      keywords: ['可靠', '严谨', '务实'],
    },
    zh_tw: {
      title: '秩序執行者',
      summary: '尊重事實與規則，有條不紊地兌現自己的每一個承諾。',
      keywords: ['可靠', '嚴謹', '務實'],
    },
    en: {
      title: 'Order Executor',
      summary: 'You respect facts and rules and keep every commitment, methodically and without fuss.',
      keywords: ['Reliable', 'Thorough', 'Practical'],
    },
  },
  ISFJ: {
    zh: {
      title: '细节守护者',
      summary: '把关心藏在细节里，默默守护着在意的人和安稳的日常。',
      keywords: ['细心', '忠诚', '体贴'],
    },
    zh_tw: {
      title: '細節守護者',
      summary: '把關心藏在細節裡，默默守護著在意的人和安穩的日常。',
      keywords: ['細心', '忠誠', '體貼'],
    },
    en: {
      title: 'Detail Guardian',
      summary: 'You show care in the details and quietly look after the people and routines that matter.',
      keywords: ['Attentive', 'Loyal', 'Considerate'],
    },
  },
  ESTJ: {
    zh: {
      title: '现实管理者',
      summary: '重视秩序与结果，擅长定下规则，让事情按计划落地。',
      keywords: ['组织力', '担当', '直接'],
    },
    zh_tw: {
      title: '現實管理者',
      summary: '重視秩序與結果，擅長定下規則，讓事情按計畫落實。',
      keywords: ['組織力', '擔當', '直接'],
    },
    en: {
      title: 'Practical Manager',
      summary: 'You value order and results, setting clear rules so that plans turn into reality.',
      keywords: ['Organized', 'Accountable', 'Direct'],
    },
  },
  ESFJ: {
    zh: {
      title: '协作组织者',
      summary: '留意每个人的感受，用周到的安排让集体温暖而有序。',
      keywords: ['热心', '合作', '周到'],
    },
    zh_tw: {
      title: '協作組織者',
      summary: '留意每個人的感受，用周到的安排讓集體溫暖而有序。',
      keywords: ['熱心', '合作', '周到'],
    },
    en: {
      title: 'Collaboration Organizer',
      summary: 'You notice how everyone feels and keep a group warm and running smoothly.',
      keywords: ['Warm', 'Cooperative', 'Thoughtful'],
    },
  },
  ISTP: {
    zh: {
      title: '冷静解构者',
      summary: '冷静观察、亲手验证，总能找到解决问题最省力的办法。',
      keywords: ['冷静', '实干', '灵活'],
    },
    zh_tw: {
      title: '冷靜解構者',
      summary: '冷靜觀察、親手驗證，總能找到解決問題最省力的辦法。',
      keywords: ['冷靜', '實幹', '靈活'],
    },
    en: {
      title: 'Calm Deconstructor',
      summary: 'You observe calmly, test things by hand and find the simplest fix that works.',
      keywords: ['Calm', 'Hands-on', 'Adaptable'],
    },
  },
  ISFP: {
    zh: {
      title: '感受实践者',
      summary: '细腻地感受当下，习惯用行动和作品表达真实的自己。',
      keywords: ['审美', '随和', '细腻'],
    },
    zh_tw: {
      title: '感受實踐者',
      summary: '細膩地感受當下，習慣用行動和作品表達真實的自己。',
      keywords: ['審美', '隨和', '細膩'],
    },
    en: {
      title: 'Experiential Artisan',
      summary: 'You feel the moment keenly and express who you are through what you do and make.',
      keywords: ['Artistic', 'Easygoing', 'Sensitive'],
    },
  },
  ESTP: {
    zh: {
      title: '现场应变者',
      summary: '反应快、敢尝试，越是瞬息万变的场面越能抓住机会。',
      keywords: ['行动力', '大胆', '应变'],
    },
    zh_tw: {
      title: '現場應變者',
      summary: '反應快、敢嘗試，越是瞬息萬變的場面越能抓住機會。',
      keywords: ['行動力', '大膽', '應變'],
    },
    en: {
      title: 'Situational Adapter',
      summary: 'You react fast and dare to try, seizing your chances best when everything is in motion.',
      keywords: ['Energetic', 'Bold', 'Resourceful'],
    },
  },
  ESFP: {
    zh: {
      title: '气氛创造者',
      summary: '全心投入眼前的生活，走到哪里就把快乐带到哪里。',
      keywords: ['活力', '乐观', '表现力'],
    },
    zh_tw: {
      title: '氣氛創造者',
      summary: '全心投入眼前的生活，走到哪裡就把快樂帶到哪裡。',
      keywords: ['活力', '樂觀', '表現力'],
    },
    en: {
      title: 'Atmosphere Creator',
      summary: 'You throw yourself into the life before you and bring joy wherever you go.',
      keywords: ['Lively', 'Optimistic', 'Expressive'],
    },
  },
};
