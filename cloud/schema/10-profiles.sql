create table user_profiles (
  id uuid primary key default gen_random_uuid(),
  -- Null once the account is deleted: the emptied profile stays as the author of what it published.
  auth_id uuid unique references auth.users on delete cascade,
  display_name text not null default '灵魂旅人',
  avatar_url text,
  cover_url text,
  title text,
  bio text,
  phone_number text,
  region_code text,
  preferred_language text,
  timezone_mode text not null default 'auto' check (timezone_mode in ('auto', 'manual')),
  preferred_timezone text,
  last_detected_timezone text,
  birth_year int,
  birth_month int,
  birth_day int,
  birth_hour int,
  birth_minute int,
  birth_calendar text,
  birth_timezone text,
  birth_utc_offset jsonb,
  gender int,
  bazi_data jsonb,
  mbti_type text,
  mbti_dimensions jsonb,
  life_simulator_data jsonb,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
alter table user_profiles enable row level security;
-- Its id and its age are not for its owner to choose: invitations count the hours since the registration.
do $$ begin
  execute (
    select format('grant insert (%1$s), update (%1$s) on user_profiles to authenticated', string_agg(attname, ', '))
    from pg_attribute
    where attrelid = 'user_profiles'::regclass and attnum > 0 and attname not in ('id', 'created_at')
  );
end $$;
create policy "own profile" on user_profiles to authenticated
  using (auth_id = auth.uid()) with check (auth_id = auth.uid());
create trigger touch before update on user_profiles for each row execute function auth.touch();

-- What everybody may know of a person. The owner of the view reads bypassing row-level security, so the columns are
-- the whole protection here. A lunar birthday takes its sign from the chart's solar date.
create view public_profiles as
  select
    id, display_name, avatar_url, cover_url, title, bio, mbti_type,
    case birth_calendar
      when 'lunar' then substring(bazi_data ->> '阳历' from '^[0-9]{4}-([0-9]{2})')::int else birth_month
    end as zodiac_month,
    case birth_calendar
      when 'lunar' then substring(bazi_data ->> '阳历' from '^[0-9]{4}-[0-9]{2}-([0-9]{2})')::int else birth_day
    end as zodiac_day,
    bazi_data ->> '日主' as day_master,
    bazi_data #>> '{日柱,天干,五行}' as day_master_element
  from user_profiles;

create table user_follows (
  id uuid primary key default gen_random_uuid(),
  follower_id uuid not null references user_profiles on delete cascade,
  followee_id uuid not null references user_profiles on delete cascade,
  created_at timestamptz not null default now(),
  unique (follower_id, followee_id),
  check (follower_id <> followee_id)
);
create index on user_follows (followee_id, created_at desc);
alter table user_follows enable row level security;
create policy "everybody reads" on user_follows for select using (true);
