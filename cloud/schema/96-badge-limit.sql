-- The type is a badge on the profile that others see.
update user_profiles set mbti_type = null where length(mbti_type) > 20;
alter table user_profiles add check (length(mbti_type) <= 20);
