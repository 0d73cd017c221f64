-- The bytes of a stored object lie in a file, so that a part of them costs no more than that part. Objects of older
-- data keep theirs in the row until somebody asks for them.
alter table storage.objects add column file uuid unique, alter column bytes drop not null;

-- Whatever removes the row or replaces its file, the services hear of it when that is settled.
create function storage.discard_file() returns trigger language plpgsql as $$
begin
  if old.file is not null then
    perform pg_notify('discarded_file', old.file::text);
  end if;
  return null;
end $$;
create trigger discard_deleted after delete on storage.objects
  for each row execute function storage.discard_file();
create trigger discard_replaced after update on storage.objects
  for each row when (old.file is distinct from new.file) execute function storage.discard_file();
