-- The bubbles stay on the device; the server only needs to know how far a conversation has come.
create table role_conversations (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references user_profiles on delete cascade,
  turns integer not null default 1,
  created_at timestamptz not null default now()
);
select auth.keep_private('role_conversations');
