import { dayMs } from '@common/wallTime'
import { getSetting, setSetting } from '@/shared/services/settings'
import { isRecord } from '@/shared/utils/plain'
import { normalizeSearchText } from '@/shared/utils/searchUtils'
import type { SearchHit } from './recordIndex'

/** How often something was used: each time is a point, and points halve within a month. */
interface Use {
  points: number
  /** Milliseconds since the epoch. */
  at: number
}

const settingKey = 'searchUse'
const mostKept = 100
const halfLife = 30 * dayMs
/** From so many points on, something is used often: after three times within two weeks, as the first ones fade. */
const often = 2.5
/** What fits better is further ahead than that by its words alone, and so stays above. */
const mostPoints = 10

function readUses(): Map<string, Use> {
  const saved = getSetting<unknown>(settingKey, {})
  const uses = new Map<string, Use>()
  for (const [id, use] of isRecord(saved) ? Object.entries(saved) : []) {
    if (isRecord(use) && typeof use.points === 'number' && typeof use.at === 'number')
      uses.set(id, { points: use.points, at: use.at })
  }
  return uses
}

function writeUses(uses: Map<string, Use>): void {
  const latest = [...uses].sort(([, a], [, b]) => b.at - a.at).slice(0, mostKept)
  setSetting(settingKey, latest.length ? Object.fromEntries(latest) : null)
}

const pointsOf = (use: Use | undefined, now = Date.now()): number =>
  use ? use.points * 0.5 ** (Math.max(0, now - use.at) / halfLife) : 0

/**
 * How many points results get for having been opened. Whoever types a whole name means that thing: it stays above all that
 * is opened more often.
 */
function readBoost(terms: readonly string[]): (id: string, name: string) => number {
  const uses = readUses()
  const query = terms.join(' ')
  const isNamed = (name: string) => name.length <= query.length && normalizeSearchText(name) === query
  return (id, name) =>
    uses.size ? Math.min(mostPoints, pointsOf(uses.get(id))) + (isNamed(name) ? mostPoints : 0) : 0
}

/** Lifts what somebody opens often above what fits equally well. All of it stays on this device. */
export const personalRanker = {
  /** Counts that a result was opened, by the id of its hit, or that a search led somewhere. */
  noteUse(id: string): void {
    const uses = readUses()
    const now = Date.now()
    uses.set(id, { points: pointsOf(uses.get(id), now) + 1, at: now })
    writeUses(uses)
  },
  readOften: (): ReadonlySet<string> =>
    new Set([...readUses()].filter(([, use]) => pointsOf(use) >= often).map(([id]) => id)),
  readBoost,
  rank(hits: readonly SearchHit[], terms: readonly string[]): readonly SearchHit[] {
    const uses = readUses()
    if (!hits.some(({ id }) => uses.has(id))) return hits
    const boost = readBoost(terms)
    const scores = new Map(hits.map((hit) => [hit, hit.score + boost(hit.id, hit.result.name)]))
    return hits.toSorted(
      (a, b) => Number(a.isOnlyRange) - Number(b.isOnlyRange) || (scores.get(b) ?? 0) - (scores.get(a) ?? 0),
    )
  },
  hasUses: (): boolean => readUses().size > 0,
  /** Forgets one use, or all of them. */
  forget(id?: string): void {
    const uses = readUses()
    if (id === undefined) uses.clear()
    else uses.delete(id)
    writeUses(uses)
  },
}
