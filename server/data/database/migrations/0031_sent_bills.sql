-- What phones have sent of expenses stands with all else that they send, and tells how the stored one was left.
INSERT INTO "sent_keys" ("user_id", "kind", "key", "answer") SELECT "user_id", 'bill', "key", "id" FROM "bills" WHERE "key" IS NOT NULL ON CONFLICT DO NOTHING;
DROP INDEX "bills_written_once";
ALTER TABLE "bills" DROP COLUMN "key";
UPDATE "sent_keys" s SET "answer" = json_build_object('id', s."answer"::int, 'state', CASE s."kind"
	WHEN 'bill' THEN (SELECT md5(b::text) FROM "bills" b WHERE b.id = s."answer"::int)
	ELSE (SELECT md5(d::text || coalesce((SELECT b::text FROM "bills" b WHERE b.diary_post_id = d.id), '')) FROM "diary_posts" d WHERE d.id = s."answer"::int) END)::text
WHERE s."kind" IN ('bill', 'diary') AND s."answer" ~ '^\d+$';
