import { nameKey } from '@/shared/utils/shape'
import type { GearItem } from '@/types'
import {
  cameraLabels,
  type GeneratedItem,
  indexRows,
  isListed,
  type RewordedRow,
  rowNames,
  type SurplusUnits,
} from './dedupeSuggestions'
import { isFree, linesOf, reasonsOf, surplusOf, type Unit, unitsOf } from './ruleRows'

export interface GearDifference {
  missing: GeneratedItem[]
  surplus: SurplusUnits[]
  reworded: RewordedRow[]
}

/** What rules want of one kind of gear, and what they put on the list before. */
interface Kind {
  listed: GeneratedItem[]
  fresh: GeneratedItem[]
  rows: GearItem[]
}

/** A cable stays when its device goes and another one needs the same: then it says so. What is missing says it itself. */
function rewordRows(
  { listed, fresh, rows }: Kind,
  missing: ReadonlyMap<GeneratedItem, unknown>,
): RewordedRow[] {
  const wanted = new Set([...listed, ...fresh].flatMap(({ notes }) => linesOf(notes)))
  return rows.flatMap((row) => {
    const reasons = reasonsOf(row)
    const valid = reasons.filter((reason) => wanted.has(reason))
    const ofOthers = new Set(rows.filter((other) => other !== row).flatMap(reasonsOf))
    const cameras = cameraLabels(row)
    const isFor = (camera: string | undefined) =>
      !cameras.length || !camera || cameras.includes(nameKey(camera))
    const found = listed
      .filter((item) => !missing.has(item) && isFor(item.cameraAssignment))
      .flatMap(({ notes }) => linesOf(notes))
      .filter((reason) => !ofOthers.has(reason))
    const notes = [...new Set([...valid, ...found])]
    const isSame = notes.length === reasons.length && valid.length === reasons.length
    return reasons.length && notes.length && !isSame
      ? [{ id: row.id, name: row.name, quantity: row.quantity, notes }]
      : []
  })
}

const eachUnit = (items: readonly GeneratedItem[]) =>
  items.flatMap((item) => Array.from({ length: item.qty }, () => item))

/** Takes the first unit out of a list that fits. */
function take(units: Unit[], fits: (unit: Unit) => boolean): Unit | undefined {
  const place = units.findIndex(fits)
  return place < 0 ? undefined : units.splice(place, 1)[0]
}

/** Answers what is too much, and notes what is missing by what was wanted. */
function compareKind(
  { listed, fresh, rows }: Kind,
  isOfPeople: (item: GeneratedItem) => boolean,
  missing: Map<GeneratedItem, GeneratedItem>,
): SurplusUnits[] {
  const notes = new Set([...listed, ...fresh].map((item) => item.notes))
  // What stays whatever happens serves first, and what can leave is left over.
  const held = rows.flatMap(unitsOf).sort((a, b) => +isFree(a) - +isFree(b))
  const reasons = new Set(rows.flatMap(reasonsOf))
  // Who has the gear keeps it: what is missing belongs to whoever came in last.
  const late = eachUnit(listed.toSorted((a, b) => +reasons.has(b.notes) - +reasons.has(a.notes))).filter(
    (item) => !take(held, ({ camera }) => camera === nameKey(item.cameraAssignment)),
  )
  for (const item of late) {
    if (!take(held, () => true) && !isOfPeople(item))
      missing.set(item, { ...item, qty: (missing.get(item)?.qty ?? 0) + 1 })
  }

  // A camera that the list knows nothing of yet takes over what another one left behind.
  for (const item of fresh) {
    const replaced: Unit[] = []
    let qty = item.qty
    for (let unit = 0; unit < item.qty; unit++) {
      const isLeft = ({ camera, origin }: Unit) => !camera && origin !== 'removed'
      const taken = take(held, (candidate) => isLeft(candidate) && isFree(candidate)) ?? take(held, isLeft)
      const other = taken ?? take(held, isFree)
      if (other && isFree(other)) replaced.push(other)
      else if (other) qty--
    }
    if (qty > 0) {
      missing.set(item, {
        ...item,
        qty,
        ...(replaced.length && { replaces: surplusOf(replaced, notes) }),
      })
    }
  }
  return surplusOf(
    held.filter(({ origin }) => origin === 'rule'),
    notes,
  )
}

/**
 * The difference between what rules want and what they added before. `listed` is what they want and the list has, `fresh`
 * what it lacks. Of gear that a person entered there are as many as that person meant.
 */
export function compareUnits(
  fresh: readonly GeneratedItem[],
  listed: readonly GeneratedItem[],
  rows: readonly GearItem[],
): GearDifference {
  const ofPeople = indexRows(rows.filter(({ addedByRuleId }) => !addedByRuleId))
  const kinds = new Map<string, Kind>()
  const kindOf = (name: string) => {
    const kind = kinds.get(name) ?? { listed: [], fresh: [], rows: [] }
    kinds.set(name, kind)
    return kind
  }
  for (const item of fresh) kindOf(nameKey(item.name)).fresh.push(item)
  for (const item of listed) kindOf(nameKey(item.name)).listed.push(item)
  for (const row of rows) {
    if (!row.addedByRuleId) continue
    // A renamed row still is the gear that the rule asked for.
    const names = [...rowNames(row)].reverse()
    kindOf(names.find((name) => kinds.has(name)) ?? names[0] ?? '').rows.push(row)
  }
  const missing = new Map<GeneratedItem, GeneratedItem>()
  const surplus = [...kinds.values()].flatMap((kind) =>
    compareKind(kind, (item) => isListed(item, ofPeople), missing),
  )
  return {
    missing: [...fresh, ...listed].flatMap((item) => missing.get(item) ?? []),
    surplus,
    reworded: [...kinds.values()].flatMap((kind) => rewordRows(kind, missing)),
  }
}
