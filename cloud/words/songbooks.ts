/** The material for simulated lyrics in one language; " / " separates lines. */
export interface Songbook {
  /** Each third of these is enough for a song. */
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
      '傘を一本 ふたりで差して / 濡れた肩だけ 黙っていた',
      '駅のベンチに 忘れた本が / 風にめくられ 続きを読む',
      '靴ひもほどけた 交差点で / 空がこんなに 広いと知った',
      '古いラジオの 雑音の奥 / 懐かしい声が 手を振っている',
      '洗濯物が 風をはらんで / どこか遠くへ 行きたがってる',
      '引き出しの奥 貝殻ひとつ / 耳に当てれば 夏が聞こえる',
      '最後のバスを 見送ったあと / 影と並んで 歩いて帰る',
      'パンの香りが 角を曲がって / 眠い街から 起こしてゆく',
      '書きかけのまま 折った手紙を / 渡せる日まで しおりにしよう',
      '星をひとつだけ 数え忘れて / その分だけは 夜が長くて',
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
      {
        titles: ['もう一度', '空の向こう'],
        lines:
          'もう一度だけ 歌わせてほしい / 空の向こうへ 届くように / 泣いた日も 笑った日も抱いて / 明日の靴を 履いてゆこう',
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
      '우산 하나에 둘이 서서 / 젖은 어깨는 말하지 않았어',
      '벤치에 두고 온 책 한 권을 / 바람이 대신 읽어 주네',
      '풀린 신발 끈을 묶다가 / 하늘이 넓은 걸 알았어',
      '낡은 라디오 잡음 너머 / 그리운 목소리가 손을 흔들어',
      '빨랫줄에 걸린 하얀 셔츠 / 어디론가 떠나고 싶은가 봐',
      '서랍 속 작은 조개껍데기 / 귀에 대면 여름이 들려',
      '막차를 보낸 정류장에서 / 그림자와 나란히 걸어왔어',
      '빵 굽는 냄새가 골목을 돌아 / 졸린 동네를 깨우고 가네',
      '쓰다 만 편지를 접어 두었어 / 전할 수 있는 그날까지',
      '별 하나를 세지 못해서 / 그만큼 밤이 길어졌어',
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
      {
        titles: ['한 번 더', '하늘 너머로'],
        lines:
          '한 번만 더 노래할게 / 하늘 너머로 닿을 수 있게 / 울던 날도 웃던 날도 안고 / 내일의 신발을 신고 걸어가',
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
      'Un solo paraguas para los dos / Mi hombro mojado, callada la voz',
      'Olvidé mi libro en la estación / Y el viento lo lee con atención',
      'Me até un zapato al cruzar / Y el cielo era grande como el mar',
      'La radio vieja vuelve a sonar / Con una voz que me sabe esperar',
      'La ropa tendida quiere volar / Y yo le enseño a saludar',
      'En el cajón guardé un caracol / Que todavía suena a sal y a sol',
      'Se fue sin mí el último autobús / Y me acompaña a casa la luz',
      'El olor a pan dobló la esquina / Y despertó a media cocina',
      'Doblé la carta sin terminar / Por si te vuelvo a encontrar',
      'Conté las estrellas y una faltó / Por eso la noche no se acabó',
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
      {
        titles: ['Una vez más', 'Más allá del cielo'],
        lines:
          'Déjame cantarlo una vez más / Que llegue más allá del cielo / Lo que reí y lo que dejé atrás / Lo llevo conmigo en el vuelo',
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
      'Ein Schirm für zwei, der Regen fällt / Wir zwei sind eine trockne Welt',
      'Ein Buch blieb auf der Bank zurück / Der Wind liest weiter, Stück für Stück',
      'Ich bind am Straßenrand die Schuh / Und über mir schaut der Himmel zu',
      'Das alte Radio rauscht ganz sacht / Und eine Stimme winkt durch die Nacht',
      'Die Hemden auf der Leine wehn / Als wollten sie auf Reisen gehn',
      'Im Schubfach liegt ein Muschelstück / Ich halt’s ans Ohr, der Sommer kommt zurück',
      'Der letzte Bus fuhr ohne mich / Nun gehn wir heim, mein Schatten und ich',
      'Der Duft von Brot biegt um das Eck / Und zieht der Stadt die Decke weg',
      'Den halben Brief trag ich bei mir / Die letzte Zeile gehört dir',
      'Ich hab die Sterne durchgezählt / Und rate, welcher heute fehlt',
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
      {
        titles: ['Noch einmal', 'Über die Dächer'],
        lines:
          'Noch einmal sing ich dieses Lied / Hoch über alle Dächer hin / Damit der Wind es weiterzieht / Bis ich am Morgen bei dir bin',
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
      'Un parapluie pour toi et moi / Et la pluie ne nous trouve pas',
      'Mon livre est resté sur un banc / Depuis, c’est lui qui lit le vent',
      'Je noue mes lacets au passage / Le ciel a changé de visage',
      'La vieille radio grésille encore / Une voix me sourit du dehors',
      'Le linge dansait sur le fil / Il rêvait de quitter la ville',
      'Un coquillage au fond du tiroir / L’été m’y parle encore, le soir',
      'Le dernier bus est parti sans moi / Mon ombre et moi rentrons au pas',
      'L’odeur du pain descend la rue / Et la ville s’éveille, émue',
      'J’ai plié la lettre à moitié / Le reste, je vais te le chanter',
      'J’ai compté les étoiles trois fois / Il en manque une, elle est chez toi',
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
      {
        titles: ['Encore une fois', 'Plus haut que les toits'],
        lines:
          'Chantons-le encore une fois / Plus haut que les toits de la ville / Les jours de rire, les jours de froid / Seront plus doux et plus tranquilles',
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
      'Un solo ombrello per noi due / Le mie parole accanto alle tue',
      'Ho scordato un libro alla stazione / Lo legge il vento con attenzione',
      'Mi allaccio le scarpe e guardo su / Il cielo non è mai stato così blu',
      'La vecchia radio gracchia piano / Una voce mi saluta da lontano',
      'Le camicie stese al sole / Ballano senza parole',
      'Una conchiglia dentro al cassetto / Ci sento l’estate, se l’aspetto',
      'L’ultimo autobus è già passato / Torno con la mia ombra a lato',
      'Profumo di pane per la via / Sveglia la città e la nostalgia',
      'Ho piegato la lettera a metà / Il resto il tempo lo scriverà',
      'Ho contato le stelle, ne manca una / Forse è scesa a trovare la luna',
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
      {
        titles: ['Ancora una volta', 'Sopra i tetti'],
        lines:
          'Cantiamola ancora una volta / Più in alto dei tetti, più su / C’è sempre qualcuno che ascolta / E forse stasera sei tu',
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
      'Um guarda-chuva para dois / A pressa fica pra depois',
      'Deixei um livro na estação / O vento lê com atenção',
      'Amarro o tênis e olho pro céu / Azul dobrado feito papel',
      'O velho rádio volta a chiar / E uma voz vem me visitar',
      'A roupa dança no varal / Sonhando com o litoral',
      'Guardei na gaveta uma concha do mar / Encosto no ouvido, o verão quer falar',
      'O último ônibus já passou / Minha sombra foi quem me acompanhou',
      'O cheiro de pão dobrou a esquina / E acordou a rua pequenina',
      'Dobrei a carta sem terminar / O resto eu deixo pra te cantar',
      'Contei as estrelas, faltava uma / Deve estar brincando na espuma',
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
      {
        titles: ['Mais uma vez', 'Além do céu'],
        lines:
          'Deixa eu cantar mais uma vez / Pra voz chegar além do céu / O bem que o tempo já nos fez / Não cabe inteiro no papel',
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
      'Зонт один на нас двоих / Дождь послушал и притих',
      'На скамейке книжка ждёт / Ветер сам её прочтёт',
      'Завязал шнурок и вдруг / Сколько неба есть вокруг',
      'Старый приёмник тихо шуршит / Голос далёкий ко мне спешит',
      'Рубашки пляшут на ветру / Хотят уехать поутру',
      'В ящике ракушка лежит / В ней до сих пор лето шумит',
      'Последний автобус ушёл в темноту / Я с тенью своей до дома дойду',
      'Запах хлеба за угол свернул / Сонный город ему кивнул',
      'Письмо недописанным я сложу / Всё остальное потом расскажу',
      'Я звёзды считал, не хватает одной / Наверно, она у тебя за стеной',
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
      {
        titles: ['Ещё один раз', 'Выше крыш'],
        lines:
          'Спою ещё раз, тихо любя / Пусть голос летит выше крыш / Я эту песню сберёг для тебя / И верю, что ты не спишь',
      },
    ],
  },
};
