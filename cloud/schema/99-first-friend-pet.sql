-- The desktop pet comes with the first invited friend now, also for those who had reached that before.
insert into invitation_rewards (profile_id, node_key, reward_type, reward_value, reward_key, node_snapshot)
select profile_id, 'invite_1_pet', 'entitlement_marker', 1, 'desktop_pet_bundle',
    '{"display_name": "首位好友", "reward_display_name": "桌宠礼包"}'
  from invitation_rewards
  group by profile_id
  having bool_or(node_key = 'invite_1') and not bool_or(reward_key = 'desktop_pet_bundle');
