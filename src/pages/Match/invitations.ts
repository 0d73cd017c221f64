export type RelationType = 'love' | 'friend' | 'family' | 'general';

export const MATCH_INVITE_CARDS = [
  {
    type: 'love',
    icon: '💞',
    textPrefix: 'card_love',
    tags: ['tag_love_match', 'tag_communication', 'tag_conflict_warning', 'tag_five_elements'],
    tone: 'rose',
    animationClass: 'fi3',
  },
  {
    type: 'friend',
    icon: '🌊',
    textPrefix: 'card_kindred',
    tags: ['tag_friendship_fit', 'tag_energy_relation', 'tag_getting_along', 'tag_conflict_warning'],
    tone: null,
    animationClass: 'fi4',
  },
  {
    type: 'family',
    icon: '🌳',
    textPrefix: 'card_bloodline',
    tags: ['tag_innate_bond', 'tag_getting_along', 'tag_conflict_warning', 'tag_family_energy'],
    tone: 'gold',
    animationClass: 'fi5',
  },
] as const;

export const MATCH_INVITE_METHODS = [
  { icon: '🔗', titleKey: 'method_link_title', descKey: 'method_link_desc' },
  { icon: '⊞', titleKey: 'method_qr_title', descKey: 'method_qr_desc' },
  { icon: '💬', titleKey: 'method_wechat_title', descKey: 'method_wechat_desc' },
] as const;
