-- The hosted backend deletes stored files only through its storage, not with their rows.
create function storage.protect_rows() returns trigger language plpgsql as $$
begin
  if current_setting('request.jwt.claims', true) <> '' then
    raise exception 'Direct deletion from storage tables is not allowed' using errcode = '42501';
  end if;
  return null;
end $$;
create trigger protect_rows before delete on storage.objects
  for each statement execute function storage.protect_rows();

-- So the services remove the images of a circle when they hear that it is gone.
create or replace function dissolve_circle(p_circle_id uuid) returns void
language plpgsql security definer set search_path = public as $$
declare
  thread uuid;
begin
  select chat_thread_id into thread from circles where id = p_circle_id and creator_id = auth.profile_id();
  if not found then
    raise exception 'Only the creator of the circle may do this' using errcode = '42501';
  end if;
  -- The posts stay with their authors, outside the public lists.
  update user_posts set visibility = 'private' where circle_id = p_circle_id;
  delete from circles where id = p_circle_id;
  delete from chat_threads where id = thread;
  perform pg_notify('dissolved_circle', '');
end $$;
