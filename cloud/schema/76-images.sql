-- Images that the image tools made. A pending one is gone after a day; a saved one uses capacity in the vault.
create table generated_images (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  title text,
  image_url text not null,
  status text not null default 'pending' check (status in ('pending', 'saved')),
  expires_at timestamptz,
  -- What else apps read of an image: its prompt, its size, the part of the vault that it belongs to.
  metadata jsonb not null default '{}',
  created_at timestamptz not null default now(),
  check (status = 'saved' or expires_at is not null)
);
create index on generated_images (user_id, created_at desc, id desc);
alter table generated_images enable row level security;

-- A new person finds some images to look at, save, download and delete.
create function auth.seed_starter_images() returns trigger
language plpgsql security definer set search_path = public as $$
begin
  insert into generated_images (user_id, title, image_url, status, expires_at, metadata, created_at)
  select
    new.id, title, 'http://local-services.invalid/media/covers/' || scene || '-first-' || place || '.png', status,
    case when status = 'pending' then now() + interval '24 hours' end, metadata, now() - place * interval '1 hour'
  from (values
    (1, 'hills', '晨雾山谷', 'pending', '{"prompt": "晨雾里的山谷，柔和的光"}'::jsonb),
    (2, 'sea', '月下海岸', 'saved', '{"prompt": "月光下安静的海岸"}'),
    (3, 'hills', '极光平原', 'saved', '{"prompt": "极光照亮的平原"}'),
    (4, 'hills', '镜头一 · 山脊', 'saved', '{"vault_section": "mv", "mv_module": "mv_video"}'),
    (5, 'hills', '日落丘陵', 'saved', '{"prompt": "日落时的丘陵"}')
  ) as first (place, scene, title, status, metadata);
  return null;
end $$;
create trigger seed_starter_images after insert on user_profiles
  for each row execute function auth.seed_starter_images();
