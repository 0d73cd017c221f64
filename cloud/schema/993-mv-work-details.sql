-- The prompt of an MV, and the picture that it was made from, are for its owner only.
update profile_works set metadata = metadata - '{video_prompt,source_background_image_url,source_background_title}'::text[]
  where work_type = 'mv';
