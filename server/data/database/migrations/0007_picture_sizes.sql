ALTER TABLE "posts" ADD COLUMN "image_size" integer[];
