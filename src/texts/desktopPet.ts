import type { TextGroup } from './dictionary';

export const desktopPet = {
  back: { 'zh-CN': '返回', 'zh-TW': '返回', en: 'Back' },
  hero: {
    eyebrow: { 'zh-CN': 'WINDOWS 桌面端', 'zh-TW': 'WINDOWS 桌面端', en: 'WINDOWS DESKTOP' },
    title: { 'zh-CN': '桌宠+音乐创作台', 'zh-TW': '桌寵+音樂創作台', en: 'Desktop Pet + Music Studio' },
    body: {
      'zh-CN':
        '让桌宠陪在你的桌面上，一起创作音乐、MV、图片和专属桌宠，听自己写的歌，再把它们发布给更多的人……',
      'zh-TW':
        '讓桌寵陪在你的桌面上，一起創作音樂、MV、圖片和專屬桌寵，聽自己寫的歌，再把它們發佈給更多的人……',
      en: 'Let a pet keep you company on your desktop while you create music, MVs, images and pets of your own, listen to the songs you wrote and publish them for the world to hear...',
    },
  },
  features: {
    title: { 'zh-CN': '主要功能', 'zh-TW': '主要功能', en: 'Core features' },
    pet: {
      label: { 'zh-CN': '桌宠', 'zh-TW': '桌寵', en: 'Pet' },
      index: { 'zh-CN': 'COMPANION / 01', 'zh-TW': 'COMPANION / 01', en: 'COMPANION / 01' },
      title: {
        'zh-CN': '将爱宠制作为桌宠',
        'zh-TW': '將愛寵製作為桌寵',
        en: 'Turn your beloved pet into a desktop companion',
      },
      body: {
        'zh-CN': '从 1000+ 桌宠中挑选合眼缘的伙伴，也可以用自家爱宠的照片，制作一只独一无二的桌宠。',
        'zh-TW': '從 1000+ 桌寵中挑選閤眼緣的夥伴，也可以用自家愛寵的照片，製作一隻獨一無二的桌寵。',
        en: 'Pick a favourite from 1000+ desktop pets, or use photos of your own pet to build a companion that nobody else has.',
      },
      visual_alt: {
        'zh-CN': 'VESARO 桌宠音乐创作台与海量桌宠展示',
        'zh-TW': 'VESARO 桌寵音樂創作台與海量桌寵展示',
        en: 'VESARO Desktop Pet Music Studio with a large desktop pet collection',
      },
      count: { 'zh-CN': '桌宠选择', 'zh-TW': '桌寵選擇', en: 'pet choices' },
      states: {
        idle: { 'zh-CN': '陪伴', 'zh-TW': '陪伴', en: 'Idle' },
        thinking: { 'zh-CN': '思考', 'zh-TW': '思考', en: 'Thinking' },
        music: { 'zh-CN': '听歌', 'zh-TW': '聽歌', en: 'Listening' },
      },
    },
    music: {
      label: { 'zh-CN': '音乐', 'zh-TW': '音樂', en: 'Music' },
      index: { 'zh-CN': 'MUSIC / 02', 'zh-TW': 'MUSIC / 02', en: 'MUSIC / 02' },
      title: {
        'zh-CN': '创作歌曲，也让作品被听见',
        'zh-TW': '創作歌曲，也讓作品被聽見',
        en: 'Create music and let your work be heard',
      },
      body: {
        'zh-CN':
          '在同一个创作台里完成歌曲的创作、改编与音频处理，集中管理每一个版本，并把满意的作品发布到 VESARO 音乐平台。',
        'zh-TW':
          '在同一個創作台裡完成歌曲的創作、改編與音訊處理，集中管理每一個版本，並把滿意的作品發佈到 VESARO 音樂平台。',
        en: 'Create, adapt and process songs in one studio, keep every version in order, and publish the works you are proud of to the VESARO music platform.',
      },
      project: { 'zh-CN': '凌晨的光', 'zh-TW': '凌晨的光', en: 'Light Before Dawn' },
      track_one: { 'zh-CN': '主版本', 'zh-TW': '主版本', en: 'Main version' },
      track_two: { 'zh-CN': '改编版本', 'zh-TW': '改編版本', en: 'Adapted version' },
    },
    mv: {
      label: { 'zh-CN': 'MV', 'zh-TW': 'MV', en: 'MV' },
      index: { 'zh-CN': 'MV / 03', 'zh-TW': 'MV / 03', en: 'MV / 03' },
      title: {
        'zh-CN': '为自己的歌曲创作MV',
        'zh-TW': '為自己的歌曲創作MV',
        en: 'Create an MV for your own song',
      },
      body: {
        'zh-CN': '从剧本、角色、场景到分镜，一步步为自己的歌曲完成一支 MV。',
        'zh-TW': '從劇本、角色、場景到分鏡，一步步為自己的歌曲完成一支 MV。',
        en: 'Go from script to characters, scenes and storyboards, and finish an MV for a song of your own.',
      },
    },
    image: {
      label: { 'zh-CN': '图片', 'zh-TW': '圖片', en: 'Image' },
      index: { 'zh-CN': 'IMAGE / 04', 'zh-TW': 'IMAGE / 04', en: 'IMAGE / 04' },
      title: {
        'zh-CN': '让形象与封面进入创作仓库',
        'zh-TW': '讓形象與封面進入創作倉庫',
        en: 'Keep characters and covers in your creative vault',
      },
      body: {
        'zh-CN': '创作宠物形象、音乐封面与项目图片，并在桌宠、音乐和 MV 中反复使用。',
        'zh-TW': '創作寵物形象、音樂封面與專案圖片，並在桌寵、音樂和 MV 中反覆使用。',
        en: 'Create pet portraits, music covers and project images, then use them again for your pets, your music and your MVs.',
      },
      status: { 'zh-CN': '创作完成', 'zh-TW': '創作完成', en: 'Creation complete' },
    },
  },
  visual: {
    music: {
      status: { 'zh-CN': '正在创作', 'zh-TW': '正在創作', en: 'NOW CREATING' },
      project_label: { 'zh-CN': '项目 / 01', 'zh-TW': '專案 / 01', en: 'PROJECT / 01' },
    },
    mv: {
      shot: { 'zh-CN': '镜头', 'zh-TW': '鏡頭', en: 'SHOT' },
    },
    image: {
      label: { 'zh-CN': 'VESARO 图片', 'zh-TW': 'VESARO 圖片', en: 'VESARO IMAGE' },
    },
  },
  invite: {
    kicker: { 'zh-CN': '免费获得桌宠', 'zh-TW': '免費獲得桌寵', en: 'Unlock your pet for free' },
    title: {
      'zh-CN': '邀请1位好友，免费获得桌宠',
      'zh-TW': '邀請1位好友，免費獲得桌寵',
      en: 'Invite 1 friend for a free pet',
    },
    body: {
      'zh-CN':
        '邀请 1 位好友注册并填写你的邀请码，即可解锁桌宠音乐创作台，挑选或制作属于自己的桌宠。点击下方按钮，前往邀请任务。',
      'zh-TW':
        '邀請 1 位好友註冊並填寫你的邀請碼，即可解鎖桌寵音樂創作台，挑選或製作屬於自己的桌寵。點擊下方按鈕，前往邀請任務。',
      en: 'Invite one friend who registers and enters your code, and the desktop pet music studio is unlocked: pick a ready-made pet or build your own. The button below takes you to the invitation task.',
    },
    friend: { 'zh-CN': '位好友', 'zh-TW': '位好友', en: 'friend' },
    pets: { 'zh-CN': '桌宠', 'zh-TW': '桌寵', en: 'pets' },
    action: { 'zh-CN': '前往邀请奖励', 'zh-TW': '前往邀請獎勵', en: 'Open invitation rewards' },
  },
  download: {
    kicker: { 'zh-CN': 'Windows 下载', 'zh-TW': 'Windows 下載', en: 'Windows download' },
    title: {
      'zh-CN': '在 Windows 下载桌面端',
      'zh-TW': '在 Windows 下載桌面端',
      en: 'Download the Windows app',
    },
    body: {
      'zh-CN': '获得资格后，在 Windows 电脑上打开下方地址，登录同一个 VESARO 账号，按页面提示完成下载。',
      'zh-TW': '獲得資格後，在 Windows 電腦上開啟下方網址，登入同一個 VESARO 帳號，按頁面提示完成下載。',
      en: 'Once you qualify, open the address below on a Windows computer, sign in to the same VESARO account and follow the steps on the page.',
    },
    copy: { 'zh-CN': '一键复制下载链接', 'zh-TW': '一鍵複製下載連結', en: 'Copy download link' },
    copied: { 'zh-CN': '下载链接已复制', 'zh-TW': '下載連結已複製', en: 'Download link copied' },
    copy_failed: {
      'zh-CN': '复制失败，请长按链接复制',
      'zh-TW': '複製失敗，請長按連結複製',
      en: 'Copy failed. Press and hold the link to copy it.',
    },
    note: {
      'zh-CN': '请在 Windows 浏览器中打开链接，下载页会再次校验账号的桌宠与版本资格。',
      'zh-TW': '請在 Windows 瀏覽器中開啟連結，下載頁會再次校驗帳號的桌寵與版本資格。',
      en: 'Open the link in a Windows browser. The page checks again that your account qualifies for the pet and release.',
    },
  },
  showcase: {
    label: { 'zh-CN': 'VESARO 产品展示', 'zh-TW': 'VESARO 產品展示', en: 'VESARO product showcase' },
    app_alt: {
      'zh-CN': 'VESARO APP 与音乐创作台完整展示',
      'zh-TW': 'VESARO APP 與音樂創作台完整展示',
      en: 'VESARO app and music studio overview',
    },
    pet_alt: {
      'zh-CN': 'VESARO 桌宠宣传完整展示',
      'zh-TW': 'VESARO 桌寵宣傳完整展示',
      en: 'VESARO desktop pet overview',
    },
  },
  footer: {
    brand: { 'zh-CN': 'VESARO 桌面端', 'zh-TW': 'VESARO 桌面端', en: 'VESARO DESKTOP' },
    platform: { 'zh-CN': 'Windows 11 · x64', 'zh-TW': 'Windows 11 · x64', en: 'WINDOWS 11 · x64' },
  },
} satisfies TextGroup;
