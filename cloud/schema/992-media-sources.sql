-- Copies of users' images from which media are drawn. Only the renderers read them: what is public is the drawing.
insert into storage.buckets (id) values ('media-sources');
update storage.objects set bucket_id = 'media-sources'
  where bucket_id = 'uploads' and name ~ '/reference-[0-9a-f]{64}$';
