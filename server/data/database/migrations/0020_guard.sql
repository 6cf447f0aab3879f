CREATE TABLE "city_tag_likes" (
	"user_id" integer NOT NULL,
	"tag_id" integer NOT NULL,
	CONSTRAINT "city_tag_likes_user_id_tag_id_pk" PRIMARY KEY("user_id","tag_id")
);

ALTER TABLE "city_tag_likes" ADD CONSTRAINT "city_tag_likes_user_id_users_id_fk" FOREIGN KEY ("user_id") REFERENCES "public"."users"("id") ON DELETE cascade ON UPDATE no action;
ALTER TABLE "city_tag_likes" ADD CONSTRAINT "city_tag_likes_tag_id_city_tags_id_fk" FOREIGN KEY ("tag_id") REFERENCES "public"."city_tags"("id") ON DELETE cascade ON UPDATE no action;
CREATE INDEX "city_tag_likes_of_tag" ON "city_tag_likes" USING btree ("tag_id");
