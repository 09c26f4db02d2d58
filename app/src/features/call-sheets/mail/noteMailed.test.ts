import { beforeEach, expect, it, vi } from 'vitest'
import { refreshSharedProjects } from '@/core/collab'
import { createProject, findProject, updateProject } from '@/core/projects'
import type { EmailQueueEntry } from '@/data/mail'
import { installSyncEngine } from '@/data/sync'
import { isObsolete, noteMailed } from './noteMailed'

vi.mock(import('@/core/collab'), async (load) => ({ ...(await load()), refreshSharedProjects: vi.fn() }))

const mailTo = (to: string, documentId = 'sheet') =>
  ({ documentId, queuedAt: '2026-01-05T09:00:00Z', sendInput: { to: [to] } }) as unknown as EmailQueueEntry

let now = Date.now()
beforeEach(() => {
  now += 60_000 // The server is not asked again in a moment.
  vi.setSystemTime(now)
})

it('sends no older paper to whoever has got a newer one while the mail waited', async () => {
  const published = { url: '', folder: '', fileName: '', mailedTo: ['tilda@example.org'] }
  const sheet = { id: 'sheet', published: { ...published, at: '2026-01-05T10:00:00Z' } }
  const callSheets = [
    { id: 'sheet', published: { ...published, at: '2026-01-05T08:00:00Z', mailedTo: [] } },
    { id: 'same', published: { ...published, at: '2026-01-05T08:00:00Z' } },
    { id: 'down', _withdrawn: { ...published, at: '2026-01-05T08:00:00Z', mailedTo: [] } },
  ]
  createProject({ id: 'mailed', callSheets } as never)
  // A colleague has done that while this device had no network.
  vi.mocked(refreshSharedProjects).mockImplementationOnce(async () => {
    updateProject('mailed', (project) => ({ ...project, callSheets: [sheet, ...callSheets.slice(1)] }))
  })
  expect(await isObsolete(mailTo('tilda@example.org'))).toBe(true)
  expect(await isObsolete(mailTo('knut@example.org'))).toBe(false) // The older one is better than none.
  await noteMailed(mailTo('knut@example.org'))
  expect(findProject('mailed')?.callSheets?.[0]?.published).toMatchObject({ called: ['knut@example.org'] })
  expect(await isObsolete(mailTo('tilda@example.org', 'same'))).toBe(false)
  expect(await isObsolete(mailTo('knut@example.org', 'down'))).toBe(true)
  expect(refreshSharedProjects).toHaveBeenCalledOnce() // not for each mail of a crew

  // Taken down while it left.
  await noteMailed(mailTo('jo@example.org', 'down'))
  expect(findProject('mailed')?.callSheets?.[2]?._withdrawn).toMatchObject({ mailedTo: ['jo@example.org'] })
})

it('asks again once there is a network, also from a window that doesn’t sync yet', async () => {
  const sheetOf = (at: string) => ({ id: 'own', published: { at, mailedTo: ['Tilda@example.org'] } })
  createProject({ id: 'train', callSheets: [sheetOf('2026-01-05T08:00:00Z')] } as never)
  const flushNow = vi.fn().mockRejectedValueOnce(new TypeError('Failed to fetch'))
  flushNow.mockImplementation(async () => {
    updateProject('train', (project) => ({
      ...project,
      callSheets: [sheetOf('2026-01-05T10:00:00Z')] as never,
    }))
  })
  vi.mocked(refreshSharedProjects).mockImplementation(async () =>
    installSyncEngine({ flushNow, enqueueChange: async () => {} } as never),
  )
  expect(await isObsolete(mailTo('tilda@example.org', 'own'))).toBe(false)
  expect(await isObsolete(mailTo('tilda@example.org', 'own'))).toBe(true)
})
