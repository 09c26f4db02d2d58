/*
 * Plays removals through the change listener against files held in memory, with a fake clock to
 * step over its two waits. The first test covers a project deleted elsewhere beside one that comes
 * back in time, the second a project whose access is revoked. What is left in storage afterwards
 * tells the outcome.
 */
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, receivedRecords } from '@/core/records'
import { notificationCenterService } from '@/data/notifications'
import { notifyProjectSync } from '@/data/notifications/factories'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { shots } from '@/data/records/shots'
import { readPrivateFile, writePrivateFile } from '@/shared/services/privateFiles'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { revokeAccess } from '../collab/revokeAccess'
import { followRemovals } from './followRemovals'
import { createProject } from './index'
import { finishRemovals } from './removeProject'

it('lets go of what belongs to a project that another device has deleted, unless it comes back', async () => {
  vi.stubGlobal('navigator', { storage: inMemoryStorage() })
  vi.spyOn(console, 'info').mockReturnValue()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const files = ['gone', 'shared'].flatMap((id) => [`documents/${id}/plan.pdf`, `images/${id}.webp`])
  const filesLeft = async () => {
    const found = await Promise.all(files.map(readPrivateFile))
    return files.filter((_, index) => found[index])
  }
  for (const file of files) await writePrivateFile(file, new Blob(['x']))
  const stop = followRemovals()
  for (const id of ['gone', 'shared']) {
    createProject({ id, name: id })
    const shot = { project_id: id, thumbnail_url: `{OPFS}:images/${id}.webp` }
    const { id: shotId } = addRecord(shots, shot as never)
    // The picture is named only by the shot, so removing it depends on the shot's change being
    // gathered together with the project's. They are separate commits, but the clock stands still
    // between them, so both land in one newsMs batch.
    for (const [kind, record] of [
      [shots, shotId],
      [projects, id],
    ] as const)
      receivedRecords.commit([{ key: kind.key, id: record, before: receivedRecords.read(kind.key, record) }])
  }
  expect(getRecord(projects, 'gone')).toBeUndefined()
  await vi.advanceTimersByTimeAsync(1000)
  // By now both projects were found missing, so this return has to be noticed later, when the
  // noted removals are finished.
  createProject({ id: 'shared', name: 'shared' })
  // The returnMs timer is set only after both removals are noted. Moving the clock on before it
  // exists would leave it waiting.
  await expect.poll(vi.getTimerCount).toBe(1)
  vi.advanceTimersByTime(60_000)
  vi.useRealTimers()
  // There are two paths per project, so slice(2) drops the document and picture of 'gone' and
  // expects both of 'shared'.
  await vi.waitFor(async () => expect(await filesLeft()).toEqual(files.slice(2)))
  stop()
})

it('leaves those who were removed from a project the notice of it', async () => {
  vi.stubGlobal('navigator', { storage: inMemoryStorage() })
  vi.spyOn(console, 'info').mockReturnValue()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const stop = followRemovals()
  const file = 'documents/dune/plan.pdf'
  createProject({ id: 'dune', name: 'Dune' })
  addRecord(sharedProjects, { id: 'dune', ownerUid: 'ada', role: 'editor' } as never)
  await notifyProjectSync({ projectId: 'dune', projectName: 'Dune', changeType: 'unshared' })
  await revokeAccess('dune', 'Dune')
  await writePrivateFile(file, new Blob(['x'])) // as if the page had been closed before it was gone
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  // Repeated, because the removal may not be noted yet at the first try.
  await vi.waitFor(async () => {
    await finishRemovals() // as at the next start
    expect(await readPrivateFile(file)).toBeFalsy()
  })
  expect(await notificationCenterService.getAllNotifications()).toHaveLength(1)
  stop()
})
