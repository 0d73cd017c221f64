-- Accounts, their sessions and the stored objects. Only the services themselves reach these tables.
create table auth.users (
  id uuid primary key default gen_random_uuid(),
  email text unique check (email = lower(email)),
  phone text unique,
  encrypted_password text,
  email_confirmed_at timestamptz,
  phone_confirmed_at timestamptz,
  last_sign_in_at timestamptz,
  raw_app_meta_data jsonb not null default '{}',
  raw_user_meta_data jsonb not null default '{}',
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create table auth.sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references auth.users on delete cascade,
  created_at timestamptz not null default now()
);

-- Tokens and codes are kept as digests: reading this data signs nobody in.
create table auth.refresh_tokens (
  digest text primary key,
  session_id uuid not null references auth.sessions on delete cascade,
  -- Set when the token was exchanged; it stays good for a moment after that.
  rotated_at timestamptz
);
create index on auth.refresh_tokens (session_id);

-- What a mail carries: a code to type and, for apps that asked for it, a link code to exchange. Each proves
-- the address once.
create table auth.one_time_codes (
  user_id uuid not null references auth.users on delete cascade,
  purpose text not null check (purpose in ('signup', 'recovery')),
  digest text not null,
  link_digest text unique,
  -- Digest of the secret that the asking app kept; the link code opens nothing without it.
  code_challenge text,
  expires_at timestamptz not null,
  -- A million codes are soon tried out.
  tries_left int not null default 10,
  primary key (user_id, purpose)
);

create table storage.buckets (
  id text primary key,
  public boolean not null default false,
  -- The largest object that apps may upload themselves; without it only the own API writes here.
  max_megabytes int
);

create table storage.objects (
  bucket_id text not null references storage.buckets,
  name text not null,
  -- The account that uploaded it; null for objects of the services themselves.
  owner uuid references auth.users on delete set null,
  content_type text not null,
  bytes bytea not null,
  created_at timestamptz not null default now(),
  primary key (bucket_id, name)
);

insert into storage.buckets (id, public, max_megabytes) values
  ('post-images', true, 20),
  ('vault-images', false, 20),
  ('vault-audios', false, 50);
