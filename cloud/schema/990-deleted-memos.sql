-- A phone repeats an upload whose answer was lost. It must not bring back a memo that another phone has deleted meanwhile.
create table deleted_memos (
  user_id uuid not null references user_profiles on delete cascade,
  memo_id text not null,
  primary key (user_id, memo_id)
);
alter table deleted_memos enable row level security;
