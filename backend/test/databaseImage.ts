import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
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

/**
 * Answers the file with an embedded database that has all tables and no rows. Each test server starts as a copy of it,
 * which takes a tenth of the time. It is made anew after every change of a migration.
 */
async function prepareImage(): Promise<string> {
  const key = createHash('sha256')
    .update(JSON.stringify([packages, allMigrations]))
    .digest('hex')
  const file = join(folder, key)
  if (existsSync(file)) return file
  const database = await openDatabase({})
  await migrate(database, { withPlatform: true })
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
