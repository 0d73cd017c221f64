import { drawCastle } from './drawings/fables';
import {
  drawCassette,
  drawDrums,
  drawGuitar,
  drawHeadphones,
  drawMicrophone,
  drawPiano,
  drawRecord,
  drawViolin,
  drawZither,
} from './drawings/instruments';
import {
  drawCactus,
  drawIronTower,
  drawMushroom,
  drawPumpkin,
  drawPyramids,
  drawTent,
  drawWatchtower,
  drawWaterfall,
} from './drawings/landmarks';
import {
  drawBall,
  drawCampfire,
  drawChristmasTree,
  drawFerrisWheel,
  drawHouse,
  drawKite,
  drawSnowman,
  drawToyBalloons,
} from './drawings/outing';
import {
  drawBook,
  drawCake,
  drawCamera,
  drawCandle,
  drawFruit,
  drawLantern,
  drawLetter,
  drawLighthouse,
  drawMug,
  drawNoodles,
  drawUmbrella,
  drawVase,
} from './drawings/things';
import { drawBurger, drawCarrot, drawIceCream, drawPizza, drawWine } from './drawings/treats';
import {
  drawAirliner,
  drawBalloon,
  drawBicycle,
  drawBoat,
  drawBus,
  drawCar,
  drawMotorbike,
  drawPaperPlane,
  drawRocket,
} from './drawings/vehicles';
import { type FigureTable, inAir, inBackground, onGround, onTable } from './figure';

