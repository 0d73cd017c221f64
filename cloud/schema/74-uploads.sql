-- Files that users bring into the tools; players and pages fetch them without a token.
insert into storage.buckets (id, public) values ('uploads', true);
