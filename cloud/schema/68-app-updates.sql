-- Installed apps that are handed out, newest build last.
create table app_releases (
  platform text not null check (platform in ('android', 'ios')),
  channel text not null,
  build int not null,
  version text not null,
  notes text,
  is_forced boolean not null default false,
  download_url text,
  store_url text,
  store_web_url text,
  file_size bigint,
  sha256 text,
  primary key (platform, channel, build),
  check (download_url is not null or store_url is not null)
);
alter table app_releases enable row level security;

-- Web bundles for apps that are already installed.
create table web_bundles (
  channel text not null,
  version text not null,
  published_at timestamptz not null,
  -- The first app that came with these pages; it needs no download of them.
  shipped_with_build int not null,
  min_native_build int,
  max_native_build int,
  notes text,
  is_forced boolean not null default false,
  archive bytea not null,
  primary key (channel, version)
);
alter table web_bundles enable row level security;
