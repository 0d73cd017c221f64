-- The songs that a person keeps, the playlists made of them, and playlists that were published. Only the own
-- API writes these tables.
create table music_vault_items (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  title text not null,
  -- A new song is gone after a day unless it is saved.
  status text not null default 'saved' check (status in ('saved', 'pending')),
  expires_at timestamptz,
  -- The published song that this one became, or was taken over from.
  library_id uuid references music_library on delete set null,
  -- Adding a library song to a playlist puts a copy here, which goes with its last playlist.
  auto_saved boolean not null default false,
  metadata jsonb not null default '{}',
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  check (status = 'saved' or expires_at is not null)
);
create index on music_vault_items (user_id, created_at desc);
create unique index on music_vault_items (user_id, library_id) where auto_saved;
alter table music_vault_items enable row level security;
create trigger touch before update on music_vault_items for each row execute function auth.touch();

create table playlists (
  id uuid primary key default gen_random_uuid(),
  owner_id uuid not null references user_profiles on delete cascade,
  name text not null,
  description text,
  cover_url text,
  kind text check (kind = 'liked'),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create unique index on playlists (owner_id) where kind = 'liked';
create index on playlists (owner_id, created_at);
alter table playlists enable row level security;
create policy "own playlists" on playlists for select to authenticated using (owner_id = auth.profile_id());

create table playlist_songs (
  id uuid primary key default gen_random_uuid(),
  playlist_id uuid not null references playlists on delete cascade,
  vault_item_id uuid not null references music_vault_items on delete cascade,
  added_at timestamptz not null default clock_timestamp(),
  unique (playlist_id, vault_item_id)
);
alter table playlist_songs enable row level security;
create policy "songs of own playlists" on playlist_songs for select to authenticated
  using (exists (select 1 from playlists where id = playlist_id));
select changes.publish('playlist_songs');

create table playlist_library (
  id uuid primary key default gen_random_uuid(),
  -- The playlist that it is a copy of; it stays when that one is deleted.
  playlist_id uuid unique references playlists on delete set null,
  publisher_id uuid not null references user_profiles on delete cascade,
  name text not null,
  description text,
  cover_url text,
  tags text[] not null default '{}',
  is_featured boolean not null default false,
  sort_weight int not null default 0,
  revision_no int not null default 1,
  play_count int not null default 0,
  published_at timestamptz not null default now(),
  created_at timestamptz not null default now()
);
alter table playlist_library enable row level security;

create table playlist_library_songs (
  playlist_id uuid not null references playlist_library on delete cascade,
  music_id uuid not null references music_library on delete cascade,
  place int not null,
  primary key (playlist_id, music_id)
);
alter table playlist_library_songs enable row level security;
