-- What people have published to their profiles, and who likes or collects it. Only the own API reads and
-- writes these tables.
create table profile_works (
  id uuid primary key default gen_random_uuid(),
  owner_id uuid not null references user_profiles on delete cascade,
  work_type text not null check (work_type in ('music', 'image', 'mv', 'playlist')),
  title text not null,
  description text not null default '',
  media_url text,
  cover_url text,
  cover_thumbnail_url text,
  visibility text not null default 'public' check (visibility in ('public', 'private')),
  review_status text not null default 'approved',
  source_table text,
  source_id text,
  source_vault_item_id text,
  metadata jsonb not null default '{}',
  created_at timestamptz not null default now(),
  -- A song or playlist is the same thing in the library: what people do with one counts for the other.
  target_type text not null generated always as (
    case when source_id is null then 'profile_work'
      when work_type = 'music' then 'music_library'
      when work_type = 'playlist' then 'playlist_library'
      else 'profile_work' end
  ) stored,
  target_id text not null generated always as (
    case when source_id is not null and work_type in ('music', 'playlist') then source_id else id::text end
  ) stored
);
create index on profile_works (owner_id, created_at desc);
create index on profile_works (target_type, target_id);
alter table profile_works enable row level security;

create table work_interactions (
  id uuid not null unique default gen_random_uuid(),
  profile_id uuid not null references user_profiles on delete cascade,
  interaction_type text not null check (interaction_type in ('like', 'collect')),
  target_type text not null check (target_type in ('profile_work', 'music_library', 'playlist_library')),
  target_id text not null,
  created_at timestamptz not null default clock_timestamp(),
  primary key (profile_id, interaction_type, target_type, target_id)
);
create index on work_interactions (target_type, target_id);
alter table work_interactions enable row level security;

create table share_links (
  id uuid primary key default gen_random_uuid(),
  profile_id uuid not null references user_profiles on delete cascade,
  work_id uuid not null references profile_works on delete cascade,
  scene text not null check (scene in ('session', 'timeline', 'copy')),
  -- A repeated request gets the link of the first one.
  idempotency_key text not null,
  expires_at timestamptz not null,
  created_at timestamptz not null default now(),
  unique (profile_id, idempotency_key)
);
alter table share_links enable row level security;

create table share_reports (
  id uuid primary key default gen_random_uuid(),
  share_id uuid not null references share_links on delete cascade,
  scene text not null,
  result text not null,
  -- The same report may arrive twice.
  transaction text not null,
  created_at timestamptz not null default now(),
  unique (share_id, transaction)
);
alter table share_reports enable row level security;
