-- Posts of the community and its circles. Posts themselves and memberships are written by the own API only.
create table post_categories (
  id uuid primary key default gen_random_uuid(),
  category_type text not null check (category_type in ('post', 'circle')),
  name text not null,
  name_en text,
  name_zh_tw text,
  slug text not null unique,
  icon text,
  description text,
  sort_order int not null default 0,
  is_active boolean not null default true
);

create table circles (
  id uuid primary key default gen_random_uuid(),
  creator_id uuid not null references user_profiles on delete cascade,
  category_id uuid references post_categories on delete set null,
  chat_thread_id uuid references chat_threads on delete set null,
  name text not null,
  slogan text,
  description text,
  avatar_url text,
  cover_url text,
  tags text[] not null default '{}',
  visibility text not null default 'public' check (visibility in ('public', 'private')),
  theme text,
  announcement text,
  member_count int not null default 0,
  post_count int not null default 0,
  featured_count int not null default 0,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create table circle_members (
  id uuid primary key default gen_random_uuid(),
  circle_id uuid not null references circles on delete cascade,
  user_id uuid not null references user_profiles on delete cascade,
  role text not null default 'member',
  joined_at timestamptz not null default now(),
  unique (circle_id, user_id)
);
create index on circle_members (user_id);

-- Only those that wait: an answered request is deleted.
create table circle_join_requests (
  id uuid primary key default gen_random_uuid(),
  circle_id uuid not null references circles on delete cascade,
  user_id uuid not null references user_profiles on delete cascade,
  message text not null,
  created_at timestamptz not null default now(),
  unique (circle_id, user_id)
);
alter table circle_join_requests enable row level security;

create table user_posts (
  id uuid primary key default gen_random_uuid(),
  author_id uuid not null references user_profiles on delete cascade,
  category_id uuid references post_categories on delete set null,
  circle_id uuid references circles on delete set null,
  circle_visibility text check (circle_visibility in ('circle_only', 'public')),
  circle_featured boolean not null default false,
  post_type text not null default 'inspiration' check (post_type in ('inspiration', 'proposal')),
  status text not null default 'published',
  visibility text not null default 'public' check (visibility in ('public', 'private')),
  body text not null default '',
  proposal_type text,
  proposal_title text,
  proposal_target_coins int,
  likes_count int not null default 0,
  comments_count int not null default 0,
  collections_count int not null default 0,
  created_at timestamptz not null default now()
);
create index on user_posts (created_at desc);
create index on user_posts (author_id, created_at desc);
create index on user_posts (circle_id, created_at desc);

create table post_media (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references user_posts on delete cascade,
  storage_path text,
  public_url text not null,
  width int,
  height int,
  file_size bigint,
  sort_order int not null default 0
);
create index on post_media (post_id);

create table proposal_contributions (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references user_posts on delete cascade,
  user_id uuid not null references user_profiles on delete cascade,
  contribution_type text not null,
  coin_amount int,
  work_message text,
  created_at timestamptz not null default now()
);
create index on proposal_contributions (post_id);

create table post_likes (
  post_id uuid not null references user_posts on delete cascade,
  user_id uuid not null references user_profiles on delete cascade,
  created_at timestamptz not null default now(),
  primary key (post_id, user_id)
);

create table post_collections (
  post_id uuid not null references user_posts on delete cascade,
  user_id uuid not null references user_profiles on delete cascade,
  created_at timestamptz not null default now(),
  primary key (post_id, user_id)
);

create table post_comments (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references user_posts on delete cascade,
  author_id uuid not null references user_profiles on delete cascade,
  parent_id uuid references post_comments on delete cascade,
  body text not null check (body <> ''),
  likes_count int not null default 0,
  created_at timestamptz not null default now()
);
create index on post_comments (post_id, created_at);

create table comment_likes (
  comment_id uuid not null references post_comments on delete cascade,
  user_id uuid not null references user_profiles on delete cascade,
  created_at timestamptz not null default now(),
  primary key (comment_id, user_id)
);

create function auth.is_circle_member(circle uuid) returns boolean
language sql stable security definer set search_path = public as $$
  select exists (select 1 from circle_members where circle_id = circle and user_id = auth.profile_id())
$$;
grant execute on function auth.is_circle_member(uuid) to anon, authenticated;

do $$
declare
  name text;
  marked text;
begin
  foreach name in array array['post_categories', 'circles', 'circle_members'] loop
    execute format('alter table %I enable row level security', name);
    -- A private circle too shows its join page to whoever has its link.
    execute format('create policy "everybody reads" on %I for select using (true)', name);
  end loop;
  foreach name in array array['post_media', 'proposal_contributions', 'post_comments'] loop
    execute format('alter table %I enable row level security', name);
    execute format(
      'create policy "with their post" on %I for select
        using (exists (select 1 from user_posts where id = post_id))', name);
  end loop;
  for name, marked in select * from (values
    ('post_likes', 'select from user_posts where id = post_id'),
    ('post_collections', 'select from user_posts where id = post_id'),
    ('comment_likes', 'select from post_comments where id = comment_id')
  ) as marks loop
    execute format('alter table %I enable row level security', name);
    execute format('grant insert, delete on %I to authenticated', name);
    execute format(
      'create policy "own marks" on %I to authenticated
        using (user_id = auth.profile_id()) with check (user_id = auth.profile_id() and exists (%s))', name, marked);
  end loop;
  -- A person's page lists the posts that they liked and saved.
  foreach name in array array['post_likes', 'post_collections'] loop
    execute format(
      'create policy "with their post" on %I for select to authenticated
        using (exists (select 1 from user_posts where id = post_id))', name);
  end loop;
end $$;

alter table user_posts enable row level security;
create policy "everybody reads what is meant for them" on user_posts for select using (
  author_id = auth.profile_id()
  or status = 'published' and visibility = 'public' and (
    circle_id is null or circle_visibility = 'public' or auth.is_circle_member(circle_id)
  )
);

grant insert (post_id, author_id, body, parent_id) on post_comments to authenticated;
create policy "own comments" on post_comments for insert to authenticated with check (
  author_id = auth.profile_id() and exists (select 1 from user_posts where id = post_id)
);

create trigger count_likes after insert or delete on post_likes
  for each row execute function auth.keep_count('user_posts', 'likes_count', 'post_id');
create trigger count_collections after insert or delete on post_collections
  for each row execute function auth.keep_count('user_posts', 'collections_count', 'post_id');
create trigger count_comments after insert or delete on post_comments
  for each row execute function auth.keep_count('user_posts', 'comments_count', 'post_id');
create trigger count_likes after insert or delete on comment_likes
  for each row execute function auth.keep_count('post_comments', 'likes_count', 'comment_id');
create trigger count_members after insert or delete on circle_members
  for each row execute function auth.keep_count('circles', 'member_count', 'circle_id');

create function auth.count_circle_posts() returns trigger
language plpgsql security definer set search_path = public as $$
declare
  changed uuid := case when tg_op = 'DELETE' then old.circle_id else new.circle_id end;
begin
  update circles set (post_count, featured_count) = (
    select count(*), count(*) filter (where circle_featured) from user_posts where circle_id = changed
  ) where id = changed;
  return null;
end $$;
create trigger count_circle_posts after insert or delete or update of circle_featured on user_posts
  for each row execute function auth.count_circle_posts();

-- Who leaves a circle leaves its chat.
create function auth.leave_circle_chat() returns trigger
language plpgsql security definer set search_path = public as $$
begin
  delete from chat_thread_members
    where user_id = old.user_id and thread_id = (select chat_thread_id from circles where id = old.circle_id);
  return null;
end $$;
create trigger leave_circle_chat after delete on circle_members
  for each row execute function auth.leave_circle_chat();

create function ensure_circle_chat_thread(p_circle_id uuid) returns uuid
language plpgsql security definer set search_path = public as $$
declare
  thread uuid;
begin
  if not auth.is_circle_member(p_circle_id) then
    raise exception 'Not a member of this circle' using errcode = '42501';
  end if;
  select chat_thread_id into thread from circles where id = p_circle_id;
  if thread is null then
    insert into chat_threads (thread_type) values ('circle') returning id into thread;
    update circles set chat_thread_id = thread where id = p_circle_id;
  end if;
  insert into chat_thread_members (thread_id, user_id)
    select thread, user_id from circle_members where circle_id = p_circle_id
    on conflict do nothing;
  return thread;
end $$;

create function toggle_circle_featured(p_post_id uuid, p_featured boolean) returns boolean
language plpgsql security definer set search_path = public as $$
begin
  update user_posts set circle_featured = p_featured
    from circles where circles.id = circle_id and user_posts.id = p_post_id and creator_id = auth.profile_id();
  if not found then
    raise exception 'Only the creator of the circle may do this' using errcode = '42501';
  end if;
  return p_featured;
end $$;

create function dissolve_circle(p_circle_id uuid) returns void
language plpgsql security definer set search_path = public as $$
declare
  thread uuid;
begin
  select chat_thread_id into thread from circles where id = p_circle_id and creator_id = auth.profile_id();
  if not found then
    raise exception 'Only the creator of the circle may do this' using errcode = '42501';
  end if;
  -- The posts stay with their authors, outside the public lists.
  update user_posts set visibility = 'private' where circle_id = p_circle_id;
  delete from circles where id = p_circle_id;
  delete from chat_threads where id = thread;
  delete from storage.objects
    where bucket_id = 'post-images' and starts_with(name, 'circles/' || p_circle_id || '/');
end $$;

grant execute on function
  ensure_circle_chat_thread(uuid), toggle_circle_featured(uuid, boolean), dissolve_circle(uuid)
to authenticated;
