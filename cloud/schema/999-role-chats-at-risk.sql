-- Whether the last question spoke of suicide or self-harm: its follow-up needs the same care.
alter table role_conversations add column is_at_risk boolean not null default false;
