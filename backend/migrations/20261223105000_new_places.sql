-- A place may be new: a field that a row lacked, or the next row of a list.
create or replace function private.with_places(data jsonb, places jsonb) returns jsonb
language plpgsql immutable set search_path = '' as $$
declare
  place jsonb;
begin
  for place in select jsonb_array_elements(places) loop
    data := jsonb_set(data, array(select jsonb_array_elements_text(place -> 0)), place -> 1, true);
  end loop;
  return data;
end $$;
