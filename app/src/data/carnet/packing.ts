import { computeDeclaredTotals } from '@/data/projects'
import type { Logistics, PackedCase } from '@/data/records/project-sections/logistics'
import type { GearItem } from '@/types'
import type { CarnetRow } from './carnetRows'

export interface CaseContents {
  id: string
  row: CarnetRow
  contents: CarnetRow[]
}

/** The cases of a list with what is packed in them. Rows that are gone by now are ignored. */
export function packedCases(cases: readonly PackedCase[], rows: readonly CarnetRow[]): CaseContents[] {
  const byId = new Map(rows.map((row) => [row.id, row]))
  const stored = new Map(cases.map((entry) => [entry.id, entry.contentIds ?? []]))
  // Two people may each have packed the same thing, into different cases: it lies in one.
  const packed = new Set<string>()
  return rows.flatMap((row) => {
    const contentIds = stored.get(row.id)
    if (!row.isCase && !contentIds) return []
    const own = (contentIds ?? []).filter((id) => id !== row.id && !packed.has(id))
    for (const id of own) packed.add(id)
    return { id: row.id, row, contents: own.flatMap((id) => byId.get(id) ?? []) }
  })
}

/** What a case weighs and is worth with all that lies in it; what stays at home doesn't count. */
export function totalsOfCase({ id, row, contents }: CaseContents, logistics: Logistics) {
  const items = [row, ...contents] as GearItem[]
  // What travels has its weight already: no device has to be looked up.
  return computeDeclaredTotals({ categories: [{ id, name: '', items }], logistics }, [])
}

/** Puts these rows into this case alone; without a case they are loose again. */
export function packInto(logistics: Logistics, caseId: string | null, ids: readonly string[]): Logistics {
  const moved = new Set(ids.filter((id) => id !== caseId))
  const cases = logistics.cases.map((entry) => ({
    ...entry,
    contentIds: (entry.contentIds ?? []).filter((id) => !moved.has(id)),
  }))
  if (caseId === null) return { ...logistics, cases }
  const place = cases.findIndex(({ id }) => id === caseId)
  const target = cases[place] ?? { id: caseId, contentIds: [] }
  const packed = { ...target, contentIds: [...target.contentIds, ...moved] }
  return { ...logistics, cases: place < 0 ? [...cases, packed] : cases.with(place, packed) }
}
