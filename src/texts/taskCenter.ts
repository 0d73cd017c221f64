import type { TextGroup } from './dictionary';

export const taskCenter = {
  title: { 'zh-CN': '邀请奖励', 'zh-TW': '邀請獎勵', en: 'Invitation Rewards' },
  back: { 'zh-CN': '返回', 'zh-TW': '返回', en: 'Back' },
  loading: {
    'zh-CN': '正在同步邀请奖励…',
    'zh-TW': '正在同步邀請獎勵…',
    en: 'Syncing invitation rewards...',
  },
  load_failed: {
    'zh-CN': '邀请奖励加载失败',
    'zh-TW': '邀請獎勵載入失敗',
    en: 'Failed to load invitation rewards',
  },

  entry_aria: { 'zh-CN': '进入邀请奖励', 'zh-TW': '進入邀請獎勵', en: 'Open Invitation Rewards' },
  entry_subtitle: {
    'zh-CN': '邀请好友，点亮奖励星链',
    'zh-TW': '邀請好友，點亮獎勵星鏈',
    en: 'Invite friends and light the reward chain',
  },
  entry_pending: { 'zh-CN': '进度加载中', 'zh-TW': '進度載入中', en: 'Loading progress' },

  invite_chain: { 'zh-CN': '邀请奖励星链', 'zh-TW': '邀請獎勵星鏈', en: 'Invitation reward chain' },
  invite_progress: {
    'zh-CN': '已成功 {{current}} / {{total}}',
    'zh-TW': '已成功 {{current}} / {{total}}',
    en: '{{current}} / {{total}} qualified',
  },
  next_reward: { 'zh-CN': '下一奖励：{{reward}}', 'zh-TW': '下一獎勵：{{reward}}', en: 'Next: {{reward}}' },
  next_step: {
    'zh-CN': '下一节点：{{count}} 位',
    'zh-TW': '下一節點：{{count}} 位',
    en: 'Next node: {{count}} friends',
  },
  chain_complete: {
    'zh-CN': '星链奖励已全部点亮',
    'zh-TW': '星鏈獎勵已全部點亮',
    en: 'All chain rewards unlocked',
  },
  chain_start: { 'zh-CN': '0 位', 'zh-TW': '0 位', en: '0 friends' },
  chain_origin: { 'zh-CN': '起点', 'zh-TW': '起點', en: 'Start' },
  node_title_one: {
    'zh-CN': '邀请 {{count}} 位',
    'zh-TW': '邀請 {{count}} 位',
    en: 'Invite {{count}} friend',
  },
  node_title_other: {
    'zh-CN': '邀请 {{count}} 位',
    'zh-TW': '邀請 {{count}} 位',
    en: 'Invite {{count}} friends',
  },
  completed: { 'zh-CN': '已完成', 'zh-TW': '已完成', en: 'Completed' },
  not_completed: { 'zh-CN': '未完成', 'zh-TW': '未完成', en: 'Not completed' },

  reward_generation: {
    'zh-CN': '音乐生成次数 +{{count}}',
    'zh-TW': '音樂生成次數 +{{count}}',
    en: '+{{count}} music generations',
  },
  reward_points: { 'zh-CN': '积分 +{{count}}', 'zh-TW': '積分 +{{count}}', en: '+{{count}} points' },
  reward_pet: { 'zh-CN': '桌宠礼包', 'zh-TW': '桌寵禮包', en: 'Desktop pet bundle' },

  code_label: { 'zh-CN': '我的邀请码', 'zh-TW': '我的邀請碼', en: 'MY INVITATION CODE' },
  copy_code: { 'zh-CN': '复制邀请码', 'zh-TW': '複製邀請碼', en: 'Copy invitation code' },
  code_copied: { 'zh-CN': '邀请码已复制', 'zh-TW': '邀請碼已複製', en: 'Invitation code copied' },
  invite_unavailable: {
    'zh-CN': '邀请活动待开启',
    'zh-TW': '邀請活動待開啟',
    en: 'Invitation campaign pending',
  },
  invite_unavailable_detail: {
    'zh-CN': '星链进度可预览，活动开启后可获取邀请码',
    'zh-TW': '星鏈進度可預覽，活動開啟後可取得邀請碼',
    en: 'Preview the chain now. Your code appears when the campaign opens.',
  },
  invite_now: { 'zh-CN': '立即邀请好友', 'zh-TW': '立即邀請好友', en: 'Invite now' },
  invite_preparing: { 'zh-CN': '正在打开微信…', 'zh-TW': '正在開啟微信…', en: 'Opening WeChat...' },

  link_copied: { 'zh-CN': '邀请链接已复制', 'zh-TW': '邀請連結已複製', en: 'Invitation link copied' },
  copy_failed: {
    'zh-CN': '复制失败，请稍后重试',
    'zh-TW': '複製失敗，請稍後重試',
    en: 'Copy failed. Try again.',
  },
  invite_share_cancelled: { 'zh-CN': '已取消分享', 'zh-TW': '已取消分享', en: 'Share cancelled' },
  invite_share_failed: {
    'zh-CN': '微信分享失败，请稍后重试',
    'zh-TW': '微信分享失敗，請稍後重試',
    en: 'WeChat sharing failed. Try again.',
  },
  invite_share_title: {
    'zh-CN': '加入 VESARO，一起创作',
    'zh-TW': '加入 VESARO，一起創作',
    en: 'Join me on VESARO',
  },
  invite_share_text: {
    'zh-CN': '下载 VESARO 后，在设置中填写邀请码 {{code}}',
    'zh-TW': '下載 VESARO 後，在設定中填寫邀請碼 {{code}}',
    en: 'Download VESARO and enter {{code}} in Settings.',
  },

  records_title: { 'zh-CN': '邀请奖励记录', 'zh-TW': '邀請獎勵記錄', en: 'Invitation reward history' },
  records_empty: {
    'zh-CN': '还没有邀请或奖励记录',
    'zh-TW': '還沒有邀請或獎勵記錄',
    en: 'No invitation or reward records yet',
  },
  record_invitation: { 'zh-CN': '受邀用户', 'zh-TW': '受邀使用者', en: 'Invited user' },
  record_reward: { 'zh-CN': '奖励到账', 'zh-TW': '獎勵到帳', en: 'Reward granted' },
  status_qualified: { 'zh-CN': '成功', 'zh-TW': '成功', en: 'Qualified' },
  status_pending: { 'zh-CN': '待确认', 'zh-TW': '待確認', en: 'Pending' },
  status_review: { 'zh-CN': '审核中', 'zh-TW': '審核中', en: 'In review' },
  status_rejected: { 'zh-CN': '不符合', 'zh-TW': '不符合', en: 'Not eligible' },
  reward_granted: { 'zh-CN': '已发放', 'zh-TW': '已發放', en: 'Granted' },
  reward_partially_revoked: { 'zh-CN': '部分撤销', 'zh-TW': '部分撤銷', en: 'Partially revoked' },
  reward_revoked: { 'zh-CN': '已撤销', 'zh-TW': '已撤銷', en: 'Revoked' },

  supplement_title: { 'zh-CN': '补录邀请码', 'zh-TW': '補登邀請碼', en: 'Add invitation code' },
  supplement_deadline: {
    'zh-CN': '可补录至 {{time}}',
    'zh-TW': '可補登至 {{time}}',
    en: 'Available until {{time}}',
  },
  supplement_placeholder: { 'zh-CN': '输入邀请码', 'zh-TW': '輸入邀請碼', en: 'Invitation code' },
  bind_action: { 'zh-CN': '确认绑定', 'zh-TW': '確認綁定', en: 'Bind' },
  binding: { 'zh-CN': '绑定中…', 'zh-TW': '綁定中…', en: 'Binding...' },
  bind_qualified: { 'zh-CN': '邀请码绑定成功', 'zh-TW': '邀請碼綁定成功', en: 'Invitation code bound' },
  bind_review: {
    'zh-CN': '已绑定，资格正在确认',
    'zh-TW': '已綁定，資格正在確認',
    en: 'Bound and under review',
  },
  bind_failed: { 'zh-CN': '邀请码绑定失败', 'zh-TW': '邀請碼綁定失敗', en: 'Failed to bind invitation code' },

  info_eyebrow: { 'zh-CN': '规则', 'zh-TW': '規則', en: 'RULES' },
  info_title: { 'zh-CN': '邀请奖励说明', 'zh-TW': '邀請獎勵說明', en: 'Invitation reward details' },
  info_body: {
    'zh-CN':
      '好友完成注册并通过资格确认后，才计为一次成功邀请。达到各个节点时，对应奖励会依次发放。注册后 24 小时内可以补录邀请码。异常邀请会进入审核，最终结果以记录列表为准。',
    'zh-TW':
      '好友完成註冊並通過資格確認後，才計為一次成功邀請。達到各個節點時，對應獎勵會依次發放。註冊後 24 小時內可以補登邀請碼。異常邀請會進入審核，最終結果以記錄列表為準。',
    en: 'A friend counts once they have registered and been confirmed as eligible. Each milestone releases its reward in turn. You can add an invitation code within 24 hours of registering. Unusual invitations go to review; the record list shows the final result.',
  },
} satisfies TextGroup;
