-- Whoever sends a text again after a lost answer names the same id, so that it isn't stored twice.
grant insert (id) on thread_comments, post_comments, chat_messages to authenticated;

drop function send_direct_message(uuid, text, text, text);
create function send_direct_message(
  p_thread_id uuid, p_message_type text, p_body text default null, p_attachment_url text default null,
  p_id uuid default gen_random_uuid()
) returns setof chat_messages language plpgsql set search_path = public as $$
begin
  if not exists (select from chat_messages where id = p_id) then
    if get_direct_message_send_state(p_thread_id) = 'waiting' then
      raise exception 'DIRECT_MESSAGE_LIMIT_REACHED';
    end if;
    insert into chat_messages (id, thread_id, sender_id, message_type, body, attachment_url)
      values (p_id, p_thread_id, auth.profile_id(), p_message_type, nullif(btrim(p_body), ''), p_attachment_url)
      on conflict (id) do nothing;
  end if;
  return query select * from chat_messages where id = p_id and sender_id = auth.profile_id();
end $$;
grant execute on function send_direct_message(uuid, text, text, text, uuid) to authenticated;
