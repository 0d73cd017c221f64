-- What a person keeps: images, recordings, notes and the memos made of them. All of it is private.
create table vault_image_assets (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  storage_key text not null,
  bucket text not null default 'vault-images',
  content_hash text not null,
  source_content_hash text,
  source_asset_id uuid references vault_image_assets on delete set null,
  width int,
  height int,
  size_bytes bigint,
  mime_type text,
  created_at timestamptz not null default now(),
  unique (user_id, content_hash),
  unique (user_id, source_content_hash)
);

create table vault_audio_assets (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  storage_key text not null,
  bucket text not null default 'vault-audios',
  content_hash text not null,
  duration_ms double precision,
  bitrate int,
  mime_type text,
  size_bytes bigint,
  created_at timestamptz not null default now(),
  unique (user_id, content_hash)
);

create table vault_text_notes (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  body text not null,
  content_hash text not null,
  char_count int not null,
  created_at timestamptz not null default now(),
  unique (user_id, content_hash)
);

create table vault_image_crops (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  image_asset_id uuid not null references vault_image_assets on delete cascade,
  polygon_points jsonb not null,
  bbox jsonb,
  img_width int not null,
  img_height int not null,
  name text,
  created_at timestamptz not null default now()
);

create table vault_canvas_images (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  image_asset_id uuid references vault_image_assets on delete cascade,
  image_crop_id uuid references vault_image_crops on delete set null,
  particle_params jsonb,
  sort_order int not null default 0,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create table vault_image_groups (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  name text not null,
  global_params jsonb,
  metadata jsonb,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create table vault_image_group_items (
  id uuid primary key default gen_random_uuid(),
  group_id uuid not null references vault_image_groups on delete cascade,
  image_asset_id uuid references vault_image_assets on delete cascade,
  image_crop_id uuid references vault_image_crops on delete set null,
  particle_params jsonb,
  crop_points jsonb,
  crop_bbox jsonb,
  sort_order int not null default 0,
  created_at timestamptz not null default now()
);

create table vault_particle_presets (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  name text not null,
  params jsonb,
  is_official boolean not null default false,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create table creative_vault_items (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  module text not null,
  title text,
  body text,
  image_url text,
  metadata jsonb,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

select auth.keep_private(name::regclass) from unnest(array[
  'vault_image_assets', 'vault_audio_assets', 'vault_text_notes', 'vault_image_crops', 'vault_canvas_images',
  'vault_image_groups', 'vault_particle_presets', 'creative_vault_items'
]) as name;
-- Memos are written through the own API, which counts their capacity.
revoke insert, update, delete on creative_vault_items from authenticated;

create index on vault_image_group_items (group_id);
alter table vault_image_group_items enable row level security;
grant insert, update, delete on vault_image_group_items to authenticated;
create policy "items of own groups" on vault_image_group_items to authenticated
  using (exists (select 1 from vault_image_groups where id = group_id))
  with check (exists (select 1 from vault_image_groups where id = group_id));
