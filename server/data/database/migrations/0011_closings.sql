CREATE TABLE "closings" (
	"user_id" integer PRIMARY KEY NOT NULL,
	"note" text NOT NULL,
	"images" text[] NOT NULL,
	"key_hash" text,
	"at" timestamp with time zone DEFAULT now() NOT NULL
);

ALTER TABLE "users" ADD COLUMN "real_name" text;
ALTER TABLE "closings" ADD CONSTRAINT "closings_user_id_users_id_fk" FOREIGN KEY ("user_id") REFERENCES "public"."users"("id") ON DELETE cascade ON UPDATE no action;
