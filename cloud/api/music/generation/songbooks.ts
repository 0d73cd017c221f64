/** The material of the stand-in lyrics in one language; " / " separates lines. */
export interface Songbook {
  /** At least three. */
  couplets: string[];
  choruses: { titles: string[]; lines: string; subject?: RegExp }[];
}

const SUBJECT = {
  night: /夜|星|月|霓虹|night|star|moon|neon/i,
  sea: /海|夏|浪|\bsea|ocean|beach|summer/i,
  rain: /雨|失恋|想念|离别|\brain|miss|goodbye/i,
  love: /爱|恋|喜欢|心动|love|heart/i,
  road: /路|旅|梦想|远方|青春|road|travel|dream/i,
};

export const SONGBOOKS: Record<string, Songbook> = {
  cn: {
    couplets: [
      '窗台的光慢慢爬过旧照片 / 时间在杯沿上绕了一个圈',
      '街角的风翻开没写完的信 / 每个逗号都在等一个回音',
      '把名字写在起雾的玻璃上 / 看它一点一点变成了远方',
      '耳机里循环着那年的和弦 / 人群一散开你就站在对面',
      '路灯把影子拉得那么长 / 长到够得着从前的模样',
      '口袋里还留着半张车票 / 终点站的名字已经磨掉',
      '云从屋顶借走一点橘色 / 还给我们一整条安静的河',
      '有些话在嘴边转了个弯 / 落下来就成了一句晚安',
      '日历撕到最薄的那一页 / 才发现春天一直没有告别',
      '我学着把脚步放得很轻 / 怕惊醒树梢上那一点光明',
      '旧吉他靠着墙慢慢走音 / 却还记得每一次的认真',
      '清晨第一班车穿过薄雾 / 载着没睡醒的小小幸福',
    ],
    choruses: [
      {
        subject: SUBJECT.night,
        titles: ['把夜色调亮', '星光慢递', '晚风不打烊'],
        lines: '把夜色调亮一点点 / 让星光落在你的肩 / 城市睡了 晚风不打烊 / 我们慢慢走到天亮',
      },
      {
        subject: SUBJECT.sea,
        titles: ['潮汐来信', '海的那一边', '盐味夏天'],
        lines: '潮汐一遍一遍写信 / 寄给海那一边的你 / 整个夏天都是盐的味道 / 浪一回头 我们就笑',
      },
      {
        subject: SUBJECT.rain,
        titles: ['等雨停', '半把伞', '雨后见'],
        lines: '等雨停 等云慢慢散 / 我还留着你那半把伞 / 想念淋湿了也没关系 / 雨后见 在老地方等你',
      },
      {
        subject: SUBJECT.love,
        titles: ['刚好是你', '心跳的拍子', '小小宇宙'],
        lines: '千万人里刚好是你 / 心跳抢了半个拍子 / 我的宇宙小小的 / 小到只装得下你的名字',
      },
      {
        subject: SUBJECT.road,
        titles: ['一路向光', '下一站晴天', '风的方向'],
        lines: '就一路向着光 / 把远方走成故乡 / 下一站总会是晴天 / 风的方向 就是我的方向',
      },
    ],
  },
  en: {
    couplets: [
      'Morning spills across the kitchen floor / Finds the shoes you left beside the door',
      'I wrote your name on a misted pane / Watched it turn into a country lane',
      'Half a ticket in my winter coat / And a melody I never wrote',
      'Streetlights stretch our shadows long / Every corner hums a different song',
      'The radio is losing track of time / Every little silence seems to rhyme',
      'We were painting rooftops tangerine / Laughing at the years that lay between',
      'There is a letter I have yet to send / I keep rewriting how it ought to end',
      'The old guitar is slipping out of tune / But it remembers every afternoon',
    ],
    choruses: [
      {
        subject: SUBJECT.night,
        titles: ['Turn Up the Night', 'Slow Starlight', 'Till the Morning'],
        lines:
          'Turn up the night a little more / Let the starlight find the floor / While the city sleeps alone / We will take the long way home',
      },
      {
        subject: SUBJECT.sea,
        titles: ['Letters from the Tide', 'Salt and Summer', 'Out of Reach'],
        lines:
          'The tide keeps writing, line by line / Salt and summer, yours and mine / Every wave that leaves the beach / Brings back something out of reach',
      },
      {
        subject: SUBJECT.rain,
        titles: ['After the Rain', 'Half an Umbrella', 'Weather Report'],
        lines:
          'Meet me after the rain / Where the gutters sing again / I saved you half of my umbrella / And a story I still have to tell you',
      },
      {
        subject: SUBJECT.love,
        titles: ['Happens to Be You', 'Half a Beat', 'Little Universe'],
        lines:
          'Of everyone, it happens to be you / My heart runs half a beat ahead, it’s true / My little universe, my only view / Is just the size of me and you',
      },
      {
        subject: SUBJECT.road,
        titles: ['Into the Light', 'Next Stop, Sunshine', 'Tailwind'],
        lines:
          'So we drive into the light / Make a home of every mile / Next stop, sunshine, hold on tight / The wind is with us for a while',
      },
    ],
  },
  yue: {
    couplets: [
      '电车慢慢驶过旧街灯 / 你嘅背影仲喺度等',
      '茶餐厅一杯冻柠茶 / 饮到黄昏都未想返家',
      '海旁嘅风吹乱晒头发 / 有啲说话唔使急住答',
    ],
    choruses: [
      {
        titles: ['慢慢行', '同你行到天光'],
        lines: '同你慢慢行到天光 / 几远嘅路都唔使慌 / 万家灯火逐盏熄咗 / 仲有你喺我身旁',
      },
    ],
  },
  jp: {
    couplets: [
      '窓辺の光が 写真をなぞる / 時計の針だけ 先へと進む',
      '曇ったガラスに 名前を書いて / 消えてゆくまで 見つめていた',
      'ポケットの中の 古い切符 / 行き先はまだ 決めていない',
    ],
    choruses: [
      {
        titles: ['風の便り', '夜明けまで'],
        lines: '風の便りを 待っている / 夜明けまで 歩いてゆこう / 遠回りでも かまわない / 君の声が 道しるべ',
      },
    ],
  },
  kr: {
    couplets: [
      '창가에 내려앉은 아침 햇살 / 낡은 사진을 천천히 깨워',
      '김 서린 유리에 쓴 네 이름 / 사라질 때까지 바라봤어',
      '주머니 속 오래된 기차표 / 아직 목적지는 없어',
    ],
    choruses: [
      {
        titles: ['바람의 편지', '새벽까지'],
        lines: '바람의 편지를 기다려 / 새벽까지 함께 걸어가 / 조금 돌아가도 괜찮아 / 네 목소리가 나의 길',
      },
    ],
  },
  es: {
    couplets: [
      'La mañana entra por el balcón / Y despierta una vieja canción',
      'Escribí tu nombre en el cristal / Con un poco de lluvia y de sal',
      'Guardo medio billete de tren / Y una tarde perdida en el andén',
    ],
    choruses: [
      {
        titles: ['Hasta el alba', 'Cartas del viento'],
        lines:
          'Camina conmigo hasta el alba / Que el viento nos vuelve a escribir / La noche se queda en calma / Y hay tanto camino por vivir',
      },
    ],
  },
  de: {
    couplets: [
      'Der Morgen fällt aufs Fensterbrett / Die Stadt liegt noch verträumt im Bett',
      'Dein Name auf beschlagnem Glas / Ein Wort, das ich so gerne las',
      'Ein halbes Ticket in der Hand / Und vor uns liegt das weite Land',
    ],
    choruses: [
      {
        titles: ['Bis es hell wird', 'Rückenwind'],
        lines:
          'Wir gehen, bis es hell wird / Mit nichts als Rückenwind / Und wenn die Welt zu schnell wird / Dann bleiben wir, wo wir sind',
      },
    ],
  },
  fr: {
    couplets: [
      'Le matin glisse sur les toits / Et la ville parle de toi',
      'Ton prénom sur la vitre embuée / Un peu de pluie, un peu d’été',
      'Un vieux billet dans mon manteau / Et le refrain d’une radio',
    ],
    choruses: [
      {
        titles: ['Jusqu’à l’aube', 'Lettres du vent'],
        lines:
          'Marchons encore jusqu’à l’aube / Le vent connaît le chemin / La nuit a plié sa robe / Il nous reste demain',
      },
    ],
  },
  it: {
    couplets: [
      'Il mattino scende sul balcone / E risveglia una vecchia canzone',
      'Il tuo nome sul vetro appannato / Come un viaggio mai cominciato',
      'Mezzo biglietto nel cappotto / E la città che dorme qui sotto',
    ],
    choruses: [
      {
        titles: ['Fino all’alba', 'Lettere di vento'],
        lines:
          'Cammina con me fino all’alba / Il vento la strada la sa / La notte si è fatta più calma / E il giorno ci ritroverà',
      },
    ],
  },
  pt: {
    couplets: [
      'A manhã entrou pela janela / E pintou a rua de aquarela',
      'Escrevi teu nome no vapor / Fiz da chuva um verso de amor',
      'Meio bilhete no casaco / E a saudade andando passo a passo',
    ],
    choruses: [
      {
        titles: ['Até o sol nascer', 'Cartas do vento'],
        lines:
          'Vem comigo até o sol nascer / O vento sabe onde vai dar / Ainda há tanto pra viver / E uma canção pra nos levar',
      },
    ],
  },
  ru: {
    couplets: [
      'Утро тихо входит в старый дом / И рисует солнце за окном',
      'Имя на туманном стекле / Тает, словно иней в тепле',
      'Полбилета в кармане пальто / Нас с тобой не догонит никто',
    ],
    choruses: [
      {
        titles: ['До рассвета', 'Письма ветра'],
        lines:
          'Мы пойдём с тобою до рассвета / Ветер знает верный поворот / Эта песня нами не допета / И дорога нас ещё зовёт',
      },
    ],
  },
};
