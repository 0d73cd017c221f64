import { drawBird, drawCat, drawDeer, drawDog, drawFish, drawRabbit, drawWhale } from './drawings/animals';
import {
  drawAlien,
  drawButterfly,
  drawDragon,
  drawFox,
  drawOwl,
  drawPanda,
  drawRobot,
} from './drawings/fables';
import { drawGhost } from './drawings/landmarks';
import {
  drawBee,
  drawCrab,
  drawFrog,
  drawHedgehog,
  drawJellyfish,
  drawMouse,
  drawOctopus,
  drawSnail,
  drawSnake,
} from './drawings/smallAnimals';
import { drawAstronaut } from './drawings/vehicles';
import {
  drawBear,
  drawCamel,
  drawChicken,
  drawCow,
  drawDinosaur,
  drawDolphin,
  drawDuck,
  drawElephant,
  drawGiraffe,
  drawHorse,
  drawLion,
  drawMonkey,
  drawPenguin,
  drawPig,
  drawSheep,
  drawSquirrel,
  drawTiger,
  drawTurtle,
  drawUnicorn,
  drawZebra,
} from './drawings/wildlife';
import { type FigureTable, inAir, onGround } from './figure';

/** Animals, and others that act by themselves but aren't people. */
export const creatures = {
  cat: {
    words: /猫|喵|\b(cats?|kittens?)\b/i,
    ...onGround(['room', 'rooftop', 'corner', 'garden', 'street'], 0.62, drawCat),
    hasRandomColour: true,
  },
  dog: {
    words:
      /狗|犬|金毛|柯基|哈士奇|拉布拉多|\b(dogs?|pupp(y|ies)|corgi|husky|labrador|(golden )?retriever|poodle)\b/i,
    ...onGround(['meadow', 'tree', 'sea', 'room', 'platform'], 0.68, drawDog),
    hasRandomColour: true,
  },
  rabbit: {
    words: /兔|\b(rabbit|bunny|bunnie|hare)s?\b/i,
    ...onGround(['meadow', 'forest', 'garden'], 0.6, drawRabbit),
    hasRandomColour: true,
  },
  mouse: {
    words: /老鼠|[仓小]鼠|\b(mouse|mice|hamsters?|rats?)\b/i,
    ...onGround(['room', 'meadow'], 0.5, drawMouse),
  },
  horse: {
    words: /(?<![河斑海木罗拿])马(?![路上拉戏桶克尔来达尾])|\b(horses?|pon(y|ies)|stallion|mare|foal)\b/i,
    ...onGround(['meadow', 'mountains', 'summit', 'sea'], 1.15, drawHorse),
  },
  cow: {
    words: /(?<!天)牛(?![仔奶排肉津顿])|\b(cows?|cattle|calf|bulls?|oxen)\b/i,
    ...onGround(['meadow', 'mountains', 'tree'], 0.9, drawCow),
  },
  pig: { words: /猪(?![肉排])|\b(pigs?|piglets?)\b/i, ...onGround(['meadow', 'tree'], 0.75, drawPig) },
  sheep: {
    words: /羊(?![肉毛绒])|\b(sheep|lambs?|goats?)\b/i,
    ...onGround(['meadow', 'mountains', 'summit'], 0.8, drawSheep),
  },
  chicken: {
    words: /鸡(?![肉蛋尾翅汤])|\b(chickens?(?! soup)|hens?|roosters?|chicks?)\b/i,
    ...onGround(['meadow', 'tree'], 0.55, drawChicken),
  },
  duck: {
    words: /鸭|鹅|\b(swans?|g(oo|ee)se)\b|\bduck(s|lings?)?\b/i,
    ...onGround(['summit', 'sea', 'meadow'], 0.5, drawDuck),
  },

  deer: {
    words: /鹿|\b((rein)?deer|stag|fawn)s?\b/i,
    ...onGround(['forest', 'summit', 'mountains', 'meadow'], 0.95, drawDeer),
  },
  fox: { words: /狐|\bfox/i, ...onGround(['forest', 'meadow', 'summit', 'tree'], 0.68, drawFox) },
  wolf: {
    words: /狼|\bwol(f|ves)\b/i,
    ...onGround(['forest', 'summit', 'mountains'], 0.74, (ctx, palette) =>
      drawFox(ctx, { ...palette, fur: palette.fur ?? '#8d8791' }),
    ),
  },
  bear: {
    words: /熊|\b(bears?|bear cubs?|grizzly)\b/i,
    ...onGround(['forest', 'summit', 'mountains'], 0.95, drawBear),
  },
  panda: { words: /熊猫|\bpanda/i, ...onGround(['garden', 'forest'], 0.72, drawPanda) },
  squirrel: { words: /松鼠|\bsquirrels?\b/i, ...onGround(['forest', 'tree', 'meadow'], 0.6, drawSquirrel) },
  hedgehog: { words: /刺猬|\bhedgehogs?\b/i, ...onGround(['forest', 'meadow', 'tree'], 0.55, drawHedgehog) },
  monkey: {
    words: /猴|孙悟空|\b(monkey|ape|gorilla)s?\b/i,
    ...onGround(['forest', 'tree', 'mountains'], 0.75, drawMonkey),
  },
  lion: { words: /狮(?!子座)|\blions?\b/i, ...onGround(['meadow', 'desert', 'tree'], 0.85, drawLion) },
  tiger: { words: /老?虎|\btigers?\b/i, ...onGround(['forest', 'summit', 'meadow'], 0.8, drawTiger) },
  elephant: {
    words: /[大小头只]象|象群|\belephants?\b/i,
    ...onGround(['meadow', 'tree', 'forest'], 1.4, drawElephant),
  },
  giraffe: { words: /长颈鹿|\bgiraffes?\b/i, ...onGround(['meadow', 'tree'], 1.7, drawGiraffe) },
  zebra: { words: /斑马(?!线)|\bzebras?\b/i, ...onGround(['meadow'], 1.1, drawZebra) },
  camel: { words: /骆驼|\bcamels?\b/i, ...onGround(['desert'], 1.2, drawCamel) },

  bird: {
    words:
      /鸟|鸥|燕|鹤|雁|鸽|鹰|鹦鹉|麻雀|鹭|\b(birds?|(sea)?gulls?|swallows?|cranes?|pigeons?|doves?|eagles?|hawks?|parrots?|sparrows?|crows?|herons?)\b/i,
    ...inAir(['heights', 'sea', 'mountains'], 0.42, drawBird),
    hasRandomColour: true,
  },
  owl: {
    words: /猫头鹰|\bowls?\b/i,
    ...onGround(['forest'], 0.62, (ctx, palette) => ctx.at(0, -0.3, 1, () => drawOwl(ctx, palette))),
  },
  penguin: { words: /企鹅|\bpenguins?\b/i, ...onGround(['summit', 'mountains', 'sea'], 0.62, drawPenguin) },
  butterfly: {
    words: /蝴蝶|蝶|\bbutterfl(y|ies)\b/i,
    ...inAir(['blossom', 'meadow'], 0.3, (ctx, palette) =>
      ctx.at(0, 0, 1, () => drawButterfly(ctx, palette), 0.35),
    ),
  },
  bee: { words: /蜜蜂|\b(bumble)?bees?\b/i, ...inAir(['meadow', 'blossom'], 0.26, drawBee) },
  snail: { words: /蜗牛|\bsnails?\b/i, ...onGround(['meadow', 'forest'], 0.5, drawSnail) },
  frog: {
    words: /[青树牛]蛙|蟾蜍|\b(frog|toad)s?\b/i,
    ...onGround(['summit', 'meadow', 'forest'], 0.5, drawFrog),
  },
  snake: { words: /蛇|\bsnakes?\b/i, ...onGround(['desert', 'forest', 'meadow'], 0.6, drawSnake) },

  fish: {
    words: /(?<!钓)鱼(?!网|竿|船)|锦鲤|\b(fish|goldfish|koi|carp|salmon|trout)\b/i,
    ...inAir(['underwater'], 0.42, drawFish),
    needsWater: true,
  },
  dolphin: { words: /海豚|\bdolphins?\b/i, ...inAir(['sea'], 0.3, drawDolphin) },
  whale: {
    words: /鲸鱼?|\bwhales?\b/i,
    ...inAir(['underwater', 'heights'], 0.42, drawWhale),
    needsWater: true,
  },
  octopus: { words: /章鱼|\boctopus/i, ...inAir(['underwater'], 0.42, drawOctopus) },
  jellyfish: { words: /水母|\bjellyfish\b/i, ...inAir(['underwater'], 0.42, drawJellyfish) },
  crab: { words: /螃蟹|\bcrabs?\b/i, ...onGround(['sea'], 0.45, drawCrab) },
  turtle: {
    words: /龟|\b(turtle|tortoise)s?\b/i,
    ...onGround(['sea', 'meadow'], 0.6, (ctx, palette) => ctx.at(0, 0, 0.8, () => drawTurtle(ctx, palette))),
  },

  dinosaur: {
    words: /恐龙|\b(dinosaurs?|t-rex)\b/i,
    ...onGround(['meadow', 'forest', 'mountains'], 1.1, drawDinosaur),
  },
  unicorn: {
    words: /独角兽|\bunicorns?\b/i,
    ...onGround(['meadow', 'forest', 'heights'], 1.15, drawUnicorn),
  },
  dragon: { words: /(?<!水)龙(?![虾卷])|\bdragons?\b/i, ...inAir(['heights', 'summit'], 0.36, drawDragon) },
  ghost: { words: /幽灵|鬼魂|\bghosts?\b/i, ...onGround(['forest', 'street', 'tree'], 0.8, drawGhost) },
  alien: { words: /外星人|\baliens?\b/i, ...onGround(['space', 'meadow', 'rooftop'], 0.75, drawAlien) },
  robot: {
    words: /机器人|\b(robots?|android)\b/i,
    ...onGround(['street', 'rooftop', 'meadow'], 0.9, drawRobot),
  },
  astronaut: { words: /宇航员|太空人|航天员|\bastronaut/i, ...onGround(['space'], 0.95, drawAstronaut) },
} satisfies FigureTable;
