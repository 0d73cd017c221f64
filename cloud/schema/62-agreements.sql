create table app_agreements (
  slug text not null,
  version text not null,
  title text not null,
  -- Markdown.
  content text not null,
  is_active boolean not null default true,
  primary key (slug, version)
);
alter table app_agreements enable row level security;
create unique index on app_agreements (slug) where is_active;
