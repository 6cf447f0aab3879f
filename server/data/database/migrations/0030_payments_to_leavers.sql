-- Payments to people who had left counted at once, and nobody had told them.
INSERT INTO "notices" ("user_id", "from_user_id", "group", "title", "note", "data", "plan_id", "topic")
SELECT t.receiver_id, t.payer_id, 'other', '向你付了款，等你确认收到', p.name,
	json_build_object('path', '/pages/tools/bill/aalog?planId=' || p.id || '&type=1', 'image', p.image)::text, p.id, 'transfer ' || t.id
FROM "transfers" t JOIN "plans" p ON p.id = t.plan_id JOIN "users" u ON u.id = t.receiver_id
WHERE t.status = 0 AND u.closed_at IS NULL
	AND NOT EXISTS (SELECT 1 FROM "plan_members" m WHERE m.plan_id = t.plan_id AND m.user_id = t.receiver_id)
	AND NOT EXISTS (SELECT 1 FROM "blocks" b WHERE b.user_id IN (t.payer_id, t.receiver_id) AND b.to_user_id IN (t.payer_id, t.receiver_id))
ON CONFLICT DO NOTHING;
