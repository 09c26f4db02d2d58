/*
 * Puts one project with a single published sheet through two received changes and then a local
 * edit, and checks which paper reaches the mocked takedown. Each change starts from the paper that
 * the one before it left in the store, so the order matters.
 */
import { expect, it, vi } from 'vitest'
import { receivedRecords } from '@/core/records'
import { takeDownCallSheet } from '@/data/call-sheets/services/takeDownCallSheets'
import { projects } from '@/data/records/projects'
import { followLostSheets } from './followLostSheets'
import { createProject, updateProject } from './index'

vi.mock('@/data/call-sheets/services/takeDownCallSheets', async (load) => ({
  ...(await load<object>()),
  takeDownCallSheet: vi.fn(),
}))

it('takes down the paper whose link gave way to that of somebody else, or whose sheet is gone', () => {
  const paper = (fileName: string, time: string) => ({
    url: '',
    folder: 'f',
    fileName,
    at: `2026-02-18T${time}`,
  })
  const withPaper = (published: object) => ({ callSheets: [{ id: 's', published }] })
  const own = paper('own', '11:00')
  createProject({ id: 'p', ...withPaper(own) } as never)
  const stop = followLostSheets()
  const receive = (published: object) => {
    const before = receivedRecords.read(projects.key, 'p')
    const after = { ...before, ...withPaper(published) }
    receivedRecords.commit([{ key: projects.key, id: 'p', before, after } as never])
  }
  // Only the time differs: both file names are 'own', so the link still leads to the same paper
  // and it must stay.
  receive({ ...own, at: '2026-02-18T11:01' })
  expect(takeDownCallSheet).not.toHaveBeenCalled()
  receive(paper('theirs', '11:02'))
  expect(takeDownCallSheet).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ fileName: 'own' }))

  // A missing sheet counts as lost only when the change is made on this device, hence a local edit
  // here instead of receive.
  updateProject('p', (project) => ({ ...project, callSheets: [] }))
  expect(takeDownCallSheet).toHaveBeenLastCalledWith(expect.objectContaining({ fileName: 'theirs' }))
  stop()
})
