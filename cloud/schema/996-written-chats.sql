-- The inbox also keeps chats that nobody has answered, if the user has written there.
drop function get_my_direct_message_summaries();

create function get_my_direct_message_summaries()
returns table (
  thread_id uuid, thread_ids uuid[], other_profile_id uuid, last_message_preview text,
  last_message_at timestamptz, unread_count bigint, is_mutual boolean, has_incoming boolean, has_outgoing boolean
) language sql stable security definer set search_path = public as $$
  with conversations as (
    select t.id, t.last_message_preview, t.last_message_at, t.created_at, other.user_id as other_id, messages.*
    from chat_thread_members mine
    join chat_threads t on t.id = mine.thread_id and t.thread_type = 'direct'
    join chat_thread_members other on other.thread_id = t.id and other.user_id <> mine.user_id
    cross join lateral (
      select count(*) filter (where sender_id <> mine.user_id) as received,
        count(*) filter (where sender_id = mine.user_id) as sent,
        count(*) filter (
          where sender_id <> mine.user_id and m.created_at > coalesce(mine.last_read_at, '-infinity')
        ) as unread
      from chat_messages m where m.thread_id = t.id
    ) messages
    where mine.user_id = auth.profile_id()
  ), partners as (
    -- Two people may share several threads; the latest one speaks for them all.
    select array_agg(id order by last_message_at desc nulls last, created_at) as ids, other_id,
      (array_agg(last_message_preview order by last_message_at desc nulls last, created_at))[1] as preview,
      max(last_message_at) as latest, sum(unread)::bigint as unread,
      sum(received) > 0 as has_incoming, sum(sent) > 0 as has_outgoing
    from conversations group by other_id
  )
  select ids[1], ids, other_id, preview, latest, unread, auth.are_mutual(auth.profile_id(), other_id),
    has_incoming, has_outgoing
  from partners order by latest desc nulls last
$$;
grant execute on function get_my_direct_message_summaries() to authenticated;
