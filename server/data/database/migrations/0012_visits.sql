DROP INDEX "check_ins_by_person";
CREATE INDEX "check_ins_by_person" ON "check_ins" USING btree ("place_id","user_id","visited_at" DESC NULLS FIRST,"id" DESC NULLS FIRST,"score");
