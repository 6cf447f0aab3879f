-- Whoever had added a place out of a friend's trip showed everybody the photo that the friend had put on it there.
UPDATE "places" SET "image" = coalesce('/pictures/place/' || "sight" || '.svg', '/pictures/default/place') FROM "uploads"
	WHERE "uploads"."object_key" = substring("places"."image" FROM '\d{6}/[0-9a-f]{24}\.\w{2,5}') AND "uploads"."user_id" <> "places"."added_by";
