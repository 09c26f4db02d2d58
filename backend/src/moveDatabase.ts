import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { copyDatabase } from './database/copyDatabase'
import { openDatabase } from './database/database'
import { migrate } from './database/migrate'
import { readSettings } from './settings'

try {
  const standard = fileURLToPath(new URL('../../data', import.meta.url))
  const { dataDir, databaseUrl: url } = readSettings(process.env, standard)
  if (!url) throw new Error('Set DATABASE_URL to the PostgreSQL server that takes over.')
  if (!existsSync(join(dataDir, 'database'))) throw new Error(`There is no database in ${dataDir}.`)
  const source = await openDatabase({ dataDir })
  try {
    const target = await openDatabase({ url })
    try {
      for (const database of [source, target]) await migrate(database, { withPlatform: true })
      await copyDatabase(source, target)
    } finally {
      await target.close()
    }
  } finally {
    await source.close()
  }
  console.log('All is there. Files and keys stay where they are, and so does the old database.')
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
