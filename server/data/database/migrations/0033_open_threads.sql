-- Whoever has left a private plan had spoken among its travellers, too. But where anybody else has spoken, the plan stood open.
UPDATE "post_comments" c SET "is_inner" = s."is_inner" FROM (
	SELECT c."id", bool_and(EXISTS (
		SELECT 1 FROM "plan_members" t WHERE t."plan_id" = c."plan_id" AND t."user_id" = c."user_id"
		UNION ALL SELECT 1 FROM "plan_leavers" t WHERE t."plan_id" = c."plan_id" AND t."user_id" = c."user_id"
		UNION ALL SELECT 1 FROM "diary_posts" t WHERE t."plan_id" = c."plan_id" AND t."user_id" = c."user_id"
		UNION ALL SELECT 1 FROM "bills" t WHERE t."plan_id" = c."plan_id" AND c."user_id" IN (t."user_id", t."payer_id")
		UNION ALL SELECT 1 FROM "chats" t JOIN "messages" m ON m."chat_id" = t."id" WHERE t."plan_id" = c."plan_id" AND m."user_id" = c."user_id"
	)) OVER (PARTITION BY coalesce(c."parent_id", c."id")) AS "is_inner"
	FROM "post_comments" c JOIN "plans" p ON p."id" = c."plan_id" WHERE p."show_status" = 'self'
) s WHERE s."id" = c."id" AND s."is_inner" <> c."is_inner";
