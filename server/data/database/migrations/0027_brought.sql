CREATE TABLE "brought" (
	"name" text PRIMARY KEY NOT NULL,
	"mark" text NOT NULL
);

ALTER TABLE "places" ADD COLUMN "sight" integer;
ALTER TABLE "places" ADD CONSTRAINT "places_sight_unique" UNIQUE("sight");

-- Those that came with the first start.
update places set sight = id where id < 738 and added_by is null;
