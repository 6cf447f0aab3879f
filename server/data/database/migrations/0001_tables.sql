ALTER TABLE "found_pictures" ADD COLUMN "credit" text DEFAULT '' NOT NULL;
ALTER TABLE "plans" ADD COLUMN "made_by" text;
ALTER TABLE "plans" ADD COLUMN "saved_by" text;
CREATE UNIQUE INDEX "plans_made_once" ON "plans" USING btree ("user_id","made_by");
