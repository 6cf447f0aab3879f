CREATE TABLE "plan_positions" (
	"plan_id" integer NOT NULL,
	"user_id" integer NOT NULL,
	"latitude" double precision NOT NULL,
	"longitude" double precision NOT NULL,
	"at" timestamp with time zone DEFAULT now() NOT NULL,
	CONSTRAINT "plan_positions_plan_id_user_id_pk" PRIMARY KEY("plan_id","user_id")
);

CREATE TABLE "region_wishes" (
	"user_id" integer NOT NULL,
	"province" text NOT NULL,
	"city" text NOT NULL,
	"district" text NOT NULL,
	"at" timestamp with time zone DEFAULT now() NOT NULL,
	CONSTRAINT "region_wishes_province_city_district_user_id_pk" PRIMARY KEY("province","city","district","user_id")
);

ALTER TABLE "plan_positions" ADD CONSTRAINT "plan_positions_plan_id_plans_id_fk" FOREIGN KEY ("plan_id") REFERENCES "public"."plans"("id") ON DELETE cascade ON UPDATE no action;
ALTER TABLE "plan_positions" ADD CONSTRAINT "plan_positions_user_id_users_id_fk" FOREIGN KEY ("user_id") REFERENCES "public"."users"("id") ON DELETE cascade ON UPDATE no action;
