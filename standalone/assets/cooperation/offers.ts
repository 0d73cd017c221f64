export type OfferCard = readonly [tag: string, title: string, text: string, items?: readonly string[]];

export interface OfferBlock {
  heading: string;
  cards: readonly OfferCard[];
  /** The cards' tags are numbers, and the title continues them. */
  isFigures?: boolean;
  note?: string;
}

export interface Offer {
  screen: string;
  eyebrow: string;
  headline: string;
  lead: string;
  blocks: readonly OfferBlock[];
}

const channels = (outside: string, inside: string): OfferBlock => ({
  heading: '发布与推广',
  cards: [
    ['OUTSIDE', '抖音 · 小红书 · 快手 · 哔哩哔哩', `${outside}优秀视频可获得 DOU+ 等外部推流支持。`],
    ['VESARO', '站内发布与推荐', inside],
  ],
});

const supportPhases = (start: readonly string[], growth: readonly string[]): OfferBlock => ({
  heading: '两个阶段的支持',
  cards: [
    ['P1', '启动期', '先把第一批作品做出来。', start],
    ['P2', '放大期', '让跑通的内容走得更远。', growth],
  ],
});

export const HOME: Offer = {
  screen: 'home',
  eyebrow: 'CREATOR PARTNERSHIP / MUSIC IS THE THREAD',
  headline: '用一条音乐主线\n串起你和你的粉丝',
  lead: '一句评论、一份性格测试、一个角色，都可以变成一首歌、一张封面和一支 MV。你带来想法，VESARO 提供工具、额度与推广。',
  blocks: [
    {
      heading: '从灵感出发，再回到你的账号',
      cards: [
        ['01 / SPARK', '点燃灵感', '用一个话题，邀请粉丝讲出自己的故事。'],
        ['02 / CREATE', '一起创作', '把故事写成歌曲，配上封面与 MV。'],
        ['03 / PUBLISH', '发布作品', '在 VESARO 和你的主阵地同时亮相。'],
        ['04 / SHARE', '接力传播', '粉丝通过专属链接加入，做出自己的版本。'],
        ['05 / RETURN', '回到账号', '新的作品和讨论，成为你下一期的选题。'],
      ],
    },
    {
      heading: '合作要点',
      isFigures: true,
      cards: [
        ['0', '粉丝量门槛', '我们先看方案，再看数据。'],
        ['4', '类创作方向', '音乐、MBTI、AI 创作与二次元。'],
        ['3', '种产品形态', '手机端、桌面端与桌宠。'],
        ['1', '条专属链接', '活动入口、粉丝权益与来源归因。'],
      ],
    },
    {
      heading: '我们提供什么',
      cards: [
        ['CREATE', '创作支持', '按方案提供音乐、MV 与桌宠的制作额度。'],
        ['GROW', '推广支持', '优秀内容可获得站内推荐与外部推流。'],
        ['BUILD', '玩法共建', '好的新玩法，我们会评估做进产品。'],
      ],
    },
  ],
};

