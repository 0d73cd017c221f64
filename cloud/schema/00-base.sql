-- Who may ask: visitors without a session, and accounts. Both are subject to the row-level security policies.
create role anon nologin;
create role authenticated nologin;

create schema auth;
create schema storage;
create schema changes;

grant usage on schema public, auth to anon, authenticated;

-- Every table of `public` can be read, within its row-level security policies; what may be written each table grants itself.
alter default privileges in schema public grant select on tables to anon, authenticated;
-- A function of `public` is a remote procedure: each grants itself to those who may call it.
alter default privileges revoke execute on functions from public;

-- The account of the running request.
create function auth.uid() returns uuid language sql stable as $$
  select nullif(nullif(current_setting('request.jwt.claims', true), '')::jsonb ->> 'sub', '')::uuid
$$;

-- Its profile. Nearly all rows belong to a profile, not to the account itself.
create function auth.profile_id() returns uuid
language plpgsql stable security definer set search_path = public as $$
begin
  return (select id from user_profiles where auth_id = auth.uid());
end $$;

grant execute on function auth.uid(), auth.profile_id() to anon, authenticated;

-- Makes the rows of a table the affair of their `user_id` alone: nobody else reads, writes or counts them.
create function auth.keep_private(kept regclass) returns void language plpgsql as $$
begin
  execute format('alter table %s enable row level security', kept);
  execute format('grant insert, update, delete on %s to authenticated', kept);
  execute format(
    'create policy "own rows" on %s to authenticated
      using (user_id = auth.profile_id()) with check (user_id = auth.profile_id())', kept);
  execute format('create index on %s (user_id, created_at desc)', kept);
end $$;

-- Changes for the realtime channels. They are kept as rows, since a notification holds only 8000 bytes.
create table changes.log (
  id bigint generated always as identity primary key,
  table_name text not null,
  kind text not null,
  new_row jsonb,
  old_row jsonb,
  changed_at timestamptz not null default clock_timestamp()
);

create function changes.note() returns trigger
language plpgsql security definer set search_path = changes as $$
begin
  insert into log (table_name, kind, new_row, old_row) values (
    tg_table_name, tg_op,
    case when tg_op <> 'DELETE' then to_jsonb(new) end,
    case when tg_op <> 'INSERT' then to_jsonb(old) end
  );
  perform pg_notify('changes', '');
  return null;
end $$;

-- Realtime channels can watch a table of `public` once this was called for it.
create function changes.publish(watched regclass) returns void language plpgsql as $$
begin
  execute format(
    'create trigger note_change after insert or update or delete on %s for each row execute function changes.note()',
    watched
  );
end $$;

-- Trigger for a row that counts towards another one: ('<table>', '<its counter>', '<column that names its row>').
create function auth.keep_count() returns trigger
language plpgsql security definer set search_path = public as $$
declare
  counted jsonb := case when tg_op = 'DELETE' then to_jsonb(old) else to_jsonb(new) end;
begin
  execute format('update %I set %2$I = %2$I + $1 where id = $2', tg_argv[0], tg_argv[1])
    using case when tg_op = 'DELETE' then -1 else 1 end, (counted ->> tg_argv[2])::uuid;
  return null;
end $$;

-- For tables that keep the time of their last change.
create function auth.touch() returns trigger language plpgsql as $$
begin
  new.updated_at := now();
  return new;
end $$;
