ALTER TABLE "chat_messages" DISABLE ROW LEVEL SECURITY;
DROP TABLE "chat_messages" CASCADE;
DROP INDEX "chat_sides_by_age";
CREATE INDEX "chat_sides_by_age" ON "chat_sides" USING btree ("user_id","last_id","chat_id");
