import { execFileSync, spawn } from 'node:child_process'
import { chownSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir, userInfo } from 'node:os'
import { join } from 'node:path'
import { Client } from 'pg'
import type { TestProject } from 'vitest/node'
import { openDatabase } from '../src/database/database'
import { migrate } from '../src/database/migrate'
import { postgresPrograms } from './findPostgres'
import { createTestDatabase } from './testDatabases'

declare module 'vitest' {
  interface ProvidedContext {
    postgresUrl?: string
  }
}

/** PostgreSQL refuses to run as root; its package brings a user for it. */
function findOwner() {
  if (userInfo().uid !== 0) return {}
  const id = (flag: string) => Number(execFileSync('id', [flag, 'postgres'], { encoding: 'utf8' }))
  return { uid: id('-u'), gid: id('-g') }
}

/** Starts an empty PostgreSQL server that only this machine reaches, through a folder of its own. */
async function startPostgres(programs: string) {
  const owner = findOwner()
  const folder = mkdtempSync(join(tmpdir(), 'postgres-'))
  if (owner.uid) chownSync(folder, owner.uid, owner.gid)
  const data = join(folder, 'data')
  const options = { ...owner, cwd: folder, stdio: 'pipe' } as const
  execFileSync(
    join(programs, 'initdb'),
    ['-D', data, '-U', 'postgres', '-A', 'trust', '-E', 'UTF8', '--no-sync'],
    options,
  )
  const settings = [
    'listen_addresses=',
    `unix_socket_directories=${folder}`,
    'fsync=off',
    'max_connections=300',
  ]
  const server = spawn(join(programs, 'postgres'), ['-D', data, ...settings.flatMap((one) => ['-c', one])], {
    ...options,
    stdio: 'ignore',
  })
  const ended = new Promise((resolve) => server.once('exit', resolve))
  const url = `postgres://postgres@localhost/postgres?host=${encodeURIComponent(folder)}`
  while (server.exitCode === null) {
    const client = new Client({ connectionString: url })
    const isReady =
      (await client.connect().then(
        () => client.end(),
        () => 'not yet',
      )) === undefined
    if (isReady) break
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
  if (server.exitCode !== null)
    throw new Error(`PostgreSQL did not start: ${programs}/postgres ended with ${server.exitCode}`)
  return {
    url,
    async stop() {
      server.kill('SIGINT') // ends its connections too
      await ended
      rmSync(folder, { recursive: true, force: true })
    },
  }
}

/** One server for all tests of a run, and there a database with all tables, of which each test server gets a copy. */
export default async function setup(project: TestProject) {
  const { TEST_DATABASE_URL } = process.env
  const server = TEST_DATABASE_URL || !postgresPrograms ? null : await startPostgres(postgresPrograms)
  const serverUrl = TEST_DATABASE_URL || server?.url
  if (!serverUrl) return undefined
  const { databaseUrl, drop } = await createTestDatabase(serverUrl)
  const database = await openDatabase({ url: databaseUrl })
  await migrate(database, { withPlatform: true })
  await database.close()
  project.provide('postgresUrl', databaseUrl)
  return async () => {
    await drop()
    await server?.stop()
  }
}
