-- Finished MVs and the clips that they are cut from. Only the own API reads and writes this table.
create table mv_vault_items (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  category text not null check (category in ('mv_works', 'mv_materials')),
  title text not null,
  video_url text not null,
  poster_url text,
  -- What else the app reads of a video: its ratio, its length, its song, the tool and the model that made it.
  metadata jsonb not null default '{}',
  created_at timestamptz not null default now()
);
create index on mv_vault_items (user_id, category, created_at desc);
alter table mv_vault_items enable row level security;
