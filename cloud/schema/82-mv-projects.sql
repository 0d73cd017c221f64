-- MV projects. Only the own API reads and writes these tables.
create table mv_projects (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  name text not null,
  description text not null,
  status text not null default 'draft' check (status in ('draft', 'published')),
  current_step int not null default 1 check (current_step between 1 and 4),
  song_title text,
  ratio text,
  mv_type_id text,
  script_id text,
  active_branch_id uuid,
  -- What the app keeps beside the workflow draft.
  metadata jsonb not null default '{}',
  -- The part of the workflow draft that all branches share.
  draft jsonb not null default '{}',
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create unique index on mv_projects (user_id, lower(name));
alter table mv_projects enable row level security;

-- Each script of a project is worked out in a branch of its own.
create table mv_branches (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references mv_projects on delete cascade,
  ordinal int not null check (ordinal between 1 and 4),
  script_id text not null,
  script jsonb not null,
  current_step int not null default 2 check (current_step between 2 and 4),
  status text not null default 'draft'
    check (status in ('draft', 'in_progress', 'completed', 'published', 'archived')),
  revision int not null default 1,
  -- The part of the workflow draft that follows from this script.
  draft jsonb not null default '{}',
  updated_at timestamptz not null default now(),
  unique (project_id, script_id)
);
alter table mv_branches enable row level security;
alter table mv_projects add foreign key (active_branch_id) references mv_branches on delete set null;

-- A newcomer finds one project whose song step is filled in.
create function auth.give_first_mv_project() returns trigger
language plpgsql security definer set search_path = public as $$
begin
  insert into mv_projects (user_id, name, description, song_title, ratio, mv_type_id, draft)
  values (new.id, '雨夜末班车', '示例项目：两个人在雨夜的末班车站重逢。', '雨夜末班车', '16:9', 'narrative-story', '{
    "version": 2,
    "song": {
      "id": "local-sample",
      "title": "雨夜末班车",
      "sourceLabelKey": "source_local_upload",
      "audioUrl": "http://local-services.invalid/media/tunes/mv-sample/36.wav",
      "metadata": {"duration_ms": 36000}
    },
    "songDurationMs": 36000,
    "songLyrics": "[00:03.00]雨把站牌洗得发亮\n[00:08.00]末班车还在路上\n[00:13.00]你收起伞 站到我身旁\n[00:18.00]像那年夏天一样\n[00:23.00]就让它再晚一点吧\n[00:28.00]我们还有话没讲",
    "songLyricsSource": "recognized",
    "mvTypeId": "narrative-story",
    "aspectRatio": "16:9",
    "userSelectedStyleIds": ["vsm_neon_temporal_dislocation"],
    "creativeBrief": "雨夜的城市里，多年未见的两个人在末班车站重逢，一起等一辆迟到的车。"
  }');
  return null;
end $$;
create trigger give_first_mv_project after insert on user_profiles
  for each row execute function auth.give_first_mv_project();
