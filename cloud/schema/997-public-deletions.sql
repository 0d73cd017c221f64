-- Whether the account is deleted: nobody can follow it or write to it any more.
create or replace view public_profiles as
  select
    id, display_name, avatar_url, cover_url, title, bio, mbti_type,
    case birth_calendar
      when 'lunar' then substring(bazi_data ->> '阳历' from '^[0-9]{4}-([0-9]{2})')::int else birth_month
    end as zodiac_month,
    case birth_calendar
      when 'lunar' then substring(bazi_data ->> '阳历' from '^[0-9]{4}-[0-9]{2}-([0-9]{2})')::int else birth_day
    end as zodiac_day,
    bazi_data ->> '日主' as day_master,
    bazi_data #>> '{日柱,天干,五行}' as day_master_element,
    auth_id is null as is_deleted
  from user_profiles;
