-- By which words things are found, in small letters.
create view search_sources as select kind, id, lower(text) as text from (
  -- Only an open plan is found by what its days hold.
  select 'plan' as kind, id, concat_ws(' ', name, case when show_status = 'all' then keywords else array_to_string(cities, ' ') end) as text from plans
  union all
  select 'post', id, concat_ws(' ', title, content, address_name, city, array_to_string(tags, ' ')) from posts
  union all
  select 'place', id, concat_ws(' ', name, array_to_string(other_names, ' '), label, city, district) from places
  union all
  select 'user', id, nickname from users
) sources;

create function keep_search_text() returns trigger language plpgsql as $$
begin
  if tg_op = 'INSERT' then
    insert into search_texts select * from search_sources where kind = tg_argv[0] and id = new.id;
  elsif tg_op = 'UPDATE' then
    update search_texts kept set text = source.text from search_sources source
      where source.kind = tg_argv[0] and source.id = new.id and kept.kind = source.kind and kept.id = source.id and kept.text <> source.text;
  else
    delete from search_texts where kind = tg_argv[0] and id = old.id;
  end if;
  return null;
end $$;

create trigger keep_search_text after insert or delete or update of name, show_status, cities, keywords on plans for each row execute function keep_search_text('plan');
create trigger keep_search_text after insert or delete or update of title, content, address_name, city, tags on posts for each row execute function keep_search_text('post');
create trigger keep_search_text after insert or delete or update of name, other_names, label, city, district on places for each row execute function keep_search_text('place');
create trigger keep_search_text after insert or delete or update of nickname on users for each row execute function keep_search_text('user');

insert into search_texts select * from search_sources;

-- The single characters of a text and all pairs of neighbours: Chinese words are mostly two characters long, too short for an index of longer pieces.
create function text_pieces(text) returns text[] language sql immutable strict parallel safe as $$
  select string_to_array($1, null)
    || string_to_array(regexp_replace($1, '(..)', E'\\1\n', 'g'), E'\n')
    || string_to_array(regexp_replace(substr($1, 2), '(..)', E'\\1\n', 'g'), E'\n')
$$;

create index search_texts_of_plans on search_texts using gin (text_pieces(text)) with (fastupdate = off) where kind = 'plan';
create index search_texts_of_posts on search_texts using gin (text_pieces(text)) with (fastupdate = off) where kind = 'post';
create index search_texts_of_places on search_texts using gin (text_pieces(text)) with (fastupdate = off) where kind = 'place';
create index search_texts_of_users on search_texts using gin (text_pieces(text)) with (fastupdate = off) where kind = 'user';
