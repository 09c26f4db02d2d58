import { afterAll, beforeAll, expect, test } from 'vitest'
import { openDatabase } from '../src/database/database'
import { migrate } from '../src/database/migrate'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

/** What anybody, and whoever is signed in, was given in the application's tables and procedures. */
const rights = `
  select distinct name, grantee::regrole::text as role, privilege_type as may
  from (
    select relname::text as name, relacl as list from pg_class where relnamespace = 'public'::regnamespace
    union all select oid::regprocedure::text, proacl from pg_proc where pronamespace = 'public'::regnamespace
  ) as thing, aclexplode(list)
  where grantee in ('anon'::regrole, 'authenticated'::regrole) order by 1, 2, 3`

test('a hosted installation, which gives everybody all rights by default, gives nobody more than our own server', async () => {
  const hosted = await openDatabase({})
  await hosted.transaction(async (query) => {
    for (const role of ['anon', 'authenticated']) {
      await query(`create role ${role}`)
      for (const things of ['tables', 'functions', 'sequences'])
        await query(`alter default privileges in schema public grant all on ${things} to ${role}`)
    }
    await query('create role service_role nologin bypassrls')
  })
  await migrate(hosted, { withPlatform: true })
  const given = await hosted.transaction((query) => query(rights))
  await hosted.close()
  expect(given.length).toBeGreaterThan(100)
  expect(given).toEqual(await server.sql(rights))
})
