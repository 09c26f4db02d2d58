import { stripChecklistSnapshot } from '@/data/projects/checklistSnapshot'
import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { sheetsOfCopy } from '../call-sheets/sheetsOfCopy'
import { documentsOfCopy } from '../documents/documentPaths'
import type { ProjectChecklists } from '../records/project-sections/checklists'

const isReference = (field: string) => field === 'id' || /(?:Id|_id)s?$/.test(field)

/** Puts new ids wherever a field refers to an old one; other texts may look like an id and stay. */
export function replaceIds(value: unknown, ids: ReadonlyMap<string, string>, refers = false): unknown {
  if (typeof value === 'string') return refers ? (ids.get(value) ?? value) : value
  if (Array.isArray(value)) return value.map((entry) => replaceIds(entry, ids, refers))
  if (!isRecord(value)) return value
  return Object.fromEntries(
    Object.entries(value).map(([field, entry]) => [field, replaceIds(entry, ids, isReference(field))]),
  )
}

/**
 * A copy without versions and export marks, whose rows and packages refer to each other. `ids` are the new ones of what
 * stands beside the project, and get those of its rows.
 */
export function copyProject(
  source: Project,
  ids = new Map<string, string>(),
  newId: (old: string) => string = generateId,
): Partial<Project> {
  // Fields of the owner and of the past stay behind: a copy belongs to whoever makes it.
  const {
    ownerUid,
    versionHistory,
    versionStarts,
    returnLists,
    houseOrders,
    pickupLists,
    baseline,
    lastExportedAt,
    lastExportedVersion,
    syncRev,
    deletedAt,
    slug,
    ...rest
  } = source
  const { cameraPackages = [], temporaryCameraPackages = [] } = source.settings ?? {}
  const categories = [...source.categories, ...source.temporaryGear]
  const owned: { id?: unknown }[] = [
    source,
    ...cameraPackages,
    ...temporaryCameraPackages,
    ...categories,
    ...categories.flatMap(({ items }) => items),
  ]
  for (const { id } of owned) {
    if (!ids.has(id as string)) ids.set(id as string, newId(id as string))
  }
  const copy = replaceIds(rest, ids) as Project
  const checklists = stripChecklistSnapshot(copy.checklists)
  return {
    ...copy,
    // Timesheets write their gear into the project that they belong to, and only there it can be removed.
    temporaryGear: copy.temporaryGear.filter(({ isFromTimeTracking }) => !isFromTimeTracking),
    ...(source.documents && { documents: documentsOfCopy(source.documents, source.id, copy.id) }),
    ...(copy.callSheets && { callSheets: sheetsOfCopy(copy.callSheets) }),
    ...(checklists && { checklists: checklists as ProjectChecklists }),
    hiddenTabs: source.hiddenTabs ?? [],
    addedTabs: source.addedTabs ?? [],
    version: 1,
    versionHistory: [],
    archived: false,
  }
}
