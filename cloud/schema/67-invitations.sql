-- What each account accepted, and when. Rows only ever come on top.
create table agreement_acceptances (
  id bigint generated always as identity primary key,
  auth_id uuid not null references auth.users on delete cascade,
  slug text not null,
  version text not null,
  channel text not null,
  client_platform text not null,
  accepted_at timestamptz not null default now(),
  foreign key (slug, version) references app_agreements
);
alter table agreement_acceptances enable row level security;

create table invitation_codes (
  profile_id uuid primary key references user_profiles on delete cascade,
  code text not null unique check (code = upper(code))
);
alter table invitation_codes enable row level security;

create table invitations (
  id uuid primary key default gen_random_uuid(),
  inviter_id uuid not null references user_profiles on delete cascade,
  -- Everybody is invited once.
  invitee_id uuid not null unique references user_profiles on delete cascade,
  status text not null check (status in ('qualified', 'review', 'rejected')),
  source_type text not null check (source_type in ('open_parameter', 'manual')),
  share_id text,
  installation_id text not null,
  registered_at timestamptz not null default now(),
  check (inviter_id <> invitee_id)
);
create index on invitations (inviter_id, registered_at desc);
create index on invitations (installation_id);
alter table invitations enable row level security;

create table invitation_rewards (
  id uuid primary key default gen_random_uuid(),
  profile_id uuid not null references user_profiles on delete cascade,
  node_key text not null,
  reward_type text not null,
  reward_value numeric not null,
  reward_key text not null,
  node_snapshot jsonb not null,
  status text not null default 'granted' check (status in ('granted', 'partially_revoked', 'revoked')),
  granted_at timestamptz not null default now(),
  unique (profile_id, node_key)
);
alter table invitation_rewards enable row level security;
