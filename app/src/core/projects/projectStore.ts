import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import { nowIso } from '@/shared/utils/plain'
import type { Category, GearItem, Project } from '@/types'
import { getAppState, useAppState, writeAppState } from '../state'
import { copyProject, newProject } from './newProject'
import { applyChange, emptyHistory, type History, type HistoryEntry, record } from './projectHistory'

export interface ProjectWriteOptions {
  /** Writes that no person made (mirrors, sync of generated rows) are no undo steps. */
  skipHistory?: boolean
  /** What the undo toast calls this step, already translated. */
  actionDescription?: string
  /** Edits with the same key within a second become one undo step. */
  historyKey?: string
  received?: boolean
  /** For changes of where a project stands, not of what it holds: it does not count as edited. */
  keepLastEdited?: boolean
}

type Updater<T> = (current: T) => T

const history = createStore<History>(() => emptyHistory())

export const findProject = (id: string): Project | undefined =>
  getAppState().projects.find((project) => project.id === id)

/** Puts changed projects in place: a null payload removes one. */
function write(id: string, project: Project | null, received = false): void {
  writeAppState(
    (state) => {
      const index = state.projects.findIndex((other) => other.id === id)
      const projects = state.projects.slice()
      if (!project) projects.splice(index, index < 0 ? 0 : 1)
      else if (index < 0) projects.push(project)
      else projects[index] = project
      return { ...state, projects }
    },
    [{ type: 'projects', id, payload: project }],
    { received },
  )
}

/** Stores a new project; what the draft leaves out gets its defaults. */
export function createProject(draft: Partial<Project> = {}): Project {
  const created = { ...newProject(draft, getAppState().projects), lastEdited: nowIso() }
  write(created.id, created)
  return created
}

/** Applies a copy-on-write updater; answers the project as it is afterwards. */
export function updateProject(
  id: string,
  updater: Updater<Project>,
  options: ProjectWriteOptions = {},
): Project | undefined {
  const { skipHistory = false, actionDescription = '', received = false, keepLastEdited = received } = options
  const before = findProject(id)
  if (!before) return undefined
  const updated = updater(before)
  if (updated === before) return before
  const after = keepLastEdited ? updated : { ...updated, lastEdited: nowIso() }
  write(id, after, received)
  if (!skipHistory && !received) {
    const entry: HistoryEntry = { projectId: id, description: actionDescription, before, after }
    // Read after the updater ran: `updateItem` knows its key only then.
    const key = options.historyKey ?? null
    history.setState((current) => record(current, entry, key, Date.now()))
  }
  return after
}

const replaceById = <T extends { id: string }>(list: T[], id: string, updater: Updater<T>): T[] => {
  const index = list.findIndex((entry) => entry.id === id)
  const current = list[index]
  if (!current) return list
  const next = updater(current)
  return next === current ? list : list.with(index, next)
}

/** Changes a category of the permanent or the temporary gear. */
export function updateCategory(
  projectId: string,
  categoryId: string,
  updater: Updater<Category>,
  options?: ProjectWriteOptions,
): void {
  updateProject(
    projectId,
    (project) => {
      const categories = replaceById(project.categories, categoryId, updater)
      const temporaryGear = replaceById(project.temporaryGear, categoryId, updater)
      return categories === project.categories && temporaryGear === project.temporaryGear
        ? project
        : { ...project, categories, temporaryGear }
    },
    options,
  )
}

export function updateItem(
  projectId: string,
  categoryId: string,
  itemId: string,
  updater: Updater<GearItem>,
  options: ProjectWriteOptions = {},
): void {
  let historyKey = options.historyKey
  updateCategory(
    projectId,
    categoryId,
    (category) => {
      const items = replaceById(category.items, itemId, (item) => {
        const next = updater(item)
        const fields = Object.keys(next).filter((field) => next[field] !== item[field])
        historyKey ??= `${itemId}:${fields.join()}`
        return next
      })
      return items === category.items ? category : { ...category, items }
    },
    {
      ...options,
      get historyKey() {
        return historyKey
      },
    },
  )
}

export const moveToFolder = (id: string, folderId: string | null): void => {
  updateProject(id, (project) => ({ ...project, folderId }), { skipHistory: true, keepLastEdited: true })
}

/** Stores a copy with its own ids, without versions or export marks. */
export function duplicateProject(id: string, name: string, slug?: string): Project | undefined {
  const source = findProject(id)
  return source && createProject({ ...copyProject(source), name, slug })
}

export const archiveProject = (id: string, archived = true): void => {
  updateProject(id, (project) => ({ ...project, archived }), { skipHistory: true })
}

/** Moves a project to the trash. */
export const deleteProject = (id: string): void => {
  updateProject(id, (project) => ({ ...project, deletedAt: nowIso() }), { skipHistory: true })
}

/** Takes a project out of the trash or the archive. */
export const restoreProject = (id: string): void => {
  updateProject(id, (project) => ({ ...project, deletedAt: null, archived: false }), { skipHistory: true })
}

export const deletePermanently = (id: string): void => {
  if (findProject(id)) write(id, null)
}

function step(from: 'past' | 'future'): HistoryEntry | null {
  const current = history.getState()
  const entry = current[from].at(-1)
  const project = entry && findProject(entry.projectId)
  if (!entry || !project) return null
  const restored =
    from === 'past'
      ? applyChange(project, entry.after, entry.before)
      : applyChange(project, entry.before, entry.after)
  write(entry.projectId, { ...restored, lastEdited: nowIso() })
  const to = from === 'past' ? 'future' : 'past'
  history.setState({
    [from]: current[from].slice(0, -1),
    [to]: [...current[to], entry],
    lastKey: null,
  } as Partial<History>)
  return entry
}

/** Answers the step that was undone, or null. */
export const undo = (): HistoryEntry | null => step('past')
export const redo = (): HistoryEntry | null => step('future')
export const canUndo = (): boolean => history.getState().past.length > 0
export const canRedo = (): boolean => history.getState().future.length > 0

/** Called when a project is opened or left: the history belongs to the open project and this session. */
export const openHistory = (projectId: string | null): void => {
  if (history.getState().projectId !== projectId) history.setState(emptyHistory(projectId), true)
}

export const useCanUndo = (): boolean => useStore(history, ({ past }) => past.length > 0)
export const useCanRedo = (): boolean => useStore(history, ({ future }) => future.length > 0)

export const useProject = (id: string | undefined): Project | undefined =>
  useAppState((state) => state.projects.find((project) => project.id === id))

/** Projects are frozen: the rows that were indexed for one hold as long as the project itself. */
const itemsById = new WeakMap<Project, ReadonlyMap<string, GearItem>>()

function itemsOf(project: Project): ReadonlyMap<string, GearItem> {
  let items = itemsById.get(project)
  if (!items) {
    const all = [...project.categories, ...project.temporaryGear].flatMap((category) => category.items)
    items = new Map(all.map((item) => [item.id, item]))
    itemsById.set(project, items)
  }
  return items
}

/** Reads one row wherever it stands; other rows' edits do not render it again. */
export const useGearItem = (projectId: string, itemId: string): GearItem | undefined =>
  useAppState(({ projects }) => {
    const project = projects.find(({ id }) => id === projectId)
    return project && itemsOf(project).get(itemId)
  })
