import type { THEMES } from './themes';

const LANGUAGES = ['jp', 'kr', 'es', 'de', 'fr', 'it', 'pt', 'ru'];

/** The names of common themes, in the order of `LANGUAGES`. */
const NAMES: Partial<Record<keyof typeof THEMES, string>> = {
  lastTrain:
    '終電|막차|El último tren|Der letzte Zug|Le dernier train|L’ultimo treno|O último trem|Последний поезд',
  train: '汽車の窓|기차|El tren|Der Zug|Le train|Il treno|O trem|Поезд',
  bicycle: '自転車|자전거|Mi bicicleta|Mein Fahrrad|Mon vélo|La mia bicicletta|Minha bicicleta|Мой велосипед',
  drive: 'ハイウェイ|고속도로|La carretera|Die Landstraße|La route|La strada|A estrada|Шоссе',
  journey: '旅の途中|여행길|El viaje|Die Reise|Le voyage|Il viaggio|A viagem|Дорога',
  space: '宇宙|우주|El universo|Das Weltall|L’univers|L’universo|O universo|Вселенная',
  spring: '春|봄|Primavera|Frühling|Printemps|Primavera|Primavera|Весна',
  summer: '夏|여름|Verano|Sommer|L’été|Estate|Verão|Лето',
  autumn: '秋|가을|Otoño|Herbst|L’automne|Autunno|Outono|Осень',
  winter: '冬|겨울|Invierno|Winter|L’hiver|Inverno|Inverno|Зима',
  sea: '波の音|바다|El mar|Das Meer|La mer|Il mare|O mar|Море',
  river: '川の流れ|강물|El río|Der Fluss|La rivière|Il fiume|O rio|Река',
  mountain: '遠い山|먼 산|La montaña|Die Berge|La montagne|La montagna|A montanha|Горы',
  osmanthus:
    '金木犀|금목서|Olor a osmanto|Osmanthusduft|L’osmanthe|L’osmanto|Cheiro de osmanto|Запах османтуса',
  cherryBlossom:
    '桜|벚꽃|Flor de cerezo|Kirschblüten|Fleurs de cerisier|Fiori di ciliegio|Flor de cerejeira|Цвет сакуры',
  flower: '花の香り|꽃향기|Las flores|Die Blumen|Les fleurs|I fiori|As flores|Цветы',
  cat: '猫|고양이|Mi gato|Meine Katze|Mon chat|Il mio gatto|Meu gato|Мой кот',
  dog: '犬|강아지|Mi perro|Mein Hund|Mon chien|Il mio cane|Meu cachorro|Мой пёс',
  mother: 'お母さん|엄마|Mamá|Mama|Maman|Mamma|Mãe|Мама',
  father: 'お父さん|아빠|Papá|Papa|Papa|Papà|Pai|Папа',
  grandmother: 'おばあちゃん|할머니|Abuela|Oma|Mamie|Nonna|Vovó|Бабушка',
  grandfather: 'おじいちゃん|할아버지|Abuelo|Opa|Papi|Nonno|Vovô|Дедушка',
  child:
    '小さな君へ|우리 아가|Mi pequeño tesoro|Mein kleiner Schatz|Mon petit trésor|Piccolo mio tesoro|Meu pequeno tesouro|Моё сокровище',
  wedding: '結婚式|결혼식|La boda|Die Hochzeit|Le mariage|Il matrimonio|O casamento|Свадьба',
  graduation: '卒業|졸업|La graduación|Der Abschluss|Le diplôme|Il diploma|A formatura|Выпускной',
  work: '残業の夜|야근하는 밤|El turno de noche|Nachtschicht|L’équipe de nuit|Il turno di notte|O turno da noite|Ночная смена',
  friend: '友よ|친구야|Mi amigo|Mein Freund|Mon ami|Amico mio|Meu amigo|Мой друг',
  love: '恋|사랑|Amor|Liebe|L’amour|Amore|Amor|Любовь',
  goodbye: 'さよなら|안녕|Adiós|Lebewohl|Adieu|Addio|Adeus|Прощай',
  longing: '会いたくて|보고 싶어|Te extraño|Du fehlst mir|Tu me manques|Mi manchi|Saudade|Я скучаю',
  dream: '夢|꿈|Un sueño|Ein Traum|Un rêve|Un sogno|Um sonho|Сон',
  dance: 'ダンス|춤|Un baile más|Noch ein Tanz|Une danse|Un ballo|Mais uma dança|Танец',
  birthday: '誕生日|생일|Feliz cumpleaños|Geburtstag|L’anniversaire|Compleanno|Aniversário|День рождения',
  hometown: 'ふるさと|고향|Mi tierra|Meine Heimat|Mon pays|La mia terra|Minha terra|Родные края',
  home: '帰り道|집으로 가는 길|Camino a casa|Der Weg nach Haus|Le chemin du retour|La via di casa|O caminho de casa|Дорога домой',
  city: '街の灯り|도시|La ciudad|Die Stadt|La ville|La città|A cidade|Город',
  cafe: 'コーヒー|커피|Café|Kaffee|Un café|Un caffè|Um café|Кофе',
  letter: '手紙|편지|Una carta|Ein Brief|Une lettre|Una lettera|Uma carta|Письмо',
  rain: '雨音|빗소리|La lluvia|Der Regen|La pluie|La pioggia|A chuva|Дождь',
  snow: '初雪|첫눈|La nieve|Der Schnee|La neige|La neve|A neve|Снег',
  wind: '夜風|바람|El viento|Der Wind|Le vent|Il vento|O vento|Ветер',
  sun: '陽だまり|햇살|El sol|Die Sonne|Le soleil|Il sole|O sol|Солнце',
  star: '星明かり|별빛|Las estrellas|Die Sterne|Les étoiles|Le stelle|As estrelas|Звёзды',
  moon: '月明かり|달빛|La luna|Der Mond|La lune|La luna|A lua|Луна',
  dawn: '夜明け|새벽|El amanecer|Der Morgen|L’aube|L’alba|O amanhecer|Рассвет',
  dusk: '夕暮れ|노을|El atardecer|Der Abend|Le crépuscule|Il tramonto|O entardecer|Закат',
  night: '夜|밤|La noche|Die Nacht|La nuit|La notte|A noite|Ночь',
};

/** Undefined if no theme has this name in the language. */
export const themeNamed = (language: string, name: string) =>
  (Object.keys(NAMES) as (keyof typeof NAMES)[]).find((theme) => nameIn(language, theme) === name);

/** Undefined if the theme has no name in this language. */
export const nameIn = (language: string, theme: string): string | undefined =>
  NAMES[theme as keyof typeof NAMES]?.split('|')[LANGUAGES.indexOf(language)];
