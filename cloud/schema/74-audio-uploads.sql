-- Sounds that users bring into the audio tools; players fetch them without a token.
insert into storage.buckets (id, public) values ('audio-uploads', true);
