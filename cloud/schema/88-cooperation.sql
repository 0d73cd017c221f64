-- Sent by anybody from the cooperation page, and read by the operators alone.
create table cooperation_applications (
  id bigint generated always as identity primary key,
  -- A repeated request gets the number of the first one.
  idempotency_key text not null unique,
  plan jsonb not null,
  created_at timestamptz not null default now()
);
alter table cooperation_applications enable row level security;
