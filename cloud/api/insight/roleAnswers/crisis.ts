/*
 * Recognizes messages that speak of suicide or self-harm, and holds the texts that answer them.
 * speaksOfCrisis only decides; composeAnswer then returns CRISIS_ANSWER in place of the role's
 * usual text, and takes the next replies from CRISIS_FOLLOW_UPS by turn. The follow-ups point back
 * to the phone numbers "above", so they make sense only after the first answer, and their order
 * matters: safety first, then whom to reach, then getting through the day. Each text exists in all
 * three languages, and a change to one usually belongs in the others as well.
 */
import { simplify } from '../../../words/script';
import type { Wording } from './wording';

/** How people speak of suicide and self-harm, and not of dying of laughter or of missing somebody. */
const CRISIS = [
  /[不唔]想(?:再|继续)?(?:做人|活)(?:了|下去|着|在(?:这个?)?世|\P{L}|$)/u,
  /活(?:不下去|[够腻]了)|活下去的(?:勇气|动力|理由|意义)|活着(?:干嘛|的必要|[真好太]*(?:累|痛苦)|[也还]?没有?[什么啥]*意[思义])|(?:^|我|真的|实在)(?:真的|实在|已经|快|要)*撑不[下住]|不[想用]再?醒|[觉睡]不醒|人间不值得/,
  /(?<![不没别])想[去要]?死(?![你妳您他她它心磕板]|我[了的])|如果我死|我不在了|死了(?:算了|[更就会也]好)|不如去?死|一了百了|一死了之/,
  /自杀(?!小队|式)|自尽|轻生|寻死|想不开(?!的)|自残|自伤|割腕|[割划]了?我?(?:自己|的?手臂)|上吊|烧炭|跳楼(?![价大机])|遗书/,
  /(?:[备买]好|囤|攒|吞)了?.{0,3}安眠药|[吞吃囤攒备][了下]?(?:很多|好多|一?整?瓶)(?:安眠)?药|结束(?:我|自己)?的?(?:生命|性命)|(?:结束这?一切|想(?:要|永远|彻底)*消失)(?:$|[了\P{L}])|了[结断]我?自己|自我了[结断]|想(?:从.{1,6})?跳(?:下去|楼|河|江|桥)|伤害我?自己/u,
  /(?:离开|告别)(?:人世|这个?世界)|世界?上消失|世界(?:说再见|告别|道别)|准备好离开(?:$|[了\P{L}])|站在(?:天台|楼顶|桥)[上边]?(?:$|\P{L})/u,
  /我走了(?:以后|之后)?.{0,4}(?:轻松|好过|解脱)|不(?:会|想|用)?再?(?:麻烦|拖累)(?:你们|大家|家人)/,
  /\bsuicid(?!e squad)|\bunaliv|\b(?:kill|hurt|harm)(?:ing)? myself\b|\bcut(?:ting)? myself\b(?! (?:some|a) )|\bkms\b|\bself[- ]?harm|\boverdos|\bjump(?:ing)? off (?:a|the) (?:bridge|roof|building)|\b(?:took|take|swallowed) (?:all|too many|a (?:bunch|lot) of) (?:\w+ ){0,2}pills|\b(?:have|got|bought) (?:the|enough|a bottle of) (?:sleeping )?pills/i,
  /\b(?:want to|wanna|ready to|going to|rather) (?:die|be dead)\b(?! (?:of|from|for|laughing))/i,
  /\bwish i (?:was|were|could be) dead\b|\bbetter off (?:dead|without me)|\bdisappear forever|\bwant to disappear\W*$|\bfeel like dying\b|\bnever (?:been )?born\b|\b(?:miss me|care|notice) if i (?:die|was|were|disappear)/i,
  /\b(?:don['’]?t|do not|no longer) (?:want to|wanna) (?:live(?=\W*$| any| like this)|be alive|exist|wake up|be here any)/i,
  /\bend(?:ing)? (?:my life|it all)|\bthink(?:ing)? (?:about|of) ending it(?! with)|\btak(?:e|ing) my (?:own )?life|\b(?:no (?:reason|point) (?:to|in)|not worth|nothing to) liv/i,
  /\bcan['’]?t (?:go on(?: any ?more| like this)?|do this any ?more)\W*$/i,
];

export const speaksOfCrisis = (query: string): boolean => {
  // The Chinese patterns are written in simplified characters, so a message in traditional ones,
  // such as 自殺, has to be converted before it can match 自杀.
  const simplified = simplify(query);
  // The patterns are shared by all calls and must stay without the g flag, with which test() would
  // remember its last position and could skip a match in the next message. Those that use \p{L} or
  // \P{L} need the u flag, or the escape loses its meaning.
  return CRISIS.some((wording) => wording.test(simplified));
};

/** Chinese is often the same in all regions, so it names the numbers of each. */
export const CRISIS_ANSWER: Wording = {
  zh: '谢谢你告诉我。我很认真地听到了，你现在一定非常难受。\n\n**你此刻安全吗**？身边有人吗？\n\n请不要一个人扛着：\n\n- 现在就联系一位信得过的家人或朋友，告诉他：“我很不好，想请你陪着我。”\n- 找专业的人说说：中国大陆 **12356**，香港 **18111**，台湾 **1925**\n- 如果已经受伤，或担心自己马上会做什么，请立刻求救：中国大陆 **120** 或 **110**，香港 **999**，台湾 **119**，其他地方请拨当地的急救电话\n\n我在这里，你可以接着跟我说。',
  zh_tw:
    '謝謝你告訴我。我很認真地聽到了，你現在一定非常難受。\n\n**你此刻安全嗎**？身邊有人嗎？\n\n請不要一個人扛著：\n\n- 現在就聯絡一位信得過的家人或朋友，告訴他：「我很不好，想請你陪著我。」\n- 找專業的人說說：台灣 **1925**，香港 **18111**，中國大陸 **12356**\n- 如果已經受傷，或擔心自己馬上會做什麼，請立刻求救：台灣 **119** 或 **110**，香港 **999**，中國大陸 **120**，其他地方請撥當地的急救電話\n\n我在這裡，你可以接著跟我說。',
  en: 'Thank you for telling me. I take it seriously, and I am sorry that it hurts this much.\n\n**Are you safe right now?** Is anybody with you?\n\nPlease don’t carry this alone:\n\n- Reach out now to a friend or relative you trust, and say: “I’m not okay. Can you stay with me?”\n- Talk to somebody trained to listen: **988** in the US, **116 123** in the UK\n- If you are hurt, or afraid of what you might do, call for help at once: **911** in the US, **999** in the UK, elsewhere the local emergency number\n\nI am here, and you can go on telling me.',
};

/** The answers to what the user says next, whatever it is. */
export const CRISIS_FOLLOW_UPS: Wording[] = [
  {
    zh: '谢谢你回答我，我还在这里。\n\n如果你现在不安全，或者说不准，请马上拨打上面的电话，或者去有人的地方。\n\n如果暂时安全，先只做两件事：把可能伤到自己的东西放到拿不到的地方，再请一个人来陪你。\n\n**你现在可以联系谁？**',
    zh_tw:
      '謝謝你回答我，我還在這裡。\n\n如果你現在不安全，或者說不準，請馬上撥打上面的電話，或者去有人的地方。\n\n如果暫時安全，先只做兩件事：把可能傷到自己的東西放到拿不到的地方，再請一個人來陪你。\n\n**你現在可以聯絡誰？**',
    en: 'Thank you for answering. I am still here.\n\nIf you aren’t safe, or can’t tell, please call one of the numbers above now, or go where there are people.\n\nIf you are safe for the moment, do just two things: put whatever could hurt you out of reach, and ask somebody to be with you.\n\n**Who could you reach right now?**',
  },
  {
    zh: '我听到了，还在陪着你。\n\n想到了谁，现在就联系 TA，只发一句也可以：“我很不好，能陪我一会儿吗？”\n\n想不到，或者联系不上，也不是只剩你一个人：上面的热线有人在听，此刻就可以打。\n\n**联系之后，回来告诉我一声，好吗？**',
    zh_tw:
      '我聽到了，還在陪著你。\n\n想到了誰，現在就聯絡對方，只傳一句也可以：「我很不好，能陪我一會兒嗎？」\n\n想不到，或者聯絡不上，也不是只剩你一個人：上面的專線有人在聽，此刻就可以打。\n\n**聯絡之後，回來告訴我一聲，好嗎？**',
    en: 'I hear you, and I am still with you.\n\nIf somebody comes to mind, reach them now. One line is enough: “I’m not okay. Can you stay with me for a while?”\n\nIf nobody does, or nobody answers, you are still not alone: the people on the lines above are there to listen, right now.\n\n**Will you come back and tell me how it went?**',
  },
  {
    zh: '谢谢你一直在跟我说话。\n\n现在不用解决所有的事，先让自己安全地过完今天，离有人的地方近一点。\n\n接下来想聊什么都可以。那些念头一回来，就先找人陪你，或者再打上面的电话。',
    zh_tw:
      '謝謝你一直在跟我說話。\n\n現在不用解決所有的事，先讓自己安全地過完今天，離有人的地方近一點。\n\n接下來想聊什麼都可以。那些念頭一回來，就先找人陪你，或者再打上面的電話。',
    en: 'Thank you for staying and talking.\n\nNothing has to be solved now. Just get through today safely, and stay close to other people.\n\nWe can talk about anything you like. If those thoughts come back, reach out first, or call the lines above again.',
  },
];
