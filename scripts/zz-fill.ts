/*
 * Fills the database behind one fixed local address through a single connection, after
 * openDatabase has returned; both are closed before 'filled' appears.
 */
import { Pool } from 'pg'
import { openDatabase } from '/work/wt/rights/server/data/database'
import { fillWorld } from '/work/wt/rights/scripts/bench/world'
const databaseUrl = 'postgres://lumatra@127.0.0.1:3129/world'
const { close } = await openDatabase({ databaseUrl, dataFolder: '' })
const pool = new Pool({ connectionString: databaseUrl, max: 1 })
await fillWorld(pool)
await pool.end()
await close()
console.log('filled')
