import { existsSync, readdirSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** Debian keeps the server's programs out of the search path. */
function findPrograms(): string | undefined {
  const debian = '/usr/lib/postgresql'
  const versions = existsSync(debian) ? readdirSync(debian).sort((a, b) => Number(b) - Number(a)) : []
  const folders = [
    ...versions.map((version) => join(debian, version, 'bin')),
    ...(process.env.PATH ?? '').split(delimiter),
  ]
  return folders.find((folder) => existsSync(join(folder, 'initdb')) && existsSync(join(folder, 'postgres')))
}
export const postgresPrograms = findPrograms()

/** Whether tests can run on a PostgreSQL server: one that is installed here, or that TEST_DATABASE_URL names. */
export const hasPostgres = Boolean(process.env.TEST_DATABASE_URL || postgresPrograms)
