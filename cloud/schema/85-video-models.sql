-- Only the own API reads and writes these tables.

-- Files handed to a video provider; its tasks name them by `id`.
create table video_assets (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  media_type text not null check (media_type in ('image', 'video', 'audio')),
  name text not null,
  url text not null,
  -- Of songs only.
  duration_ms integer
);
create index on video_assets (user_id);
alter table video_assets enable row level security;

create table vidu_tasks (
  id uuid primary key default gen_random_uuid(),
  ordinal bigint generated always as identity,
  user_id uuid not null references user_profiles on delete cascade,
  -- The latest attempt, which holds the task's settings, its status and its result.
  job_id uuid not null unique references jobs on delete cascade
);
create index on vidu_tasks (user_id);
alter table vidu_tasks enable row level security;
