create table chat_threads (
  id uuid primary key default gen_random_uuid(),
  thread_type text not null,
  last_message_at timestamptz,
  last_message_preview text,
  created_at timestamptz not null default now()
);

create table chat_thread_members (
  id uuid primary key default gen_random_uuid(),
  thread_id uuid not null references chat_threads on delete cascade,
  user_id uuid not null references user_profiles on delete cascade,
  role text not null default 'member',
  last_read_at timestamptz,
  is_muted boolean not null default false,
  joined_at timestamptz not null default now(),
  unique (thread_id, user_id)
);
create index on chat_thread_members (user_id);

create table chat_messages (
  id uuid primary key default gen_random_uuid(),
  thread_id uuid not null references chat_threads on delete cascade,
  sender_id uuid not null references user_profiles on delete cascade,
  message_type text not null default 'text' check (message_type in ('text', 'image')),
  body text,
  attachment_url text,
  is_recalled boolean not null default false,
  created_at timestamptz not null default clock_timestamp(),
  constraint chat_messages_say_something check (body <> '' or attachment_url <> '')
);
create index on chat_messages (thread_id, created_at desc);

-- Policies of the members' own table can't ask that table again; this looks past them.
create function auth.is_thread_member(thread uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select 1 from chat_thread_members where thread_id = thread and user_id = auth.profile_id())
$$;

-- Two people talk freely once they follow each other or the other one has written.
-- Until then the first message has to wait for an answer.
create function get_direct_message_send_state(p_thread_id uuid) returns text
language plpgsql stable security definer set search_path = public as $$
declare
  me uuid := auth.profile_id();
  partner uuid;
begin
  if not auth.is_thread_member(p_thread_id) then
    raise exception 'Not a member of this thread' using errcode = '42501';
  end if;
  select user_id into partner
    from chat_thread_members join chat_threads on chat_threads.id = thread_id
    where thread_id = p_thread_id and thread_type = 'direct' and user_id <> me;
  if partner is null
    or exists (select 1 from chat_messages where thread_id = p_thread_id and sender_id = partner)
    or auth.are_mutual(me, partner)
  then
    return 'open';
  end if;
  if exists (select 1 from chat_messages where thread_id = p_thread_id and sender_id = me) then
    return 'waiting';
  end if;
  return 'first_message';
end $$;

create function auth.are_mutual(one uuid, other uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select 1 from user_follows where follower_id = one and followee_id = other)
    and exists (select 1 from user_follows where follower_id = other and followee_id = one)
$$;

alter table chat_threads enable row level security;
create policy "members read" on chat_threads for select to authenticated using (auth.is_thread_member(id));

alter table chat_thread_members enable row level security;
create policy "members see each other" on chat_thread_members for select to authenticated
  using (auth.is_thread_member(thread_id));

alter table chat_messages enable row level security;
grant insert (thread_id, sender_id, message_type, body, attachment_url) on chat_messages to authenticated;
create policy "members read" on chat_messages for select to authenticated
  using (auth.is_thread_member(thread_id));
create policy "members write" on chat_messages for insert to authenticated with check (
  sender_id = auth.profile_id()
  and auth.is_thread_member(thread_id)
  and get_direct_message_send_state(thread_id) <> 'waiting'
);

create function auth.show_last_message() returns trigger
language plpgsql security definer set search_path = public as $$
begin
  update chat_threads
    set last_message_at = new.created_at, last_message_preview = coalesce(new.body, '[图片]')
    where id = new.thread_id;
  return null;
end $$;
create trigger show_last_message after insert on chat_messages
  for each row execute function auth.show_last_message();
select changes.publish('chat_messages');

create function send_direct_message(
  p_thread_id uuid, p_message_type text, p_body text default null, p_attachment_url text default null
) returns setof chat_messages language plpgsql set search_path = public as $$
begin
  if get_direct_message_send_state(p_thread_id) = 'waiting' then
    raise exception 'DIRECT_MESSAGE_LIMIT_REACHED';
  end if;
  return query insert into chat_messages (thread_id, sender_id, message_type, body, attachment_url)
    values (p_thread_id, auth.profile_id(), p_message_type, nullif(btrim(p_body), ''), p_attachment_url)
    returning *;
end $$;

