ALTER TABLE "sent_keys" ADD COLUMN "digest" text DEFAULT '' NOT NULL;
