import type { ReturnCondition } from '@/data/records/checklistTemplates'
import type { ReturnItem, ReturnList } from '@/data/records/project-sections/returnLists'
import { appStorage } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'
import { isRecord, nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'

export type ReturnListKind = 'owned' | 'rental'
export const returnListKinds: readonly ReturnListKind[] = ['owned', 'rental']

const starts = { owned: 'return-checklist-', rental: 'rental-return-checklist-' }
const keyOf = (kind: ReturnListKind, projectId: string) => starts[kind] + projectId

const listeners = new Set<() => void>()
let changes = 0
const tell = () => {
  changes += 1
  for (const listener of listeners) listener()
}

/** How often lists have changed: reading those of all projects at every render would take too long. */
export const countReturnListChanges = (): number => changes

/** The last text read and what it says: screens compare lists by identity. */
const known = new Map<string, { text: string; list: ReturnList | null }>()

function readText(text: string): ReturnList | null {
  try {
    const stored: unknown = JSON.parse(text)
    if (!isRecord(stored)) return null
    const items = Array.isArray(stored.items) ? stored.items : []
    return { ...stored, items: items.filter((item) => isRecord(item) && typeof item.id === 'string') }
  } catch {
    return null
  }
}

// Earlier versions kept the lists of a project here, on one device. They move into the project at the next start.

/** Null where nothing readable is stored. */
export function readReturnList(kind: ReturnListKind, projectId: string): ReturnList | null {
  const key = keyOf(kind, projectId)
  const text = appStorage.get(key)
  if (text === null) return null
  const last = known.get(key)
  if (last?.text === text) return last.list
  const list = readText(text)
  known.set(key, { text, list })
  return list
}

/** What came back of a project: what it says itself, else what this device has ticked off with an earlier version. */
export const returnListOf = (
  project: Pick<Project, 'id' | 'returnLists'>,
  kind: ReturnListKind,
): ReturnList | null => project.returnLists?.[kind] ?? readReturnList(kind, project.id)

/**
 * The project with what lies on this device. Where another device was first, only rows that it hasn't ticked off come along,
 * and nothing that is closed opens again.
 */
export function withStoredReturns(project: Project): Project {
  const returnLists = { ...project.returnLists }
  for (const kind of returnListKinds) {
    const stored = readReturnList(kind, project.id)
    if (!stored) continue
    const known = returnLists[kind]
    const ticked = new Set(known?.items.map(({ id }) => id))
    returnLists[kind] = known
      ? { ...stored, ...known, items: [...known.items, ...stored.items.filter(({ id }) => !ticked.has(id))] }
      : stored
  }
  return Object.keys(returnLists).length ? { ...project, returnLists } : project
}

/** Answers whether it is stored: a full device may refuse. */
export function writeReturnList(kind: ReturnListKind, projectId: string, list: ReturnList): boolean {
  const isStored = appStorage.set(keyOf(kind, projectId), JSON.stringify(list))
  tell()
  return isStored
}

export function removeReturnLists(projectId: string): void {
  for (const kind of returnListKinds) appStorage.remove(keyOf(kind, projectId))
  tell()
}

/** Hears of changes in this and in other windows. */
export function subscribeToReturnLists(listener: () => void): () => void {
  const follow = ({ key }: StorageEvent) => {
    if (
      key === null ||
      returnListKinds.some((kind) => key.startsWith(storageNames.localPrefix + starts[kind]))
    ) {
      changes += 1
      listener()
    }
  }
  listeners.add(listener)
  window.addEventListener('storage', follow)
  return () => {
    listeners.delete(listener)
    window.removeEventListener('storage', follow)
  }
}

const emptyList: ReturnList = { items: [] }

export function setReturnCondition(
  list: ReturnList | null,
  id: string,
  condition?: ReturnCondition,
  row?: ReturnItem['row'],
  count?: number,
): ReturnList {
  const { items, ...rest } = list ?? emptyList
  const item = items.find((entry) => entry.id === id)
  const notedAt = item?.condition === condition ? item?.notedAt : nowIso()
  const noted = { id, condition, notedAt, count, ...(condition === 'missing' && row && { row }) }
  return {
    ...rest,
    items: item ? items.map((entry) => (entry === item ? { ...entry, ...noted } : entry)) : [...items, noted],
  }
}

/** Notes that these losses are put down for an invoice, or are so no more. */
export const setInvoiced = (
  list: ReturnList | null,
  ids: ReadonlySet<string>,
  invoicedAt: string | undefined,
): ReturnList => {
  const { items, ...rest } = list ?? emptyList
  return { ...rest, items: items.map((item) => (ids.has(item.id) ? { ...item, invoicedAt } : item)) }
}

export const finalizeReturn = (list: ReturnList | null, user?: string): ReturnList => ({
  ...(list ?? emptyList),
  isFinalized: true,
  finalizedAt: nowIso(),
  finalizedBy: user,
})

/** Opens a return again: nothing counts as missing until it is finalised once more. */
export function reopenReturn(list: ReturnList | null): ReturnList {
  const { isFinalized, finalizedAt, finalizedBy, ...rest } = list ?? emptyList
  return rest
}

/** What came back of a project, as a backup takes it along. */
export function readReturnLists(projectId: string): object | null {
  const lists = returnListKinds.flatMap((kind) => {
    const list = readReturnList(kind, projectId)
    return list ? [[kind, list] as const] : []
  })
  return lists.length ? Object.fromEntries(lists) : null
}

/** Puts back what a backup brought. What this device has ticked off itself stays, unless it is to be replaced. */
export function restoreReturnLists(projectId: string, stored: unknown, { replaces = false } = {}): void {
  for (const kind of returnListKinds) {
    const list = isRecord(stored) ? stored[kind] : null
    if (isRecord(list) && Array.isArray(list.items) && (replaces || !readReturnList(kind, projectId)))
      writeReturnList(kind, projectId, list as unknown as ReturnList)
  }
}
