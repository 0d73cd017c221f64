-- A new code doesn't replace the one before: whoever knows an address could void its owner's codes by asking for more.
-- Wrong guesses are counted by caller instead of by code.
alter table auth.one_time_codes drop constraint one_time_codes_pkey, drop column tries_left;
create index on auth.one_time_codes (user_id, purpose);
