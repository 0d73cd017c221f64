/** The material of the stand-in lyrics in one language; " / " separates lines. */
export interface Songbook {
  /** At least three. */
  couplets: string[];
  choruses: { titles: string[]; lines: string }[];
}

export const SONGBOOKS: Record<string, Songbook> = {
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
