import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { startTestServer } from './startTestServer'

type Content = [place: string, text: string][]

/** What `app/test` offers for this. The types there need a browser's. */
interface Application {
  makeProject(goes: string, stays: string): Promise<{ id: string; texts: string[] }>
  deleteProject(id: string): Promise<boolean>
  stop(): Promise<void>
}
interface Helpers {
  openDevice(session: object, backend: object): Promise<{ read(): Promise<Content> }>
  openApplication(uid: string): Promise<Application>
}
const modules = import.meta.glob<Helpers>('../../app/test/{device,wholeProject}.ts')
const load = (name: string) => (modules[`../../app/test/${name}.ts`] as () => Promise<Helpers>)()

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

/** All rows of the server, those of its files among them. */
async function readServer(): Promise<Content> {
  const tables = await server.sql<{ name: string }>(`
    select format('%I.%I', table_schema, table_name) as name from information_schema.tables
    where table_schema in ('public', 'private', 'storage') and table_type = 'BASE TABLE'`)
  const found: Content = []
  for (const { name } of tables) {
    for (const { id, row } of await server.sql<{ id: string; row: string }>(
      `select coalesce(to_jsonb(stored) ->> 'name', '') as id, to_jsonb(stored)::text as row from ${name} as stored`,
    ))
      found.push([`${name} ${id}`, row])
  }
  return found
}

test('a project that is deleted for good leaves nothing behind, but what outlives it', async () => {
  const { user, session } = await server.signUp('owner@example.org')
  await server.allowSync(user.id)
  const config = (await (await fetch(`${server.address}/api/config`)).json()) as object
  vi.stubGlobal('WebSocket', WebSocket)
  const { openDevice } = await load('device')
  const device = await openDevice(session, { ...config, backendUrl: server.address })
  const application = await (await load('wholeProject')).openApplication(user.id)
  /** The places where a text stands. */
  const find = async (wanted: string) =>
    [...(await device.read()), ...(await readServer())].flatMap(([place, text]) =>
      place.includes(wanted) || text.includes(wanted) ? [place] : [],
    )

  const { id, texts } = await application.makeProject('Zimtstern', 'Bernstein')
  for (const text of texts) expect(await find(text), text).not.toEqual([])
  // Pictures follow a little later.
  await vi.waitFor(async () => expect(await find(`${id}/images/`)).not.toEqual([]), 60_000)
  const staying = await find('Bernstein')
  expect(await application.deleteProject(id)).toBe(true)
  await vi.waitFor(async () => expect(await find('Zimtstern')).toEqual([]), 60_000)
  // Records leave their ids, so that other devices hear of it. Files are named by them.
  expect((await find(id)).filter((place) => place.includes(id) && !place.startsWith('rigsheet'))).toEqual([])
  // Meanwhile the device may have kept a backup, which holds it too.
  expect(await find('Bernstein')).toEqual(expect.arrayContaining(staying))
  await application.stop()
})
