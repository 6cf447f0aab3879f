ALTER TABLE "found_pictures" ADD COLUMN "credit" text DEFAULT '' NOT NULL;
ALTER TABLE "plans" ADD COLUMN "made_by" text;
ALTER TABLE "plans" ADD COLUMN "saved_by" text;
CREATE INDEX "diary_posts_of_user" ON "diary_posts" USING btree ("user_id");
CREATE UNIQUE INDEX "plans_made_once" ON "plans" USING btree ("user_id","made_by");
