-- What the player of a person goes on with on another device. The tracks are the app's own records.
create table trial_tracks (
  user_id uuid not null references user_profiles on delete cascade,
  place bigint not null generated always as identity,
  -- Every id that the song goes by.
  ids text[] not null,
  track jsonb not null,
  primary key (user_id, place)
);
alter table trial_tracks enable row level security;

create table player_queues (
  user_id uuid not null references user_profiles on delete cascade,
  id text not null,
  name text not null,
  kind text,
  tracks jsonb not null,
  last_played_index int not null default 0,
  updated_at timestamptz not null default clock_timestamp(),
  primary key (user_id, id)
);
alter table player_queues enable row level security;
