DROP INDEX "transfers_written_once";
ALTER TABLE "transfers" DROP COLUMN "key";
