-- Nobody reads what is sent to a deleted account.
create or replace function get_direct_message_send_state(p_thread_id uuid) returns text
language plpgsql volatile security definer set search_path = public as $$
declare
  me uuid := auth.profile_id();
  partner user_profiles;
begin
  if not auth.is_thread_member(p_thread_id) then
    raise exception 'Not a member of this thread' using errcode = '42501';
  end if;
  select user_profiles.* into partner
    from chat_thread_members join chat_threads on chat_threads.id = thread_id
    join user_profiles on user_profiles.id = user_id
    where thread_id = p_thread_id and thread_type = 'direct' and user_id <> me;
  if partner.id is null then
    return 'open';
  end if;
  if partner.auth_id is null then
    return 'deleted';
  end if;
  if exists (select 1 from chat_messages where thread_id = p_thread_id and sender_id = partner.id)
    or auth.are_mutual(me, partner.id)
  then
    return 'open';
  end if;
  if exists (select 1 from chat_messages where thread_id = p_thread_id and sender_id = me) then
    return 'waiting';
  end if;
  return 'first_message';
end $$;

alter policy "members write" on chat_messages with check (
  sender_id = auth.profile_id()
  and auth.is_thread_member(thread_id)
  and get_direct_message_send_state(thread_id) not in ('waiting', 'deleted')
);
