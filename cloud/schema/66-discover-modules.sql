-- What the discover home offers. The operators' table: everybody reads it through the own API.
create table discover_modules (
  module_key text primary key,
  module_name text not null,
  default_sort_order int not null default 999,
  is_enabled boolean not null default true,
  show_on_web boolean not null default true,
  show_on_app boolean not null default true,
  app_version_rules jsonb not null default '{}',
  thread_type text not null default 'discover_module',
  thread_key text not null,
  route_path text,
  description text
);
alter table discover_modules enable row level security;
