-- What others load with a person or a chat. The limits are twice what the app writes: its longest URLs contain
-- an API key and the name of a file without an extension. A URL that is cut short would lead nowhere.
update user_profiles
  set avatar_url = case when length(avatar_url) <= 2300 then avatar_url end,
    cover_url = case when length(cover_url) <= 2300 then cover_url end,
    bazi_data = case when length(bazi_data::text) <= 6400 then bazi_data end
  where length(avatar_url) > 2300 or length(cover_url) > 2300 or length(bazi_data::text) > 6400;

alter table user_profiles
  add check (length(avatar_url) <= 2300), add check (length(cover_url) <= 2300),
  add check (length(bazi_data::text) <= 6400);
alter table chat_messages add check (length(attachment_url) <= 2300) not valid;
