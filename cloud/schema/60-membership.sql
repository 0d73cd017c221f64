-- Points, vault capacity and free music generations of each profile.
create table membership_accounts (
  profile_id uuid primary key references user_profiles on delete cascade,
  points_balance numeric not null default 1000 check (points_balance >= 0),
  grid_capacity_units int not null default 10000,
  grid_used_units int not null default 0 check (grid_used_units >= 0),
  -- Free generations used on that day; each day begins anew.
  generations_used int not null default 0,
  generations_day date
);
alter table membership_accounts enable row level security;
