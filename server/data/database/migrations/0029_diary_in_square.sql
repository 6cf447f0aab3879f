ALTER TABLE "diary_posts" ADD COLUMN "post_id" integer;
