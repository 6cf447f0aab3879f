ALTER TABLE "post_comments" ADD COLUMN "is_inner" boolean DEFAULT false NOT NULL;
CREATE INDEX "comments_inner" ON "post_comments" USING btree ("plan_id") WHERE "post_comments"."is_inner";
-- What the travellers of private plans have said so far.
UPDATE "post_comments" SET "is_inner" = true FROM "plans" JOIN "plan_members" ON "plan_members"."plan_id" = "plans"."id" WHERE "plans"."id" = "post_comments"."plan_id" AND "plans"."show_status" = 'self' AND "plan_members"."user_id" = "post_comments"."user_id";
