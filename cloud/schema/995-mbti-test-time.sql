-- When the test was finished: a phone that was offline may send an older result after a newer one.
alter table user_profiles add mbti_tested_at timestamptz;
grant insert (mbti_tested_at), update (mbti_tested_at) on user_profiles to authenticated;

-- Earlier versions of the app don't send the time, and a phone's clock may be ahead.
create function auth.date_mbti_test() returns trigger language plpgsql as $$
begin
  if new.mbti_tested_at is not distinct from old.mbti_tested_at
    and (new.mbti_type, new.mbti_dimensions) is distinct from (old.mbti_type, old.mbti_dimensions)
  then
    new.mbti_tested_at := now();
  end if;
  new.mbti_tested_at := least(new.mbti_tested_at, now());
  return new;
end $$;
create trigger mbti_test_time before insert or update on user_profiles
  for each row execute function auth.date_mbti_test();
