import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { PGlite } from '@electric-sql/pglite'
import type { TestProject } from 'vitest/node'
import { openDatabase } from '../src/database/database'
import { allMigrations, migrate } from '../src/database/migrate'

declare module 'vitest' {
  interface ProvidedContext {
    databaseImage?: string
  }
}

const folder = fileURLToPath(new URL('../../node_modules/.cache/test-databases', import.meta.url))
/** The package file, which names the version of the embedded database. */
const packages = readFileSync(new URL('../package.json', import.meta.url), 'utf8')

/** Databases that only serve to create others, which no test does here. */
const dropTemplates = [
  'update pg_database set datistemplate = false',
  'drop database template0',
  'drop database template1',
]
/** In megabytes, the least there is: every copy has a log of this size, nearly empty, where 16 are usual. */
const logSize = 1

/** An embedded database as small as it gets. Copying the usual one takes most of a test server's start. */
async function createSmallDatabase(): Promise<Blob> {
  const engine = await PGlite.create({ initDbStartParams: [`--wal-segsize=${logSize}`] })
  for (const statement of dropTemplates) await engine.exec(statement)
  const image = await engine.dumpDataDir('none')
  await engine.close()
  return image
}

/**
 * Answers the file with an embedded database that has all tables and no rows. Each test server starts as a copy of it,
 * which takes a tenth of the time. It is made anew after every change of a migration.
 */
async function prepareImage(): Promise<string> {
  const key = createHash('sha256')
    .update(JSON.stringify([packages, allMigrations, dropTemplates, logSize]))
    .digest('hex')
  const file = join(folder, key)
  if (existsSync(file)) return file
  const database = await openDatabase({ image: await createSmallDatabase() })
  await migrate(database, { withPlatform: true })
  // Else the copies get the log of all migrations too.
  await database.transaction((query) => query('set wal_recycle = off; checkpoint'))
  const image = await database.copy?.()
  await database.close()
  if (!image) throw new Error('Only an embedded database can be copied')
  mkdirSync(folder, { recursive: true })
  const older = readdirSync(folder)
  // Another run may read or write there at this moment.
  const unfinished = `${file}.${process.pid}`
  writeFileSync(unfinished, new Uint8Array(await image.arrayBuffer()))
  renameSync(unfinished, file)
  for (const name of older) rmSync(join(folder, name), { force: true })
  return file
}

export default async function setup(project: TestProject) {
  project.provide('databaseImage', await prepareImage())
}
