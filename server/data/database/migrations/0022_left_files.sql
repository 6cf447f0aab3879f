ALTER TABLE "closings" ADD COLUMN "leaves_again_at" timestamp with time zone;
ALTER TABLE "uploads" ADD COLUMN "size" integer DEFAULT 0 NOT NULL;
ALTER TABLE "uploads" ADD COLUMN "goes_at" timestamp with time zone DEFAULT now() + interval '30 days';
