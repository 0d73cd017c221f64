-- The clips and exports of an MV branch. Only the own API reads and writes this table.
create table mv_video_tasks (
  id uuid primary key default gen_random_uuid(),
  ordinal bigint generated always as identity,
  user_id uuid not null references user_profiles on delete cascade,
  branch_id uuid not null references mv_branches on delete cascade,
  -- The latest attempt, which holds the task's status and its result.
  job_id uuid not null unique references jobs on delete cascade,
  kind text not null check (kind in ('clip', 'export')),
  storyboard_id text,
  storyboard_version_id text,
  -- Set on the tasks of the version that goes into the MV.
  selected boolean not null default false,
  -- What else the app reads of a task: its model, its length, its request.
  details jsonb not null default '{}'
);
create index on mv_video_tasks (branch_id, ordinal desc);
alter table mv_video_tasks enable row level security;
