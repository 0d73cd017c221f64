-- Slides of the carousels. The operators' table: everybody reads it through the own API.
create table platform_ads (
  id text primary key,
  feed text not null check (feed in ('discover-carousel', 'inspiration-carousel')),
  title text not null,
  image_url text not null default '',
  link_url text not null default '',
  link_type text not null default 'none' check (link_type in ('none', 'internal', 'external')),
  sort_order int not null default 0,
  -- Names a slide that the app draws itself.
  component_key text not null default '',
  render_type text not null generated always as (
    case when component_key = '' then 'image' else 'component' end
  ) stored
);
alter table platform_ads enable row level security;
