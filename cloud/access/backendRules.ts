import type { Belongings } from './belongings';

/** Who may read each table and view through the hosted backend. */
export const TABLES = {
  /** Visitors, too, except for rows that belong to hidden content. */
  everybody: [
    'circle_members',
    'circles',
    'comment_threads',
    'content',
    'feature_toggles',
    'post_categories',
    'post_comments',
    'post_media',
    'proposal_contributions',
    'public_profiles',
    'thread_comments',
    'user_follows',
    'user_posts',
  ],
  /** All signed-in users, except for rows that belong to hidden content. */
  accounts: ['post_collections', 'post_likes'],
  /** Only the users that a row belongs to. */
  owner: [
    'chat_messages',
    'chat_thread_members',
    'chat_threads',
    'circle_join_requests',
    'comment_likes',
    'creative_vault_items',
    'discover_module_user_preferences',
    'playlist_songs',
    'playlists',
    'profile_direct_chat_promotions',
    'profile_message_read_cursors',
    'thread_comment_likes',
    'user_profiles',
    'vault_audio_assets',
    'vault_canvas_images',
    'vault_image_assets',
    'vault_image_crops',
    'vault_image_group_items',
    'vault_image_groups',
    'vault_particle_presets',
    'vault_text_notes',
  ],
  /** Only the own API uses these. */
  nobody: [
    'agreement_acceptances',
    'app_agreements',
    'app_releases',
    'beat_syncs',
    'cooperation_applications',
    'deleted_memos',
    'discover_modules',
    'films',
    'generated_images',
    'invitation_codes',
    'invitation_rewards',
    'invitations',
    'jobs',
    'membership_accounts',
    'music_library',
    'music_vault_items',
    'mv_branches',
    'mv_projects',
    'mv_vault_items',
    'mv_video_tasks',
    'platform_ads',
    'player_queues',
    'playlist_library',
    'playlist_library_songs',
    'profile_works',
    'provider_audio',
    'role_conversations',
    'share_links',
    'share_reports',
    'trial_tracks',
    'video_assets',
    'vidu_tasks',
    'web_bundles',
    'work_interactions',
  ],
};

/**
 * Who may read each bucket's objects, and a type that apps may upload to it. Only the owner of a folder may write
 * to it.
 */
export const BUCKETS = {
  'media-sources': { isPublic: false, uploadType: null },
  'post-images': { isPublic: true, uploadType: 'image/png' },
  uploads: { isPublic: true, uploadType: null },
  'vault-audios': { isPublic: false, uploadType: 'audio/webm' },
  'vault-images': { isPublic: false, uploadType: 'image/png' },
};

/** For each procedure, arguments that refer to the owner's data; null if only the services may call it. */
export const procedureRules = (own: Belongings): Record<string, object | null> => ({
  direct_thread_between: null,
  get_direct_message_send_state: { p_thread_id: own.chat },
  get_my_direct_message_summaries: {},
  send_direct_message: { p_thread_id: own.chat, p_message_type: 'text', p_body: 'Hello' },
  mark_chat_thread_read: { p_profile_id: own.profile, p_thread_id: own.chat },
  mark_profile_message_category_read: {
    p_profile_id: own.profile,
    p_category: 'follow',
    p_read_at: '2100-01-01T00:00:00Z',
  },
  ensure_circle_chat_thread: { p_circle_id: own.circle },
  toggle_circle_featured: { p_post_id: own.circlePost, p_featured: true },
  dissolve_circle: { p_circle_id: own.circle },
});
