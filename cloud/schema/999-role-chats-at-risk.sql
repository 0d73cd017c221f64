-- Whether suicide or self-harm was spoken of: the replies that follow need the same care.
alter table role_conversations add column is_at_risk boolean not null default false;
