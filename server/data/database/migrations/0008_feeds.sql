DROP INDEX "plans_by_grade";
DROP INDEX "plans_by_age";
ALTER TABLE "sms_codes" ADD COLUMN "used_at" timestamp with time zone;
CREATE INDEX "plans_by_grade" ON "plans" USING btree ("is_recommend","warmth","created_at","id","user_id","show_status","copy_group","day","plan_type") WHERE "plans"."plan_type" <> '1' and "plans"."show_status" <> 'self';
CREATE INDEX "plans_by_age" ON "plans" USING btree ("created_at","id","user_id","show_status","copy_group","day","plan_type") WHERE "plans"."plan_type" <> '1' and "plans"."show_status" <> 'self';
