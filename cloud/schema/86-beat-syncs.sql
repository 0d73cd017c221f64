-- Lyric timings finished in the beat catcher. Any of them completes a step of the music journey.
create table beat_syncs (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  -- Null for a practice track. Not a foreign key: the achievement outlives the song.
  song_id uuid,
  song_title text not null,
  lrc_text text not null,
  line_count int not null,
  source text not null check (source in ('journey', 'free')),
  created_at timestamptz not null default now()
);
alter table beat_syncs enable row level security;
create index on beat_syncs (user_id);
