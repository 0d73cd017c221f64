-- Songs handed to the music provider; its jobs name them by `id`, the hash of the file.
create table provider_audio (
  user_id uuid not null references user_profiles on delete cascade,
  id text not null,
  duration_ms integer not null,
  primary key (user_id, id)
);
alter table provider_audio enable row level security;
