ALTER TABLE "plan_orders" ADD COLUMN "paid_back_at" timestamp with time zone;
