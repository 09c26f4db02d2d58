import { type Changes, isTyped } from '@/data/changes'
import type { RecordKind } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { readPlace } from '@/data/sync/conflicts/places'
import type { Translate } from '@/i18n'
import { type Difference, differenceOf } from '@/shared/utils/difference'
import { conflictPathLabel } from './placeWords'
import { nameOf } from './recordWords'

/** The way to the one thing that a person has changed, or to what holds all of it. */
function pathOf(kind: RecordKind | undefined, { within = {}, placed = [] }: Difference): string[] {
  const typed = Object.entries(within).filter(([field, part]) => isTyped(kind, { within: { [field]: part } }))
  const [only] = typed
  if (only && typed.length === 1) return [only[0], ...pathOf(kind, only[1])]
  const [moved] = typed.length || placed.length > 1 ? [] : placed
  return moved ? [moved[0]] : []
}

/** What a step has changed that has no name of its own, as in "V-Mount 150 Wh, quantity". */
export function stepWords(t: Translate, changes: Changes): string {
  for (const { key, before, after } of changes) {
    const kind = recordKinds.get(key)
    const difference = differenceOf(before, after)
    if (!difference || !isTyped(kind, difference)) continue
    const path = before && after ? pathOf(kind, difference) : []
    const record = after && readPlace(after, path) !== undefined ? after : before // a removed row has its name there
    if (!record || !path.length) return nameOf(record)
    return conflictPathLabel(t, { record }, path, readPlace(record, path)).title
  }
  return ''
}
