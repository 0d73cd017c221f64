-- A post that is shared from a private circle doesn't name the circle to outsiders: its id would open it.
create function auth.readable_circle(circle uuid) returns uuid
language sql stable security definer set search_path = public as $$
  select id from circles where id = circle and (visibility = 'public' or auth.is_circle_member(id))
$$;
grant execute on function auth.readable_circle(uuid) to anon, authenticated;
