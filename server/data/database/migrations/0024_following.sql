UPDATE "notices" SET "title" = '追踪了你' WHERE "title" = '关注了你';