create function mark_chat_thread_read(p_profile_id uuid, p_thread_id uuid, p_read_at timestamptz default null)
returns boolean language plpgsql security definer set search_path = public as $$
begin
  -- An older marker that arrives late doesn't make read messages unread again.
  update chat_thread_members
    set last_read_at = greatest(last_read_at, coalesce(p_read_at, now()))
    where thread_id = p_thread_id and user_id = p_profile_id and user_id = auth.profile_id();
  return found;
end $$;

create function get_my_direct_message_summaries()
returns table (
  thread_id uuid, thread_ids uuid[], other_profile_id uuid, last_message_preview text,
  last_message_at timestamptz, unread_count bigint, is_mutual boolean, has_incoming boolean
) language sql stable security definer set search_path = public as $$
  with conversations as (
    select t.id, t.last_message_preview, t.last_message_at, t.created_at, other.user_id as other_id, incoming.*
    from chat_thread_members mine
    join chat_threads t on t.id = mine.thread_id and t.thread_type = 'direct'
    join chat_thread_members other on other.thread_id = t.id and other.user_id <> mine.user_id
    cross join lateral (
      select count(*) as received,
        count(*) filter (where m.created_at > coalesce(mine.last_read_at, '-infinity')) as unread
      from chat_messages m where m.thread_id = t.id and m.sender_id <> mine.user_id
    ) incoming
    where mine.user_id = auth.profile_id()
  ), partners as (
    -- Two people may share several threads; the latest one speaks for them all.
    select array_agg(id order by last_message_at desc nulls last, created_at) as ids, other_id,
      (array_agg(last_message_preview order by last_message_at desc nulls last, created_at))[1] as preview,
      max(last_message_at) as latest, sum(unread)::bigint as unread, sum(received) > 0 as has_incoming
    from conversations group by other_id
  )
  select ids[1], ids, other_id, preview, latest, unread, auth.are_mutual(auth.profile_id(), other_id), has_incoming
  from partners order by latest desc nulls last
$$;

-- The one thread of two people, made when they have none. For the services only.
create function direct_thread_between(one uuid, other uuid) returns uuid
language plpgsql set search_path = public as $$
declare
  thread uuid;
begin
  select t.id into thread from chat_threads t
    join chat_thread_members a on a.thread_id = t.id and a.user_id = one
    join chat_thread_members b on b.thread_id = t.id and b.user_id = other
    where t.thread_type = 'direct' order by t.created_at limit 1;
  if thread is null then
    insert into chat_threads (thread_type) values ('direct') returning id into thread;
    insert into chat_thread_members (thread_id, user_id) values (thread, one), (thread, other);
  end if;
  return thread;
end $$;

create table profile_direct_chat_promotions (
  profile_id uuid not null references user_profiles on delete cascade,
  other_profile_id uuid not null references user_profiles on delete cascade,
  created_at timestamptz not null default now(),
  primary key (profile_id, other_profile_id)
);
alter table profile_direct_chat_promotions enable row level security;
grant insert, update on profile_direct_chat_promotions to authenticated;
create policy "own promotions" on profile_direct_chat_promotions to authenticated
  using (profile_id = auth.profile_id()) with check (profile_id = auth.profile_id());

create table profile_message_read_cursors (
  profile_id uuid not null references user_profiles on delete cascade,
  message_category text not null check (message_category in ('follow', 'interaction')),
  read_at timestamptz not null,
  primary key (profile_id, message_category)
);
alter table profile_message_read_cursors enable row level security;
create policy "own cursors" on profile_message_read_cursors for select to authenticated
  using (profile_id = auth.profile_id());

create function mark_profile_message_category_read(p_profile_id uuid, p_category text, p_read_at timestamptz)
returns timestamptz language plpgsql security definer set search_path = public as $$
declare
  stored timestamptz;
begin
  if p_profile_id is distinct from auth.profile_id() then
    raise exception 'Not your profile' using errcode = '42501';
  end if;
  insert into profile_message_read_cursors as cursor values (p_profile_id, p_category, p_read_at)
    on conflict (profile_id, message_category)
    do update set read_at = greatest(cursor.read_at, excluded.read_at)
    returning read_at into stored;
  return stored;
end $$;

grant execute on function auth.is_thread_member(uuid) to anon, authenticated;
grant execute on function
  get_direct_message_send_state(uuid), send_direct_message(uuid, text, text, text),
  mark_chat_thread_read(uuid, uuid, timestamptz), get_my_direct_message_summaries(),
  mark_profile_message_category_read(uuid, text, timestamptz)
to authenticated;