export const things = {
  house: {
    words:
      /[木小房老]屋|房子|农舍|别墅|民居|\b((farm)?(?<!deep |tech )houses?(?! music)|cabins?|cottages?|huts?)\b/i,
    ...inBackground(['meadow', 'mountains', 'summit', 'tree'], 1.5, drawHouse),
  },
  castle: {
    words: /城堡|宫殿|童话|\b(castle|palace|fairy ?tale)/i,
    ...inBackground(['summit', 'mountains', 'heights'], 1.7, drawCastle),
  },
  lighthouse: { words: /灯塔|\blighthouse/i, ...onGround(['sea'], 1.25, drawLighthouse) },
  watchtower: { words: /长城|\bgreat wall\b/i, ...inBackground(['mountains'], 1.5, drawWatchtower) },
  irontower: { words: /铁塔|\beiffel/i, ...inBackground(['meadow', 'tree', 'rooftop'], 2.2, drawIronTower) },
  pyramids: { words: /金字塔|\bpyramids?\b/i, ...inBackground(['desert'], 1.6, drawPyramids) },
  waterfall: {
    words: /瀑布|\bwaterfalls?\b/i,
    ...inBackground(['forest', 'mountains', 'meadow'], 1.5, drawWaterfall),
  },
  wheel: {
    words: /摩天轮|\bferris wheel/i,
    ...inBackground(['meadow', 'rooftop', 'sea', 'tree'], 2, drawFerrisWheel),
  },

  car: {
    words:
      /汽车|开车|[跑卡轿]车|出租车|计程车|(?<=[没有无辆])车(?![站窗厢票])|\b(cars?|taxis?|trucks?|driv(e|ing))\b/i,
    ...onGround(['desert', 'mountains', 'sea', 'street'], 0.95, drawCar),
    isVehicle: true,
  },
  bus: {
    words: /[公校]交?[车巴]|巴士|大巴|\bbus(es)?\b/i,
    ...onGround(['street', 'meadow', 'mountains'], 1.1, (ctx, palette) =>
      ctx.at(0, 0, 0.8, () => drawBus(ctx, palette)),
    ),
    isVehicle: true,
  },
  motorbike: {
    words: /摩托|机车|电[动瓶]车|\b(motor(bike|cycle)s?|scooters?)\b/i,
    ...onGround(['street', 'sea', 'mountains', 'desert'], 0.95, drawMotorbike),
    isVehicle: true,
  },
  bike: {
    words: null,
    ...onGround(['street', 'meadow', 'tree', 'sea', 'canal'], 1.05, (ctx, palette) =>
      drawBicycle(ctx, palette),
    ),
  },
  boat: {
    words: /船(?![长员夫])|帆|舟|甲板|\b(boat|sail(?!or)|ship|yacht|ferry|canoe)/i,
    ...onGround(['sea'], 0.9, drawBoat),
    needsWater: true,
  },
  airliner: {
    words: /飞机(?!票)|(?<!paper )\b((air)?planes?|jets?|airliner)\b/i,
    ...inAir(['heights'], 0.42, drawAirliner),
  },
  balloon: {
    words: /热气球|\bhot[- ]air balloon/i,
    ...inAir(['heights', 'summit', 'mountains', 'meadow'], 0.5, (ctx, palette) =>
      ctx.at(0, 0.5, 1, () => drawBalloon(ctx, palette)),
    ),
  },
  rocket: {
    words: /火箭|飞船|\b(rocket|spaceship)/i,
    ...onGround(['space'], 1, (ctx, palette) => ctx.at(0, 0, 1, () => drawRocket(ctx, palette), 0.3)),
  },

  tent: {
    words: /帐篷|露营|蒙古包|\b(tents?|camping|yurts?)\b/i,
    ...inBackground(['meadow', 'mountains', 'summit', 'forest'], 0.9, drawTent),
  },
  campfire: {
    words: /篝火|营火|火堆|\b(camp|bon)fires?\b/i,
    ...onGround(['forest', 'summit', 'sea', 'mountains'], 0.5, drawCampfire),
    isCentre: true,
  },
  parasol: { words: null, ...onGround(['street', 'canal', 'garden', 'sea'], 0.8, drawUmbrella) },
  ball: {
    words:
      /(?<![地星月环全雪眼])球(?![场员迷队星衣鞋])|\b((foot|basket|beach ?|soccer ?)?balls?|football|soccer)\b/i,
    ...onGround(['meadow', 'tree', 'sea'], 0.34, drawBall),
  },
  kite: { words: /风筝|\bkites?\b/i, ...inAir(['meadow', 'sea', 'mountains', 'tree'], 0.26, drawKite) },
  plane: { words: /纸飞机|\bpaper plane/i, ...inAir(['heights', 'rooftop', 'sea'], 0.3, drawPaperPlane) },
  balloons: {
    words: /气球|\bballoon/i,
    ...inAir(['meadow', 'sea', 'tree'], 0.24, drawToyBalloons),
  },
  lantern: {
    words: /灯笼|花灯|元宵|\blantern/i,
    ...inAir(['garden', 'canal', 'heights'], 0.34, (ctx, palette) =>
      ctx.at(0, 0.5, 1, () => drawLantern(ctx, palette)),
    ),
  },
  snowman: {
    words: /雪人|\bsnowm[ae]n\b/i,
    ...onGround(['mountains', 'summit', 'meadow'], 0.85, drawSnowman),
  },
  christmas: { words: /圣诞(?!老)|\b(christmas|xmas)\b/i, ...inBackground(['room'], 1.1, drawChristmasTree) },
  cactus: { words: /仙人掌|\bcact(us|i)\b/i, ...onGround(['desert'], 0.9, drawCactus) },
  mushroom: { words: /蘑菇|\bmushrooms?\b/i, ...onGround(['forest', 'meadow'], 0.55, drawMushroom) },
  pumpkin: {
    words: /南瓜|万圣节|\b(pumpkins?|halloween)\b/i,
    ...onGround(['meadow', 'tree', 'street'], 0.5, drawPumpkin),
  },
  carrot: { words: /胡萝卜|\bcarrots?\b/i, ...onGround(['meadow', 'garden'], 0.4, drawCarrot) },

  guitar: { words: /吉他|\bguitar/i, ...onTable(0.8, drawGuitar) },
  violin: { words: /小提琴|\b(violin(ist)?|fiddle|strings)\b/i, ...onTable(0.78, drawViolin) },
  piano: { words: /钢琴|琴键|\bpian(o|ist)s?\b/i, ...onGround(['room', 'stage'], 0.85, drawPiano) },
  drums: { words: /鼓|\bdrum/i, ...onGround(['stage'], 0.75, drawDrums) },
  zither: {
    words: /古琴|古筝|琴弦|\b(guqin|guzheng|zither)/i,
    ...onGround(['garden', 'room'], 0.95, drawZither),
  },
  microphone: {
    words: /麦克风|话筒|\bmic(rophone)?\b/i,
    ...onGround(['stage'], 0.95, (ctx, palette) => drawMicrophone(ctx, palette)),
  },
  record: { words: /唱片|黑胶|\b(vinyl|record player|records?)\b/i, ...onTable(0.6, drawRecord) },
  cassette: { words: /磁带|卡带|\b(cassette|mixtape)/i, ...onTable(0.58, drawCassette) },
  headphones: { words: /耳机|\b(headphone|earphone)/i, ...onTable(0.55, drawHeadphones) },

  mug: {
    words: /咖啡(?![馆厅店])|茶(?![馆室])|杯|\b(coffee(?! shop)|tea(?!house)|mugs?|cups?|latte)\b/i,
    ...onTable(0.42, drawMug),
  },
  wine: {
    words: /[红白啤]酒|葡萄酒|香槟|鸡尾酒|果汁|\b(wine|beers?|champagne|cocktails?|juice)\b/i,
    ...onTable(0.62, drawWine),
  },
  noodles: {
    words:
      /面条|[汤泡炒拌肉]面|饺|粥|拉面|碗|(?<![做煮])饭(?!店)|寿司|烤[串肉鸭]|面包(?![师店])|三明治|火锅|美食|食物|晚餐|\b(noodle|ramen|sushi|sandwich|bread|pies?\b|salad|steak|soup|food|dinner|meal|dumpling|rice|pasta)/i,
    ...onTable(0.52, drawNoodles),
  },
  pizza: { words: /[披比]萨|\bpizzas?\b/i, ...onTable(0.6, drawPizza) },
  burger: { words: /汉堡|\b(ham|cheese)?burgers?\b/i, ...onTable(0.5, drawBurger) },
  icecream: { words: /冰淇淋|冰激凌|雪糕|\bice ?cream/i, ...onTable(0.6, drawIceCream) },
  cake: { words: /蛋糕|生日|甜点|\b(cake|birthday|dessert)/i, ...onTable(0.6, drawCake) },
  fruit: {
    words:
      /水果|苹果|[橘橙]子|葡萄|柠檬|草莓|西瓜|\b(fruit|apple|oranges|lemon|grape|peach|strawberr|cherries|melon)/i,
    ...onTable(0.5, drawFruit),
    isGroup: true,
  },
  sunflowers: {
    words: /向日葵|葵花|\bsunflower/i,
    ...onTable(0.74, (ctx, palette, random) =>
      drawVase(ctx, random, ['#5d8a82', palette.accent], 'sunflower'),
    ),
    isGroup: true,
    includes: 'flowers',
  },
  flowers: {
    words: /花瓶|花束|玫瑰|百合|郁金香|静物|\b(vase|bouquet|roses?|tulips?|still life|flowers?)\b/i,
    ...onTable(0.74, (ctx, palette, random) =>
      drawVase(ctx, random, [palette.accent, palette.second, '#f6efe0']),
    ),
    isGroup: true,
  },
  book: { words: /书(?![店房包法馆])|诗(?!人)|日记|\b(books?|poems?|diary)\b/i, ...onTable(0.5, drawBook) },
  candle: { words: /蜡烛|烛光|\bcandle/i, ...onTable(0.5, drawCandle) },
  camera: { words: /相机|\bcamera/i, ...onTable(0.5, drawCamera) },
  letter: {
    words: /信(?![号心任])|邮(?![差递])|\b(letters?|mail|envelope)\b/i,
    ...onTable(0.55, drawLetter),
  },
} satisfies FigureTable;
