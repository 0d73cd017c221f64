-- Published songs.
create table music_library (
  id uuid primary key default gen_random_uuid(),
  publisher_id uuid not null references user_profiles on delete cascade,
  title text not null,
  audio_url text,
  cover_image_url text,
  duration_ms int not null,
  genre text,
  moods text[] not null default '{}',
  grooves text[] not null default '{}',
  bpm int,
  scale text,
  time_sig text,
  is_instrumental boolean not null default false,
  style_preset jsonb,
  description text,
  -- Plain lines, or lines with time tags.
  lyrics text,
  ai_content_kind text,
  -- Seconds at the end of the audio that its maker has marked, and that nobody wants to hear.
  ai_skip_tail_seconds int not null default 0,
  play_count int not null default 0,
  published_at timestamptz not null default now()
);
alter table music_library enable row level security;
create index on music_library (publisher_id);
