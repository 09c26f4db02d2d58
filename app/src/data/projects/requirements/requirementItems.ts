import { isRecord, ownValue } from '@/shared/utils/plain'
import { trimmedText } from '@/shared/utils/shape'

/** Gear that a choice implies, before it becomes a row. */
export interface RequiredItem {
  name: string
  qty: number
  category: string
  notes: string
}

/** The requirements of one package or project, as far as they become rows. */
export interface RequirementContext {
  lenses?: readonly unknown[]
  /** Lens records; they come before `lenses`. */
  lensesDetailed?: readonly unknown[]
  filters?: readonly unknown[]
  storageMedia?: readonly unknown[]
  /** Names of motors, controllers, hand units and distance sensors. */
  lensControl?: readonly unknown[]
}

/** What the notes say where a person wrote none. */
export const requirementNote = 'Project Requirement'
export const packageNote = 'Camera Package'

const joined = (...parts: unknown[]) => parts.map(trimmedText).filter(Boolean).join(' ')

const lensControlTables = ['motors', 'controllers', 'handUnits', 'distance']

export function buildLensControlItems(
  { lensControl = [] }: RequirementContext,
  catalog?: unknown,
): RequiredItem[] {
  const tables = ownValue(catalog, 'fiz')
  return lensControl
    .map(trimmedText)
    .filter(Boolean)
    .map((name) => {
      const table = lensControlTables.find((key) => isRecord(ownValue(ownValue(tables, key), name)))
      const device = table && ownValue(ownValue(tables, table), name)
      return {
        name: trimmedText(ownValue(device, 'name')) || name,
        qty: 1,
        category: 'FIZ',
        notes: packageNote,
      }
    })
}

/** The grades of a filter, which are kept in one text: "0.6, 0.9". */
export const gradesOf = (grade: unknown): string[] =>
  trimmedText(grade)
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean)

/** One item for each grade of a filter, named by size, type and grade: "4x5.65 ND 0.6". */
export function buildFilterItems({ filters = [] }: RequirementContext): RequiredItem[] {
  return filters.filter(isRecord).flatMap(({ size, type, grade, notes }) => {
    const grades = gradesOf(grade)
    const item = { qty: 1, category: 'Mattebox + Filter' }
    if (grades.length) {
      return grades.map((part) => ({
        ...item,
        name: joined(size, type, part),
        notes: trimmedText(notes) || requirementNote,
      }))
    }
    return trimmedText(type)
      ? [{ ...item, name: joined(size, type), notes: typeof notes === 'string' ? notes : requirementNote }]
      : []
  })
}

export function buildMediaItems({ storageMedia = [] }: RequirementContext): RequiredItem[] {
  return storageMedia.filter(isRecord).flatMap(({ brandCapacity, mediaType, quantity, notes }) => {
    const name = joined(brandCapacity, mediaType)
    if (!name) return []
    return [
      {
        name,
        qty: Math.max(1, Number.parseInt(String(quantity), 10) || 1),
        category: 'Media',
        notes: typeof notes === 'string' ? notes : requirementNote,
      },
    ]
  })
}

export function buildLensItems({ lenses = [], lensesDetailed = [] }: RequirementContext): RequiredItem[] {
  return (lensesDetailed.length ? lensesDetailed : lenses).flatMap((lens) => {
    const record = isRecord(lens) ? lens : {}
    const name = trimmedText(lens) || trimmedText(record.name) || joined(record.manufacturer, record.series)
    if (!name || name === '[object Object]') return []
    const set = trimmedText(record.set_name)
    const notes = trimmedText(record.notes) || (set ? `Set: ${set}` : requirementNote)
    return [{ name, qty: 1, category: 'Lenses', notes }]
  })
}
