-- Outsiders see of a private circle what its landing page shows, which is neither its members nor its announcement.
drop policy "with their circle" on circle_members;
create policy "with their circle" on circle_members for select using (
  auth.is_circle_member(circle_id)
  or exists (select from circles where id = circle_id and visibility = 'public')
);

create function auth.for_circle_members(circle uuid, visibility text, content text) returns text
language sql stable as $$
  select case when visibility = 'public' or auth.is_circle_member(circle) then content end
$$;
grant execute on function auth.for_circle_members(uuid, text, text) to anon, authenticated;
