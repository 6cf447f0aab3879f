CREATE TABLE "answers" (
	"question" text PRIMARY KEY NOT NULL,
	"answer" jsonb NOT NULL,
	"until" timestamp with time zone NOT NULL
);

CREATE INDEX "answers_by_end" ON "answers" USING btree ("until");
