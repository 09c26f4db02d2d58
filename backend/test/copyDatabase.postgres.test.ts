/*
 * Fills an embedded database, copies it to a newly created PostgreSQL database and compares the
 * contents of both as text. Beyond the rows, it checks that new ids continue after the copied ones
 * and that a second copy into the same target is refused. Only the source is migrated by the test;
 * the target goes into the copy as it was opened.
 */
import { expect, inject, test } from 'vitest'
import { copyDatabase } from '../src/database/copyDatabase'
import { type Database, openDatabase } from '../src/database/database'
import { migrate } from '../src/database/migrate'
import { createTestDatabase } from './testDatabases'

/** Each table with all that it holds, as one text. */
async function readAll({ transaction }: Database) {
  return transaction(async (query) => {
    const tables = await query<{ name: string }>(
      `select format('%I.%I', schemaname, tablename) as name from pg_tables
       where schemaname in ('auth', 'storage', 'realtime', 'private', 'public') and tablename <> 'migrations'`,
    )
    const contents: Record<string, string | null> = {}
    for (const { name } of tables) {
      // Sorting by the text of the rows makes the result independent of how they are stored. A
      // table without rows gives null.
      const [row] = await query<{ text: string | null }>(
        `select string_agg(one::text, ' ' order by one::text) as text from ${name} as one`,
      )
      contents[name] = row?.text ?? null
    }
    return contents
  })
}

test('an embedded database moves to a PostgreSQL server with all that it holds', async () => {
  const source = await openDatabase({})
  await migrate(source, { withPlatform: true })
  // The details hold what is easily lost between two databases: an umlaut, an escaped quote and
  // backslash, braces and a JSON null.
  const addMail = ({ transaction }: Database) =>
    transaction((query) =>
      query<{ id: string }>(
        `insert into private.mails (recipient, kind, language, details)
         values ('ada@example.org', 'signup', 'en', '{"name": "Zoë \\"\\\\ {}", "none": null}') returning id`,
      ),
    )
  await source.transaction((query) =>
    query("insert into auth.users (email, encrypted_password) values ('ada@example.org', '')"),
  )
  for (let count = 0; count < 3; count += 1) await addMail(source)

  const url = inject('postgresUrl') ?? ''
  const { databaseUrl, drop } = await createTestDatabase(url, new URL(url).pathname.slice(1))
  const target = await openDatabase({ url: databaseUrl })
  await copyDatabase(source, target)
  expect(await readAll(target)).toEqual(await readAll(source))
  // The source gave out 1 to 3, so 4 shows that the counter moved along with the rows.
  expect(await addMail(target)).toEqual([{ id: '4' }])
  await expect(copyDatabase(source, target)).rejects.toThrow('accounts already')
  await Promise.all([source.close(), target.close()])
  await drop()
})
