-- What a finished music video consists of. Its file is rendered when somebody first opens it. Published works show
-- these videos, so they outlive their author's account.
create table films (
  id uuid primary key default gen_random_uuid(),
  montage jsonb not null
);
alter table films enable row level security;

-- For lyric videos, which contain the song.
alter table provider_audio add column url text not null default '';
