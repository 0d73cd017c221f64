-- A film goes with its owner's account, unless a published work shows it.
alter table films add column user_id uuid references user_profiles on delete cascade;
create index on films (user_id);
