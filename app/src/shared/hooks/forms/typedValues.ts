import { type Collision, merge, sharedLines } from '@/data/changes'
import { withPlace } from '@/data/sync/conflicts/places'
import { type Difference, differenceOf, isEqual } from '@/shared/utils/difference'

/** What somebody has typed in a form over a record that others may change meanwhile. */
export interface Typed<Values> {
  /** The record as the form knows it; null where the form has to look again. */
  record: Values | null
  /** What the typing builds on: how the fields were when it began, or when they were last saved. */
  before: Values
  after: Values
  /** Fields in which somebody is typing: no text jumps under their hands, so these follow the record only later. */
  held: ReadonlySet<keyof Values>
}

const none: ReadonlySet<never> = new Set()

/** Lays what was typed over the record as it is by now. Where others have written too, what it began with stays known. */
export function layOver<Values extends object>(record: Values, difference: Difference | null): Typed<Values> {
  const collisions: Collision[] = []
  const after = merge(record, difference, (collision) => {
    collisions.push(collision)
    return collision.wanted
  })
  const before = collisions.reduce((values, { path, was }) => withPlace(values, path, was), record)
  return { record, before, after, held: none }
}

/** `hasGivenWay` says whether a saved text was overtaken by that of another device in the same moment. */
export function follow<Values extends object>(
  typed: Typed<Values>,
  record: Values,
  hasGivenWay: (field: string, mine: unknown, current: unknown) => boolean,
): Typed<Values> {
  const next = layOver(record, differenceOf(typed.before, typed.after))
  const before = { ...next.before }
  const after = { ...next.after }
  for (const field of Object.keys(typed.after) as (keyof Values & string)[]) {
    const mine = typed.after[field]
    const current = record[field]
    if (isEqual(mine, current) || !isEqual(mine, typed.before[field])) continue
    if (typeof mine === 'string' && typeof current === 'string' && hasGivenWay(field, mine, current)) {
      after[field] = mine
      before[field] = sharedLines(mine, current) as Values[typeof field]
    } else if (typed.held.has(field)) {
      after[field] = mine
      before[field] = mine
    }
  }
  return { record, before, after, held: typed.held }
}

/** Notes what was saved: whatever somebody has typed since builds on it. */
export const noteSaved = <Values extends object>(
  typed: Typed<Values>,
  saved: Difference | null,
): Typed<Values> => ({ ...typed, before: merge(typed.before, saved) })

/** Nobody types any more: the fields show what the record says. */
export const letGo = <Values extends object>(typed: Typed<Values>): Typed<Values> =>
  typed.held.size ? { ...typed, record: null, held: none } : typed
