-- Lyric videos named the image behind their lyrics, which is private, in the data of the published work.
update profile_works set metadata = metadata - 'source_background_image_url'
  where metadata ? 'source_background_image_url';
update mv_vault_items set metadata = metadata - 'source_background_image_url'
  where metadata ? 'source_background_image_url';
