-- From its seed a code can be mailed again, though only its digest is stored. Codes from before are valid for minutes.
delete from auth.one_time_codes;
alter table auth.one_time_codes add column seed text not null;
