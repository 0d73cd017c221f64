-- A private circle opens by its link, but no list shows it to others. The services tell which tables a request reads
-- only by an id that it names, or that a row in its answer names.
create function auth.reads_by_id(table_name text) returns boolean language sql stable as $$
  select table_name = any (string_to_array(current_setting('request.tables_by_id', true), ','))
$$;
grant execute on function auth.reads_by_id(text) to anon, authenticated;

drop policy "everybody reads" on circles;
create policy "everybody reads the public ones" on circles for select using (
  visibility = 'public' or auth.reads_by_id('circles') or auth.is_circle_member(id)
);

drop policy "everybody reads" on circle_members;
create policy "with their circle" on circle_members for select using (
  auth.reads_by_id('circle_members') or auth.is_circle_member(circle_id)
  or exists (select from circles where id = circle_id and visibility = 'public')
);
