-- A mailed code replaces the one before. Its row stays when it has been used, because the next mail waits for a minute.
delete from auth.one_time_codes;
drop index auth.one_time_codes_user_id_purpose_idx;
alter table auth.one_time_codes
  drop column seed,
  add column sent_at timestamptz not null,
  add primary key (user_id, purpose);
