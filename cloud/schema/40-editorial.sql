-- Texts, switches and choices that shape the app's screens.
create table content (
  id uuid primary key default gen_random_uuid(),
  category text not null,
  title text not null,
  status text not null default 'draft',
  body jsonb,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (category, title)
);
alter table content enable row level security;
create policy "everybody reads what is published" on content for select using (status = 'published');

create table feature_toggles (
  id text primary key,
  module_key text not null,
  platform text not null default 'app' check (platform in ('app', 'all')),
  module_name text not null,
  module_type text not null check (module_type in ('nav', 'entry_card', 'page')),
  is_enabled boolean not null default false,
  sort_order int not null default 0,
  route_path text,
  show_on_app boolean not null default true,
  show_on_web boolean not null default true,
  unique (module_key, platform)
);
alter table feature_toggles enable row level security;
create policy "everybody reads" on feature_toggles for select using (true);

create table discover_module_user_preferences (
  user_id uuid not null references user_profiles on delete cascade,
  module_key text not null,
  is_pinned boolean not null default false,
  custom_sort_order int,
  pinned_at timestamptz,
  primary key (user_id, module_key)
);
alter table discover_module_user_preferences enable row level security;
grant insert, update on discover_module_user_preferences to authenticated;
create policy "own preferences" on discover_module_user_preferences to authenticated
  using (user_id = auth.profile_id()) with check (user_id = auth.profile_id());
