/*
 * Runs the real listener of `onStart` against the app state and reads the outcome from the toast
 * store. Each test archives through the ordinary project functions, so the whole way from change
 * to message is covered; only the server call and the removal of a published file are mocked. The
 * app state is replaced in each test, and the toasts are emptied before it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { askCollab } from '@/core/collab/askCollab'
import { archiveProject, findProject, updateProject } from '@/core/projects'
import { replaceAppState } from '@/core/state'
import { removePublishedCallSheet } from '@/data/call-sheets/services/uploadCallSheet'
import { createEmptyState } from '@/data/createEmptyState'
import { newProject } from '@/data/projects'
import { archive } from '@/shared/hooks/projects/projectActions'
import { toastStore } from '@/shared/services/showToast'
import listenForSharing from './onStart'

vi.mock('@/core/collab/askCollab', () => ({ askCollab: vi.fn() }))
// Only the removal is replaced. `withoutLink` stays real, since a test below checks what it leaves
// on the sheet.
vi.mock('@/data/call-sheets/services/uploadCallSheet', async (load) => ({
  ...(await load<object>()),
  removePublishedCallSheet: vi.fn(async () => {}),
}))
// Once for the whole file: a second listener would note each archived project again and make the
// count wrong.
listenForSharing()

const shown = () => toastStore.getState().map(({ message }) => message)
const published = { url: '', folder: 'f', fileName: 'sheet.pdf', at: '' }

beforeEach(() => toastStore.setState([], true))

// Each row gives the role, the answer to the page lookup, the call sheets and the expected text,
// where null means no toast. A sheet without `published` doesn't count, and an editor is told
// nothing even with both kinds of link open.
it.each([
  ['owner', '2027-01-01', [{ id: 's', published }], /public page and its call sheets can still be read/],
  ['owner', '2027-01-01', [], /public page can still be read/],
  ['owner', null, [{ id: 's', published }], /call sheets can still be read/],
  ['owner', null, [{ id: 's' }], null],
  ['editor', '2027-01-01', [{ id: 's', published }], null],
])('says what stays open of a project that its %s archives', async (role, page, callSheets, text) => {
  // This is the answer to `findPublicLink`; the callback given to `askCollab` doesn't run.
  vi.mocked(askCollab).mockResolvedValue(page)
  const project = { ...newProject({ id: 'ufer', name: 'Ufer' }, []), callSheets }
  const sharedProjects = [{ id: 'ufer', role, ownerUid: 'kim' }]
  replaceAppState({ ...createEmptyState(), projects: [project], sharedProjects } as never)
  archiveProject('ufer')
  // The toast comes after a microtask, a dynamic import and the lookup. Where none is expected
  // there is nothing to wait for, so a fixed pause gives it the time to appear wrongly.
  if (text) await vi.waitFor(() => expect(shown()).toEqual([expect.stringMatching(text)]))
  else await new Promise((done) => setTimeout(done, 50))
  expect(shown()).toHaveLength(text ? 1 : 0)
  // The project is archived before and after this change, so `archivedIn` passes it over.
  updateProject('ufer', (current) => ({ ...current, name: 'Ufer 2' }))
  expect(shown()).toHaveLength(text ? 1 : 0)
})

it('ends the links of an archived project at a press', async () => {
  const project = { ...newProject({ id: 'ufer', name: 'Ufer' }, []), callSheets: [{ id: 's', published }] }
  replaceAppState({ ...createEmptyState(), projects: [project] } as never)
  archiveProject('ufer')
  await vi.waitFor(() => expect(shown()).toHaveLength(1))
  toastStore.getState()[0]?.action?.onClick()
  await vi.waitFor(() => expect(shown()).toContain('The links of “Ufer” have ended'))
  expect(removePublishedCallSheet).toHaveBeenCalledExactlyOnceWith(published)
  expect(findProject('ufer')?.callSheets).toEqual([{ id: 's', _withdrawn: published }])
})

it('tells once of several projects that are archived together, and leaves their “Undo” on screen', async () => {
  const ids = ['ufer', 'turm', 'zug']
  const projects = ids.map((id) => ({ ...newProject({ id, name: id }, []), callSheets: [{ id, published }] }))
  replaceAppState({ ...createEmptyState(), projects } as never)
  archive(ids)
  await vi.waitFor(() =>
    expect(shown()).toEqual([
      '3 projects archived',
      expect.stringMatching(/call sheets of 3 archived projects/),
    ]),
  )
  // The first toast belongs to `archive` and has the way back; the second is the one that ends the
  // links.
  toastStore.getState()[1]?.action?.onClick()
  await vi.waitFor(() => expect(shown()).toContain('The links of 3 projects have ended'))
})
