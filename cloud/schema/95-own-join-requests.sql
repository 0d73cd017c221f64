-- Whoever has knocked sees that the request waits.
create policy "own requests, and those to the own circle" on circle_join_requests for select to authenticated using (
  user_id = auth.profile_id()
  or exists (select from circles where id = circle_id and creator_id = auth.profile_id())
);
