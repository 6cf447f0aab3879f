CREATE TABLE "plan_leavers" (
	"plan_id" integer NOT NULL,
	"user_id" integer NOT NULL,
	"at" timestamp with time zone DEFAULT now() NOT NULL,
	CONSTRAINT "plan_leavers_plan_id_user_id_pk" PRIMARY KEY("plan_id","user_id")
);

ALTER TABLE "plan_leavers" ADD CONSTRAINT "plan_leavers_plan_id_plans_id_fk" FOREIGN KEY ("plan_id") REFERENCES "public"."plans"("id") ON DELETE cascade ON UPDATE no action;
ALTER TABLE "plan_leavers" ADD CONSTRAINT "plan_leavers_user_id_users_id_fk" FOREIGN KEY ("user_id") REFERENCES "public"."users"("id") ON DELETE cascade ON UPDATE no action;
