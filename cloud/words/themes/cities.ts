import { simplify } from '../script';
import type { Language, Themes } from './theme';

/** Their names in simplified Chinese and in English. */
const CITIES =
  '北京 Beijing|上海 Shanghai|广州 Guangzhou|深圳 Shenzhen|重庆 Chongqing|成都 Chengdu|武汉 Wuhan|杭州 Hangzhou|南京 Nanjing|苏州 Suzhou|西安 Xi’an|长沙 Changsha|厦门 Xiamen|青岛 Qingdao|大连 Dalian|天津 Tianjin|哈尔滨 Harbin|昆明 Kunming|大理 Dali|丽江 Lijiang|拉萨 Lhasa|香港 Hong Kong|澳门 Macao|台北 Taipei|台南 Tainan|高雄 Kaohsiung|东京 Tokyo|京都 Kyoto|大阪 Osaka|首尔 Seoul|曼谷 Bangkok|新加坡 Singapore|纽约 New York|洛杉矶 Los Angeles|旧金山 San Francisco|芝加哥 Chicago|巴黎 Paris|伦敦 London|柏林 Berlin|罗马 Rome|威尼斯 Venice|莫斯科 Moscow|悉尼 Sydney'
    .split('|')
    .map((names) => {
      const [zh = '', ...en] = names.split(' ');
      return { zh, en: en.join(' ') };
    });

const names = (language: Language) => CITIES.map((city) => city[language]).join('|');

export const cities = {
  namedCity: {
    match: new RegExp(`${names('zh')}|\\b(?:${names('en')})\\b`, 'i'),
    wordIn(language, word) {
      const known = simplify(word).toLowerCase();
      const city = CITIES.find(({ zh, en }) => zh === known || en.toLowerCase() === known);
      return city && !(language === 'zh' && city.zh === known) ? city[language] : word;
    },
    zh: [
      '城市',
      '{}很大 大到走不到邊 / 我只熟悉 你家樓下那間麵店',
      '在{}迷路 我一點也不慌 / 每條街轉個彎 都有飯菜香',
      '{}的夜 一盞一盞亮起 / 有一盞 剛好照著我和你',
    ],
    en: [
      'the city',
      '{} is wide, I’ve never seen its end / I know one noodle shop, one street, one friend',
      'I lost my way in {} and didn’t mind / There’s supper round each corner that you find',
      '{} lights its windows, row on row / And one of them is lit for us, I know',
    ],
  },
} satisfies Themes;
