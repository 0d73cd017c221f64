/**
 * The lyrics of the seeded songs by title; songs without any are instrumental. The last two lines of the
 * first part are the refrain; the second part is the second verse, for songs that are long enough.
 */
export const lyrics: Record<string, string> = {
  凌晨三点的便利店: `灯还亮着 街已经睡了
把冷风关在门外面
一杯热的 两句闲话
收银机数着零钱和星星
你说明天再说吧
天亮以前 都不算太晚

关东煮冒着气 像在点头
有人买伞 有人买一场雨停
我们坐在窗边那张高凳
把没说的话 一口一口吃完`,
  海风信号: `浪把名字写在沙上
又一笔一笔擦掉
我对着远方按下发送
等一个潮水的回答
风说收到 收到
请往有光的地方靠

灯塔转过来 又转过去
像谁在找同一句话
海鸥落在栏杆上点头
替我把标点都放好`,
  田野尽头: `炊烟低低地 靠着山坡
谁在喊吃饭 狗也不叫了
我走过的每一条路
到了河边都往家拐
田野尽头 留一盏灯
今晚 我就在不远的后面`,
  六根弦的下午: `第一根弦松了 第二根在笑
阳光爬上琴箱睡着
你翻过一页没读完的书
说这一句可以更少
我们把下午弹得很慢
慢到忘了要去哪儿`,
  'Open on Rainy Days': `Chairs on the tables, a cat on the sill
One cup for you and the rain paying the bill
Nobody's hurried, nobody's late
The trumpet is learning to wait
Stay till it clears, or stay till it pours
We only open these doors

Umbrellas are drying like flowers by the door
A stranger is sharing the crossword with four
The kettle remembers everyone's name
And no two cups ever taste quite the same`,
  地铁末班车: `末班车 十一点四十 车窗里坐着两个我
一个说撑住 一个说算了
耳机里的鼓点替我回答
站名一个一个往后撤
不抢座 不抢拍 不抢谁的话
到站就下 明天继续押`,
  长安夜鼓: `一更鼓 坊门落 灯火连成河
二更鼓 胡姬歇 酒旗还在说
三更的风吹过朱雀街
谁把一生写成一页
鼓声停 城未眠
月在马蹄边

四更鼓 灯花落 旧梦湿了靴
五更鼓 胡笛远 驼铃碎成雪
卖饼的老翁先生了火
替这一城人 把天色点着`,
  慢慢来: `水壶响了 手机扣着
半座城市还穿着睡衣
清单有了 笔找不到了
明天再问我 后天再问一遍
慢慢来 慢慢来
好的事情 自己认得路`,
  把月亮借给你: `今晚的月亮我看过了
剩下的一半借给你
挂在你晾衣服的窗口
照一照没说完的话题
不用还 不用还
下次见面带着它来

如果它缺了一个小口
是我路过时咬的
你拿它当灯 当镜子 当邮票
寄什么都算数`,
  旧车站: `售票窗口关了好多年
一只麻雀守着候车室的门
你走的那天是星期二 我数过车厢
现在还会看着星星猜时间
旧车站 旧车站 替我留个座位
听脚步声 我就知道是你`,
  失真日记: `把音量推到邻居敲墙
把昨天烧成一段副歌
写错的字 就让它错着
反正没有人批改生活
失真 失真 失真里面
我才听得清我自己的脸`,
  'The Last Slow Dance': `They're stacking the glasses, they're dimming the hall
Your coat is still hanging alone on the wall
One more for the road that I don't want to take
One more for the morning, one more for the ache
Hold on to the last slow dance
It's holding on to us

The singer is humming, her shoes in her hand
There's nobody left but the dark and the band
You lean on my shoulder, I lean on the night
We're both of us wrong and we're both of us right`,
  纸飞机航线: `第三节课的窗边 起飞
折痕是我画的航线
越过操场 越过广播体操
越过你低头的侧脸
请收下这架迟到的飞机
机翼上写着 放学见`,
  竹影: `竹影扫过石阶 不动一粒尘
茶凉了 再添一分
你来时 山在听雨
你走时 雨在听人
一声笛 从雾里来
又往雾里 还

竹影写在墙上 不留一个字
炉火小了 添半句诗
你问我等谁 我指指云
云说它也 只是经过这里`,
  没寄出的信: `开头写了你好 又划掉
写天气 写路口的猫
写到第三行没有墨水
像我那天没说的话
信封上贴好了邮票
收信人 不必知道`,
  霓虹潮汐: `城市涨潮的时候 我们在浪尖
每一盏灯 都是一个昨天
把手举高 把心事放低
今晚没有人要上岸
来吧 来吧 霓虹潮汐
带我到最亮的那一面`,
  外婆的院子: `豆角爬上篱笆 收音机开得很小
长什么 她就教我叫什么
一罐扣子 一把晒暖的椅子
那支歌总要哼到活儿干完
我还照她的样子浇水
跟月季说话 像小时候一样`,
  公路以南: `油箱半满 地图半旧
收音机只收得到一首歌
往南 往南 再往南一点
让影子比烦恼短
不问终点 只问加油站
下一杯咖啡 什么时候

路边的西瓜 自己在看摊
云把影子停在收费站
往南 往南 把外套脱掉
后视镜里 冬天越来越小`,
  押韵的夏天: `冰棍化在手腕 节拍掉进口袋
蝉把旋律唱到电线外
你说这句不押韵 我说太阳押韵
整条街跟着我们摇摆
夏天 夏天 别那么快
我还有一段没写完`,
  渡口: `船家收了桨 水收了光
对岸有人唱 唱到一半忘
我带着一封回不去的信
问你渡不渡 这一夜霜
他说不渡人 只渡月亮
月亮到了 你也算到了

芦苇低了头 月亮上了船
有人把灯笼 挂在水中间
我脱下鞋子 试了试江水
冷得像那年 你没回头看`,
  两帧之间: `一秒二十四格 你在两格中间
快门眨了眼 没有拍到你
我倒回去 再慢慢放一遍
好的东西 总是掉在缝里
两帧之间 两帧之间
你在那里 叫了我的名字

一段胶片里 藏着一阵风
你的头发停在最好的角度
我不敢按下播放
怕你又走进下一个镜头`,
  明天见: `关灯以前 留一句话
像留一把伞给下雨的人
今天不完美 没关系
它也是第一次来
明天见 明天见
见面的时候 再重来`,
  海岸线: `把鞋提在手里 把钟留在家里
海岸线画多长 我们就走多长
贝壳里的房间还没有出租
浪来问价 又退回远方
慢一点 再慢一点
反拍的太阳 正好`,
  星河入梦: `闭上眼 屋顶就开了
银河从床沿流过
带走一天的重量
留下很轻的我
晚安 在所有光年以外
有一颗星 替你醒着

枕头边 放一艘小船
载着没做完的事
让它们自己漂走
天亮再靠岸`,
};
