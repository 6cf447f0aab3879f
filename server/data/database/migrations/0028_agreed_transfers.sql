ALTER TABLE "transfers" ADD COLUMN "is_agreed" boolean DEFAULT false NOT NULL;
