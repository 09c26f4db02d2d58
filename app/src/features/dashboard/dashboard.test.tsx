import { act, renderHook, waitFor } from '@testing-library/react'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { SYNC_EVENTS, type SyncEvent, syncEngine, syncEngineState } from '@/data/sync'
import type { Project } from '@/types'
import { handleProjectDragEnd, type ProjectDrop } from './handleProjectDragEnd'
import { useDashboardFilters } from './useDashboardFilters'
import { useDeleteConfirmation } from './useDeleteConfirmation'
import { useProjectsSyncStatus } from './useProjectsSyncStatus'
import { useSlugMigration } from './useSlugMigration'

const project = (id: string, fields: Partial<Project> = {}): Project => ({
  id,
  name: id,
  categories: [],
  temporaryGear: [],
  ...fields,
})

/** Keeps projects as the store does, and answers them. */
function keep(projects: Project[]) {
  // A map keeps the place of an entry when its value is replaced, so `read` answers in the order
  // given at the start, whatever was updated.
  const kept = new Map(projects.map((entry) => [entry.id, entry]))
  return {
    read: () => [...kept.values()],
    updateProject: vi.fn((id: string, update: (current: Project) => Project) => {
      // The id has to be among the kept projects, or `update` would get undefined.
      kept.set(id, update(kept.get(id) as Project))
    }),
  }
}

describe('the list', () => {
  // The first two share a `sortOrder`, so the custom order has a tie to settle. “Weg” is archived
  // and deleted at once: it may show up in the trash only.
  const projects = [
    project('Folge 10', { sortOrder: 2000, lastEdited: '2026-01-01T00:00:00Z' }),
    project('Folge 2', { sortOrder: 2000, client: 'Hallig Film' }),
    project('Alt', { archived: true, lastEdited: '2026-02-01T00:00:00Z' }),
    project('Weg', { archived: true, deletedAt: '2026-01-01T00:00:00Z' }),
  ]
  const shown = (startArchived = false, isTrash = false) => {
    const { result } = renderHook(() => useDashboardFilters(projects, startArchived, isTrash))
    // `names` reads `result.current` with each call, because the hook's answer is a new one after
    // every change.
    return { result, names: () => result.current.filteredProjects.map(({ name }) => name) }
  }
  beforeEach(() => localStorage.clear())

  it('shows active, archived or deleted projects, in order', () => {
    const { result, names } = shown()
    // Numbers in names count as numbers: 2 comes before 10, although “1” sorts before “2” as text.
    expect(names()).toEqual(['Folge 2', 'Folge 10'])
    act(() => result.current.setSortBy('lastEdited'))
    // “Folge 2” has no edit time and goes behind the one that has.
    expect(names()).toEqual(['Folge 10', 'Folge 2'])
    act(() => result.current.setSortBy('custom'))
    expect(names()).toEqual(['Folge 2', 'Folge 10'])
    expect(shown(true).names()).toEqual(['Alt'])
    expect(shown(false, true).names()).toEqual(['Weg'])
  })

  it.each([
    ['folge 1', ['Folge 10']],
    ['HALLIG', ['Folge 2']],
    ['folge halig', ['Folge 2']], // nothing contains it, so a typing error is forgiven
    ['xyz', []],
  ])('finds for "%s" %j', async (query, found) => {
    const { result, names } = shown()
    act(() => result.current.setSearchQuery(query))
    // Waits, since the result of a search needn't be there right after the query is set.
    await waitFor(() => expect(names()).toEqual(found))
  })
})

describe('dropping a project', () => {
  const drop = (id: string, over: ProjectDrop['over'], projects: Project[]) => {
    const store = keep(projects)
    const moveToFolder = vi.fn()
    const setSortBy = vi.fn()
    const { updateProject } = store
    // Starts sorted by name, so that a drop has to switch to the custom order for its result to be
    // seen.
    handleProjectDragEnd(
      { active: { id }, over },
      { projects, sortBy: 'name', setSortBy, updateProject, moveToFolder },
    )
    return { store, moveToFolder, setSortBy }
  }
  const onto = (id: string) => ({ id, data: { current: { type: 'project' as const } } })
  const projects = [
    project('a', { sortOrder: 1000 }),
    project('b', { sortOrder: 2000 }),
    project('c', { sortOrder: 3000 }),
    project('other', { folderId: 'f' }),
  ]

  it('onto another of its folder puts it there and numbers the folder anew', () => {
    const { store, setSortBy } = drop('c', onto('a'), projects)
    expect(setSortBy).toHaveBeenCalledWith('custom')
    // The answer follows a, b, c, other. The new order is c, a, b, numbered 1000, 2000, 3000, so a
    // has 2000, b has 3000 and c has 1000. The project in the other folder keeps its missing
    // number.
    expect(store.read().map(({ sortOrder }) => sortOrder)).toEqual([2000, 3000, 1000, undefined])
  })

  it('onto a folder moves it, and onto a project elsewhere changes nothing', () => {
    const folder = { id: 'f', data: { current: { type: 'folder' as const } } }
    expect(drop('a', folder, projects).moveToFolder).toHaveBeenCalledWith('a', 'f')
    expect(drop('a', onto('other'), projects).store.updateProject).not.toHaveBeenCalled()
    expect(drop('a', null, projects).store.updateProject).not.toHaveBeenCalled()
  })
})

it('deletes only what was pressed twice in a row within three seconds', () => {
  vi.useFakeTimers()
  const remove = vi.fn()
  const { result } = renderHook(() => useDeleteConfirmation(remove))
  const press = (id: string) => act(() => result.current.initDelete(id))
  press('a')
  // Another project in between takes over the confirmation, so a's first press no longer counts.
  press('b')
  act(() => vi.advanceTimersByTime(2900))
  expect(result.current.deleteConfirmationId).toBe('b')
  press('b')
  expect(remove.mock.calls).toEqual([['b']])
  press('a')
  act(() => vi.advanceTimersByTime(3000))
  // The three seconds are over, so this counts as a first press again and `remove` stays at its
  // one call for b.
  press('a')
  expect(remove).toHaveBeenCalledTimes(1)
  vi.useRealTimers()
})

it('gives projects without an address one of their own', () => {
  const store = keep([
    project('1', { name: 'Shoot' }),
    project('2', { name: 'Shoot' }),
    project('3', { slug: 'x' }),
  ])
  renderHook(() => useSlugMigration({ projects: store.read(), updateProject: store.updateProject }))
  // Equal names get a number from the second one on, and an address that exists already is kept.
  expect(store.read().map(({ slug }) => slug)).toEqual(['shoot', 'shoot-1', 'x'])
})

it('waits for the first load of the projects, not for that of other records', () => {
  const tell = (event: SyncEvent, type: string) =>
    act(() => {
      syncEngine.eventTarget.dispatchEvent(new CustomEvent(event, { detail: { type } }))
    })
  // Has to be pending before the hook renders, which then starts out as syncing.
  syncEngineState.pendingInitialLoads.add('projects')
  const { result } = renderHook(useProjectsSyncStatus)
  tell(SYNC_EVENTS.SYNC_PROGRESS, 'projects')
  // Contacts finish loading here, which must neither end the wait for projects nor clear their
  // progress.
  tell(SYNC_EVENTS.INITIAL_LOAD, 'contacts')
  expect(result.current).toEqual({ isProjectsSyncing: true, projectsSyncProgress: { type: 'projects' } })
  tell(SYNC_EVENTS.INITIAL_LOAD, 'projects')
  expect(result.current).toEqual({ isProjectsSyncing: false, projectsSyncProgress: null })
})
