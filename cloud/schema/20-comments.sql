create table comment_threads (
  id uuid primary key default gen_random_uuid(),
  thread_type text not null,
  thread_key text not null,
  title text,
  status text not null default 'open',
  metadata jsonb not null default '{}',
  comment_count int not null default 0,
  root_comment_count int not null default 0,
  last_commented_at timestamptz,
  created_at timestamptz not null default now(),
  unique (thread_type, thread_key)
);
alter table comment_threads enable row level security;

-- A work that its owner has hidden takes its thread along.
create function auth.may_discuss(kind text, key text) returns boolean
language plpgsql stable security definer set search_path = public as $$
begin
  return not exists (
    select from profile_works
    where (kind = 'profile_work' and id::text = key
        or kind = 'song' and target_type = 'music_library' and target_id = key)
      and not (visibility = 'public' and review_status = 'approved')
      and owner_id is distinct from auth.profile_id()
  );
end $$;
grant execute on function auth.may_discuss(text, text) to anon, authenticated;
create policy "everybody reads what is in sight" on comment_threads for select
  using (auth.may_discuss(thread_type, thread_key));

create table thread_comments (
  id uuid primary key default gen_random_uuid(),
  thread_id uuid not null references comment_threads on delete cascade,
  author_id uuid not null references user_profiles on delete cascade,
  parent_id uuid,
  body text not null check (body <> ''),
  status text not null default 'published',
  likes_count int not null default 0,
  created_at timestamptz not null default now(),
  unique (id, thread_id),
  -- A reply stays in the thread of its root.
  constraint thread_comments_parent_id_fkey foreign key (parent_id, thread_id)
    references thread_comments (id, thread_id) on delete cascade
);
create index on thread_comments (thread_id, created_at);
create index on thread_comments (parent_id);
alter table thread_comments enable row level security;
grant insert (thread_id, author_id, body, parent_id) on thread_comments to authenticated;
create policy "everybody reads what is published" on thread_comments for select
  using (
    (status = 'published' or author_id = auth.profile_id())
    and exists (select from comment_threads where id = thread_id)
  );
create policy "own comments" on thread_comments for insert to authenticated
  with check (author_id = auth.profile_id() and exists (select from comment_threads where id = thread_id));

create function auth.count_comments() returns trigger
language plpgsql security definer set search_path = public as $$
declare
  changed uuid := case when tg_op = 'DELETE' then old.thread_id else new.thread_id end;
begin
  update comment_threads set (comment_count, root_comment_count, last_commented_at) = (
    select count(*), count(*) filter (where parent_id is null), max(created_at)
    from thread_comments where thread_id = changed and status = 'published'
  ) where id = changed;
  return null;
end $$;
create trigger count_comments after insert or delete or update of status on thread_comments
  for each row execute function auth.count_comments();

create table thread_comment_likes (
  comment_id uuid not null references thread_comments on delete cascade,
  user_id uuid not null references user_profiles on delete cascade,
  created_at timestamptz not null default now(),
  primary key (comment_id, user_id)
);
alter table thread_comment_likes enable row level security;
grant insert (comment_id, user_id), delete on thread_comment_likes to authenticated;
create policy "own likes" on thread_comment_likes to authenticated
  using (user_id = auth.profile_id())
  with check (user_id = auth.profile_id() and exists (select from thread_comments where id = comment_id));
create trigger count_likes after insert or delete on thread_comment_likes
  for each row execute function auth.keep_count('thread_comments', 'likes_count', 'comment_id');
