-- The hosted backend gives apps all rights on whatever is new in `public`, and row-level security governs neither views
-- nor the emptying of tables. So what is new belongs to the own API alone, until it is granted here or in a later file.
alter default privileges in schema public revoke all on tables from anon, authenticated;
alter default privileges in schema public revoke all on sequences from anon, authenticated;
alter default privileges in schema public revoke all on functions from anon, authenticated;
revoke all on all tables in schema public from anon, authenticated;
revoke all on all sequences in schema public from anon, authenticated;
revoke all on all functions in schema public from public, anon, authenticated;

-- Only the own API uses this table.
drop policy "own rows" on role_conversations;

-- Whatever has policies can be read, within them.
do $$
declare
  kept regclass;
begin
  for kept in
    select distinct polrelid from pg_policy join pg_class on pg_class.oid = polrelid
    where relnamespace = 'public'::regnamespace
  loop
    execute format('grant select on %s to anon, authenticated', kept);
  end loop;
end $$;
grant select on public_profiles to anon, authenticated;

grant insert, update, delete on
  vault_image_assets, vault_audio_assets, vault_text_notes, vault_image_crops, vault_canvas_images,
  vault_image_groups, vault_image_group_items, vault_particle_presets
to authenticated;
grant insert, update on discover_module_user_preferences, profile_direct_chat_promotions to authenticated;
grant insert, delete on post_likes, post_collections, comment_likes to authenticated;
grant insert (comment_id, user_id), delete on thread_comment_likes to authenticated;
grant insert (id, thread_id, author_id, body, parent_id) on thread_comments to authenticated;
grant insert (id, post_id, author_id, body, parent_id) on post_comments to authenticated;
grant insert (id, thread_id, sender_id, message_type, body, attachment_url) on chat_messages to authenticated;
do $$ begin
  execute (
    select format('grant insert (%1$s), update (%1$s) on user_profiles to authenticated', string_agg(attname, ', '))
    from pg_attribute
    where attrelid = 'user_profiles'::regclass and attnum > 0 and not attisdropped
      and attname not in ('id', 'created_at')
  );
end $$;

grant execute on function
  get_direct_message_send_state(uuid), send_direct_message(uuid, text, text, text, uuid),
  mark_chat_thread_read(uuid, uuid, timestamptz), get_my_direct_message_summaries(),
  mark_profile_message_category_read(uuid, text, timestamptz),
  ensure_circle_chat_thread(uuid), toggle_circle_featured(uuid, boolean), dissolve_circle(uuid)
to authenticated;

create or replace function auth.keep_private(kept regclass) returns void language plpgsql as $$
begin
  execute format('alter table %s enable row level security', kept);
  execute format('grant select on %s to anon, authenticated', kept);
  execute format('grant insert, update, delete on %s to authenticated', kept);
  execute format(
    'create policy "own rows" on %s to authenticated
      using (user_id = auth.profile_id()) with check (user_id = auth.profile_id())', kept);
  execute format('create index on %s (user_id, created_at desc)', kept);
end $$;
