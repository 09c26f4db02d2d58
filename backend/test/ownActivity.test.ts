import { randomUUID } from 'node:crypto'
import { activityKeptForDays } from '@common/activityKeptForDays'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

async function signUp() {
  const { device, user } = await server.signUp(`${randomUUID()}@example.org`)
  await server.allowSync(user.id)
  return { client: device, uid: user.id }
}
type Person = Awaited<ReturnType<typeof signUp>>

interface Entry {
  id: string
  target_label: string
  project_name: string | null
  created_at: string
}

async function read({ client }: Person, question: Record<string, unknown>) {
  const { data, error } = await client.rpc('get_user_activity_across_projects', question)
  return error ? error.code : (data as Entry[])
}
const labels = (found: Entry[] | string) =>
  typeof found === 'string' ? found : found.map(({ target_label }) => target_label)

test('somebody reads what they did in all projects, and nobody else does', async () => {
  const [ada, bo] = await Promise.all([signUp(), signUp()])
  const projects = await Promise.all(
    ['Ufer', 'Winterlicht'].map(async (project_name) => {
      const project_id = randomUUID()
      await ada.client
        .from('projects')
        .insert({ project_id, project_name, owner_uid: ada.uid })
        .throwOnError()
      return project_id
    }),
  )
  const [ufer = '', winter = ''] = projects
  await server.sql(
    `insert into public.project_members (project_id, uid, role) values ('${ufer}', '${bo.uid}', 'editor')`,
  )
  const note = ({ client }: Person, project_id: string, target_label: string, action = 'item_add') =>
    client.from('project_activity_log').insert({ project_id, target_label, action }).throwOnError()
  await note(ada, ufer, 'camera')
  await note(bo, ufer, 'lamp')
  await note(ada, winter, 'lens', 'item_edit')
  await note(ada, ufer, 'trace', 'debug_removal')
  await note(ada, winter, 'tripod')

  const own = { p_uid: ada.uid }
  const all = await read(ada, own)
  expect(labels(all)).toEqual(['tripod', 'lens', 'camera'])
  expect((all as Entry[]).map(({ project_name }) => project_name)).toEqual([
    'Winterlicht',
    'Winterlicht',
    'Ufer',
  ])
  expect(labels(await read(ada, { ...own, p_action_types: ['item_edit'] }))).toEqual(['lens'])
  expect(labels(await read(ada, { ...own, p_project_ids: [ufer] }))).toEqual(['camera'])
  expect(await read(bo, own)).toBe('not_own_activity')

  // Entries of one moment are parted by a page, too, and new ones move none of them.
  await server.sql(
    `update public.project_activity_log set created_at = '2027-01-01' where actor_uid = '${ada.uid}'`,
  )
  const seen: string[] = []
  let before: Entry | undefined
  for (let page = 0; page < 3; page++) {
    const cursor = before && { p_to: before.created_at, p_before: before.id }
    const [entry] = (await read(ada, { ...own, p_limit: 1, ...cursor })) as Entry[]
    before = entry
    seen.push(entry?.target_label ?? '')
    await note(ada, ufer, 'later')
  }
  expect(seen.sort()).toEqual(['camera', 'lens', 'tripod'])

  await server.sql(`delete from public.project_members where uid = '${bo.uid}'`)
  expect(await read(bo, { p_uid: bo.uid })).toMatchObject([{ target_label: 'lamp', project_name: null }])
})

test('what people did is kept for as long as the page says', async () => {
  const ada = await signUp()
  const project_id = randomUUID()
  await ada.client.from('projects').insert({ project_id, owner_uid: ada.uid }).throwOnError()
  for (const days of [activityKeptForDays - 1, activityKeptForDays + 1]) {
    await server.sql(
      `insert into public.project_activity_log (project_id, actor_uid, action, target_label, created_at)
        values ('${project_id}', '${ada.uid}', 'item_add', '${days}', now() - interval '${days} days')`,
    )
  }
  await server.service.functions.invoke('remove-old-activity')
  expect(labels(await read(ada, { p_uid: ada.uid }))).toEqual([`${activityKeptForDays - 1}`])
})
