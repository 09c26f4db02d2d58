import { expect, it, vi } from 'vitest'
import { refreshSharedProjects } from '@/core/collab'
import { createProject, updateProject } from '@/core/projects'
import type { EmailQueueEntry } from '@/data/mail'
import { isObsolete } from './noteMailed'

vi.mock(import('@/core/collab'), async (load) => ({ ...(await load()), refreshSharedProjects: vi.fn() }))

const mailTo = (to: string, documentId = 'sheet') =>
  ({ documentId, queuedAt: '2026-01-05T09:00:00Z', sendInput: { to: [to] } }) as unknown as EmailQueueEntry

it('sends no older paper to whoever has got a newer one while the mail waited', async () => {
  const published = { url: '', folder: '', fileName: '', mailedTo: ['tilda@example.org'] }
  const sheet = { id: 'sheet', published: { ...published, at: '2026-01-05T10:00:00Z' } }
  const callSheets = [
    { id: 'sheet', published: { ...published, at: '2026-01-05T08:00:00Z', mailedTo: [] } },
    { id: 'same', published: { ...published, at: '2026-01-05T08:00:00Z' } },
    { id: 'down' },
  ]
  createProject({ id: 'mailed', callSheets } as never)
  // A colleague has done that while this device had no network.
  vi.mocked(refreshSharedProjects).mockImplementationOnce(async () => {
    updateProject('mailed', (project) => ({ ...project, callSheets: [sheet, ...callSheets.slice(1)] }))
  })
  expect(await isObsolete(mailTo('tilda@example.org'))).toBe(true)
  expect(await isObsolete(mailTo('knut@example.org'))).toBe(false) // The older one is better than none.
  expect(await isObsolete(mailTo('tilda@example.org', 'same'))).toBe(false)
  expect(await isObsolete(mailTo('knut@example.org', 'down'))).toBe(true)
  expect(refreshSharedProjects).toHaveBeenCalledOnce() // not for each mail of a crew
})
