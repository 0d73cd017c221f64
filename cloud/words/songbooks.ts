/** The material for simulated lyrics in one language; " / " separates lines. */
export interface Songbook {
  /** At least five couplets. */
  couplets: string[];
  choruses: { titles: string[]; lines: string }[];
}

export const SONGBOOKS: Record<string, Songbook> = {
  jp: {
    couplets: [
      '窓辺の光が 写真をなぞる / 時計の針だけ 先へと進む',
      '曇ったガラスに 名前を書いて / 消えてゆくまで 見つめていた',
      'ポケットの中の 古い切符 / 行き先はまだ 決めていない',
      '冷めたコーヒーに 月が浮かんで / 飲み干せないまま 夜が更けてく',
      '猫があくびを ひとつこぼして / 今日という日が 丸くなってく',
    ],
    choruses: [
      {
        titles: ['風の便り', '夜明けまで'],
        lines: '風の便りを 待っている / 夜明けまで 歩いてゆこう / 遠回りでも かまわない / 君の声が 道しるべ',
      },
      {
        titles: ['小さな灯り', 'また明日'],
        lines:
          '小さな灯りを 持ち寄ったら / この夜道も こわくないね / 歌えばきっと 届くはずだと / また明日って 手を振ろう',
      },
    ],
  },
  kr: {
    couplets: [
      '창가에 내려앉은 아침 햇살 / 낡은 사진을 천천히 깨워',
      '김 서린 유리에 쓴 네 이름 / 사라질 때까지 바라봤어',
      '주머니 속 오래된 기차표 / 아직 목적지는 없어',
      '식은 커피 위에 달이 떠서 / 다 마시지 못한 채 밤이 깊어',
      '고양이가 하품을 하면 / 오늘 하루도 동그랗게 잠들어',
    ],
    choruses: [
      {
        titles: ['바람의 편지', '새벽까지'],
        lines: '바람의 편지를 기다려 / 새벽까지 함께 걸어가 / 조금 돌아가도 괜찮아 / 네 목소리가 나의 길',
      },
      {
        titles: ['작은 불빛', '내일 또 만나'],
        lines:
          '작은 불빛을 모아 들면 / 이 밤길도 무섭지 않아 / 노래하면 닿을 것만 같아 / 내일 또 만나 손을 흔들어',
      },
    ],
  },
  es: {
    couplets: [
      'La mañana entra por el balcón / Y despierta una vieja canción',
      'Escribí tu nombre en el cristal / Con un poco de lluvia y de sal',
      'Guardo medio billete de tren / Y una tarde perdida en el andén',
      'El café se enfrió sobre el mantel / Y la luna se quedó a vivir en él',
      'El gato bosteza en el sofá / Y la tarde se pone a soñar',
    ],
    choruses: [
      {
        titles: ['Hasta el alba', 'Cartas del viento'],
        lines:
          'Camina conmigo hasta el alba / Que el viento nos vuelve a escribir / La noche se queda en calma / Y hay tanto camino por vivir',
      },
      {
        titles: ['Una luz pequeña', 'Hasta mañana'],
        lines:
          'Con una luz pequeña en la mano / No da miedo la oscuridad / Si cantamos, lo que está lejano / Poco a poco se acercará',
      },
    ],
  },
  de: {
    couplets: [
      'Der Morgen fällt aufs Fensterbrett / Die Stadt liegt noch verträumt im Bett',
      'Dein Name auf beschlagnem Glas / Ein Wort, das ich so gerne las',
      'Ein halbes Ticket in der Hand / Und vor uns liegt das weite Land',
      'Der Kaffee wurde kalt und schwer / Der Mond schwimmt drin und will nicht mehr',
      'Die Katze gähnt, der Tag wird klein / Und rollt sich auf dem Sofa ein',
    ],
    choruses: [
      {
        titles: ['Bis es hell wird', 'Rückenwind'],
        lines:
          'Wir gehen, bis es hell wird / Mit nichts als Rückenwind / Und wenn die Welt zu schnell wird / Dann bleiben wir, wo wir sind',
      },
      {
        titles: ['Ein kleines Licht', 'Bis morgen'],
        lines:
          'Ein kleines Licht in deiner Hand / Und keine Nacht ist mehr so groß / Wir singen uns durchs ganze Land / Und lassen unsre Sorgen los',
      },
    ],
  },
  fr: {
    couplets: [
      'Le matin glisse sur les toits / Et la ville parle de toi',
      'Ton prénom sur la vitre embuée / Un peu de pluie, un peu d’été',
      'Un vieux billet dans mon manteau / Et le refrain d’une radio',
      'Le café refroidit sans bruit / La lune y passe toute la nuit',
      'Le chat s’endort sur le piano / Le jour s’en va sans dire un mot',
    ],
    choruses: [
      {
        titles: ['Jusqu’à l’aube', 'Lettres du vent'],
        lines:
          'Marchons encore jusqu’à l’aube / Le vent connaît le chemin / La nuit a plié sa robe / Il nous reste demain',
      },
      {
        titles: ['Une petite lumière', 'À demain'],
        lines:
          'Une petite lumière à la main / Et la nuit nous fait moins peur / Si l’on chante jusqu’au matin / On entendra battre nos cœurs',
      },
    ],
  },
  it: {
    couplets: [
      'Il mattino scende sul balcone / E risveglia una vecchia canzone',
      'Il tuo nome sul vetro appannato / Come un viaggio mai cominciato',
      'Mezzo biglietto nel cappotto / E la città che dorme qui sotto',
      'Il caffè è freddo da un’ora / E la luna ci galleggia ancora',
      'Il gatto sbadiglia sul sofà / E piano la sera se ne va',
    ],
    choruses: [
      {
        titles: ['Fino all’alba', 'Lettere di vento'],
        lines:
          'Cammina con me fino all’alba / Il vento la strada la sa / La notte si è fatta più calma / E il giorno ci ritroverà',
      },
      {
        titles: ['Una piccola luce', 'A domani'],
        lines:
          'Con una piccola luce in mano / Il buio non fa più paura / Se cantiamo, anche da lontano / Questa notte sarà meno scura',
      },
    ],
  },
  pt: {
    couplets: [
      'A manhã entrou pela janela / E pintou a rua de aquarela',
      'Escrevi teu nome no vapor / Fiz da chuva um verso de amor',
      'Meio bilhete no casaco / E a saudade andando passo a passo',
      'O café esfriou devagar / E a lua veio nele nadar',
      'O gato boceja no sofá / E a tarde sonha que vai ficar',
    ],
    choruses: [
      {
        titles: ['Até o sol nascer', 'Cartas do vento'],
        lines:
          'Vem comigo até o sol nascer / O vento sabe onde vai dar / Ainda há tanto pra viver / E uma canção pra nos levar',
      },
      {
        titles: ['Uma luz pequena', 'Até amanhã'],
        lines:
          'Com uma luz pequena na mão / A noite já não mete medo / Quem canta com o coração / Acorda o dia bem mais cedo',
      },
    ],
  },
  ru: {
    couplets: [
      'Утро тихо входит в старый дом / И рисует солнце за окном',
      'Имя на туманном стекле / Тает, словно иней в тепле',
      'Полбилета в кармане пальто / Нас с тобой не догонит никто',
      'Кофе стынет, в чашке ждёт луна / Ей сегодня тоже не до сна',
      'Кот зевнул и лёг на тёплый плед / День свернулся рядом, гасит свет',
    ],
    choruses: [
      {
        titles: ['До рассвета', 'Письма ветра'],
        lines:
          'Мы пойдём с тобою до рассвета / Ветер знает верный поворот / Эта песня нами не допета / И дорога нас ещё зовёт',
      },
      {
        titles: ['Маленький огонь', 'До завтра'],
        lines:
          'Маленький огонь в ладонях / И уже не страшен мрак / Если петь, нас кто-то вспомнит / И ответит: будет так',
      },
    ],
  },
};