export const CREATOR_OFFERS: readonly Offer[] = [
  {
    screen: 'music',
    eyebrow: '01 / MUSIC CREATORS',
    headline: '让粉丝的故事\n成为你的下一首歌',
    lead: '从动机到成品，把创作过程本身变成值得追更的内容。',
    blocks: [
      {
        heading: '写给这样的你',
        cards: [
          ['CREATOR', '唱作、编曲、翻唱与乐评', '你懂音乐，也愿意把一首歌的诞生讲给别人听。'],
          ['ELIGIBILITY', '参与条件', '有持续更新的音乐内容，使用的素材拥有相应权利。'],
        ],
      },
      supportPhases(
        ['AI 音乐创作额度', '专属邀请推广链接与兑换码', '选题与玩法沟通'],
        ['音乐 MV 制作支持', '平台发布与推荐', '联合营销活动'],
      ),
      {
        heading: '可以这样玩',
        cards: [
          ['IDEA 01', '评论区点歌', '每期选一条留言，把它写成一首完整的歌。'],
          ['IDEA 02', '一曲多风格', '同一段旋律做出几种编曲，请粉丝投票。'],
          ['IDEA 03', '歌词接龙', '你写第一句，粉丝接力，最后合成一支 MV。'],
        ],
      },
      channels('发布创作过程与成品片段。', '完整歌曲进入音乐平台，参与榜单与歌单推荐。'),
    ],
  },
  {
    screen: 'mbti',
    eyebrow: '02 / MBTI CREATORS',
    headline: '十六种人格\n十六种声音',
    lead: '让测试结果不止于四个字母，而是一首可以分享的主题曲。',
    blocks: [
      {
        heading: '从一个问题开始',
        cards: [
          ['HOOK', '你的人格听起来是什么样？', '用熟悉的人格话题，引出一次新鲜的听觉体验。'],
          ['CO-CREATE', '你来解读，粉丝来写歌', '把你对类型的理解变成歌词与曲风的提示。'],
        ],
      },
      {
        heading: '六项支持',
        cards: [
          ['01 · TEST', '专业测试', '为你和粉丝提供免费的 MBTI 测试。'],
          ['02 · MUSIC', '音乐额度', '为每一种人格创作主题曲。'],
          ['03 · VISUAL', '封面与 MV', '让人格形象有画面、有故事。'],
          ['04 · PET', '人格桌宠', '把类型形象做成桌面伙伴。'],
          ['05 · INVITE', '专属链接', '粉丝领取权益，来源清晰可查。'],
          ['06 · AMPLIFY', '内容放大', '优秀视频获得推流与推荐。'],
        ],
      },
      {
        heading: '内容形式',
        cards: [
          ['FORMAT 01', '人格主题曲', '一期一种类型，连成一张专辑。'],
          ['FORMAT 02', '听歌猜人格', '先听后揭晓，评论区见分晓。'],
          ['FORMAT 03', '双人合唱', '两种人格的相处，写成一首对唱。'],
          ['FORMAT 04', '情景短剧', '同一件事，不同人格的配乐。'],
          ['FORMAT 05', '粉丝定制', '抽取测试结果，现场写歌。'],
        ],
        note: '内容边界：人格测试用于自我探索与娱乐，不作心理诊断，也不给任何类型贴优劣标签。',
      },
      channels('发布类型解读与试听片段。', '主题曲汇成人格歌单，测试之后即可收听。'),
    ],
  },
  {
    screen: 'ai',
    eyebrow: '03 / AI CREATORS',
    headline: '一个想法\n走完整条创作链路',
    lead: '音乐、图片与视频在同一处完成，你的工作流就是最好的教程。',
    blocks: [
      {
        heading: '写给这样的你',
        cards: [['CREATOR', '测评、教程与 AI 影像', '你乐于试用新工具，也能把方法讲得人人都学得会。']],
      },
      {
        heading: '三条创作路线',
        cards: [
          ['MUSIC', 'AI 音乐', '从一句话到一首歌。', ['提示词拆解', '翻唱与风格改编', '分轨再混音']],
          ['IMAGE', 'AI 图片', '给声音一张脸。', ['专辑封面', '角色设定', '像素风改造']],
          ['VIDEO', 'AI 视频', '让整首歌动起来。', ['剧本与分镜', '叙事 MV', '歌词视频']],
        ],
      },
      supportPhases(
        ['音乐与图片创作额度', '功能讲解与答疑', '专属邀请推广链接与兑换码'],
        ['音乐 MV 制作支持', '外部推流与平台推荐', '创新玩法功能开发评估'],
      ),
      {
        heading: '内容闭环',
        cards: [
          ['A', '定题', '选一个粉丝想看的挑战。'],
          ['B', '实测', '记录每一次尝试与取舍。'],
          ['C', '成片', '交出一件完整的作品。'],
          ['D', '开放', '公开提示词，邀请复刻。'],
          ['E', '回看', '点评粉丝作品，开启下一期。'],
        ],
      },
      channels('发布教程、测评与成片。', '作品连同提示词进入灵感广场，供更多人学习。'),
    ],
  },
  {
    screen: 'acg',
    eyebrow: '04 / ANIME CREATORS',
    headline: '让你的角色\n有歌可唱，有处可住',
    lead: '角色曲、动画 MV 与桌宠，让喜欢的角色走进粉丝的每一天。',
    blocks: [
      {
        heading: '写给这样的你',
        cards: [['CREATOR', '画师、虚拟主播与动漫博主', '你有想讲的角色，也有一群同样喜欢他们的人。']],
      },
      {
        heading: '两类创作者',
        cards: [
          ['OWN IP', '自有 IP 创作者', '把原创角色延展成歌曲、MV 与桌宠。'],
          ['FANDOM', '内容与同好创作者', '围绕题材与情绪做原创表达，使用他人角色须先获授权。'],
        ],
      },
      {
        heading: '五项支持',
        cards: [
          ['01', '角色曲额度', '为角色写下专属的声音。'],
          ['02', '桌宠制作额度', '让角色住上粉丝的桌面。'],
          ['03', 'MV 制作支持', '从立绘到分镜再到成片。'],
          ['04', '专属链接与兑换码', '把福利直接送到粉丝手中。'],
          ['05', '推荐与联动', '站内推荐，节点活动联合策划。'],
        ],
      },
      {
        heading: '玩法手册',
        cards: [
          ['PLAY 01', '角色出道', '立绘、角色曲与 MV 分三期揭晓。'],
          ['PLAY 02', '生日企划', '征集粉丝的祝福，写成生日歌。'],
          ['PLAY 03', '片头曲挑战', '为一部还不存在的动画做片头。'],
        ],
      },
      {
        heading: '桌宠玩法',
        cards: [
          ['P1', '领养角色', '发布桌宠形象，粉丝通过专属链接领取。'],
          ['P2', '一起生活', '征集桌面日常，为角色更新动作与歌曲。'],
        ],
      },
      channels('发布角色短片与制作花絮。', '角色曲与 MV 汇集在你的主页，持续被听见。'),
    ],
  },
];
