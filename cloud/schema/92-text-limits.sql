-- What people write about themselves and to each other is shown to others. The limits leave room beyond the forms'.
update user_profiles set display_name = left(display_name, 100), title = left(title, 200), bio = left(bio, 1000)
  where length(display_name) > 100 or length(title) > 200 or length(bio) > 1000;

alter table user_profiles
  add check (length(display_name) <= 100), add check (length(title) <= 200), add check (length(bio) <= 1000);
alter table circles
  add check (length(name) <= 100) not valid, add check (length(slogan) <= 200) not valid,
  add check (length(description) <= 2000) not valid, add check (length(announcement) <= 20000) not valid;
alter table thread_comments add check (length(body) <= 20000) not valid;
alter table post_comments add check (length(body) <= 20000) not valid;
alter table chat_messages add check (length(body) <= 20000) not valid;
