CREATE INDEX "posts_by_mention" ON "posts" USING gin ("mentions");
