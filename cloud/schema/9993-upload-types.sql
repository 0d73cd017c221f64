-- Any page can show what is stored here, private objects by their signed URLs. An SVG of two kilobytes can keep a browser
-- busy for hours.
alter table storage.buckets add column allowed_mime_types text[];
update storage.buckets set allowed_mime_types = '{image/jpeg,image/png,image/webp,image/gif}'
  where id in ('post-images', 'vault-images');
update storage.buckets set allowed_mime_types = '{audio/webm,audio/mp4,audio/ogg,audio/mpeg}'
  where id = 'vault-audios';
update storage.objects set content_type = 'application/octet-stream' where content_type ilike 'image/svg%';
