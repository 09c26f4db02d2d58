/*
 * Drives the service through its public methods and checks what announcing again, age, number and
 * muting do to the list and the unread count; the last test checks where a notification leads. The
 * entries outlast a test, so they are deleted before each one, and the clock is set back to 1
 * March.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { notificationState } from '@/shared/services/notificationState'
import {
  type AppNotification,
  applyRemoteNotificationPrefs,
  notificationCenterService as center,
  countUnread,
  routeForNotification,
} from '.'

/**
 * Unless `more` says otherwise, the type belongs to `gear` and stays active for 90 days.
 */
const add = (id: string, more = {}) =>
  center.addNotification({ id, type: 'missing_item_overdue', title: id, message: '', ...more })
const active = async () => (await center.getAllNotifications()).map(({ id }) => id)

beforeEach(async () => {
  for (const { id } of await center.getAllNotifications({ includeArchived: true }))
    await center.deleteNotification(id)
  // Only `Date` is faked: timers run on, and the time stands still until a test moves it.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-01T08:00:00Z') })
})

it('keeps what was read or put away that way when the same event is announced again, but asks invitations anew', async () => {
  await add('lens')
  await add('invite', { type: 'invite' })
  expect(notificationState.getState().unread).toBe(2)
  await center.markAllAsRead()
  await center.archiveNotification('lens')
  vi.setSystemTime(new Date('2026-03-02T08:00:00Z'))
  expect(await add('lens', { message: 'day 8' })).toMatchObject({
    read: true,
    archived: true,
    message: 'day 8',
    createdAt: '2026-03-02T08:00:00.000Z',
  })
  expect(await add('invite', { type: 'invite' })).toMatchObject({ read: false })
  expect([await active(), notificationState.getState().unread]).toEqual([['invite'], 1])
  await center.unarchiveNotification('lens')
  // Both were announced at the same moment, so the stable sort leaves them in the key order of the
  // store.
  expect(await active()).toEqual(['invite', 'lens'])
})

it('puts the oldest away beyond 200 and after 30 days, and forgets them 90 days later', async () => {
  await add('old')
  vi.setSystemTime(new Date('2026-03-20T08:00:00Z'))
  // `old` is only 19 days old here; it leaves because it is the 201st.
  for (let index = 0; index < 200; index++) await add(`n${index}`)
  expect(await active()).toHaveLength(200)
  expect(await active()).not.toContain('old')
  // 122 days later the 200 are past their 90 and get archived, while `old`, archived since 20
  // March, is deleted: 200 and `new` make 201.
  vi.setSystemTime(new Date('2026-07-20T08:00:00Z'))
  await add('new')
  const all = await center.getAllNotifications({ includeArchived: true })
  expect([all.length, await active()]).toEqual([201, ['new']])
})

it('forgets what somebody put away 90 days ago, also when nothing else is old', async () => {
  await add('lens')
  await center.archiveNotification('lens')
  const archived = async () => (await center.getArchivedNotifications()).total
  // 89 days after archiving, then 91 below. Purging runs only when something is added, hence a new
  // entry each time.
  vi.setSystemTime(new Date('2026-05-29T08:00:00Z'))
  await add('new')
  expect(await archived()).toBe(1)
  vi.setSystemTime(new Date('2026-05-31T08:00:00Z'))
  await add('newer')
  expect(await archived()).toBe(0)
})

it('counts nothing of a muted category, also what came before, until it is switched on again', async () => {
  await add('lens')
  await add('invite', { type: 'invite' })
  const mute = async (muted: string[]) => {
    applyRemoteNotificationPrefs({ muted })
    // Muting changes no stored entry, so the number has to be asked for anew.
    await countUnread()
    const unread = (await center.getAllNotifications()).filter(({ read }) => !read).map(({ id }) => id)
    return [notificationState.getState().unread, unread.sort()]
  }
  expect(await mute(['gear'])).toEqual([1, ['invite']])
  expect(await mute([])).toEqual([2, ['invite', 'lens']])
})

it('leads only to pages of the application, and to no other project that has the same name', () => {
  // Both share a slug, so only the id can tell them apart.
  const projects = ['own', 'joined'].map((id) => ({ id, slug: 'ufer' }))
  const route = (fields: Partial<AppNotification>) =>
    routeForNotification({ type: 'system', metadata: {}, ...fields } as AppNotification, projects)
  // `p` is not among the projects, so its invitation leads to `/invites`; `joined` is, and its
  // invitation leads to the project.
  expect(
    [
      { metadata: { route: '/project/p?tab=budget' }, projectId: 'p' },
      { metadata: { route: '//evil.example' }, projectId: 'p' },
      { metadata: { route: 'javascript:alert(1)' } },
      { type: 'invite', metadata: { inviteId: 'a b' }, projectId: 'p' },
      { type: 'invite', metadata: { inviteId: 'a b' }, projectId: 'joined' },
      { metadata: { action: 'delete', permanent: true }, projectId: 'p' },
    ].map(route),
  ).toEqual(['/project/p?tab=budget', '/project/p', '', '/invites?id=a%20b', '/project/joined', ''])
})
