ALTER TABLE "plan_editors" DISABLE ROW LEVEL SECURITY;
DROP TABLE "plan_editors" CASCADE;
DROP INDEX "notices_of_plan";
ALTER TABLE "notices" ADD COLUMN "topic" text;
CREATE UNIQUE INDEX "notices_of_plan" ON "notices" USING btree ("plan_id","user_id","topic");
