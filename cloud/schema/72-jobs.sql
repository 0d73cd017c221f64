-- AI work that takes its time. Only the own API reads and writes this table.
create table jobs (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  kind text not null,
  -- A repeated request gets the job of the first one.
  request_id text,
  input jsonb not null,
  status text not null default 'running' check (status in ('running', 'succeeded', 'failed', 'cancelled')),
  result jsonb,
  error text,
  -- What it cost; given back when it comes to nothing.
  points numeric not null default 0,
  free_generations int not null default 0,
  started_at timestamptz not null,
  due_at timestamptz not null,
  unique (user_id, kind, request_id)
);
create index on jobs (user_id, due_at) where status = 'running';
alter table jobs enable row level security;
