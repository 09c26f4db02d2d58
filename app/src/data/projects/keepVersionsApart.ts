import { timeOf } from '@/shared/utils/dates'
import { isEqual } from '@/shared/utils/difference'
import { withFields } from '@/shared/utils/shape'
import type { Project, ProjectVersion } from '@/types'
import { startsOf } from './versionNumbers'

type Sides = [mine: Project, theirs: Project]

const contentOf = ({ snapshot, snapshotRow }: ProjectVersion) => snapshot ?? snapshotRow

const isSame = (one: ProjectVersion) => (other: ProjectVersion) =>
  one.version === other.version && one.createdAt === other.createdAt

/** Two devices whose clocks are behind count on from the last version: then number and time of two versions are alike. */
const holdOther = (one: ProjectVersion, other: ProjectVersion) =>
  !!one.snapshot && !!other.snapshot && !isEqual(one.snapshot, other.snapshot)

/** What was exported last is what changes are shown against: two of them can't be one. */
function withOneBaseline([mine, theirs]: Sides): Sides {
  if (isEqual(mine.baseline, theirs.baseline)) return [mine, theirs]
  const one = mine.baseline
  const other = theirs.baseline
  const baseline = !other || (one && timeOf(one.createdAt) > timeOf(other.createdAt)) ? one : other
  return [
    { ...mine, baseline },
    { ...theirs, baseline },
  ]
}

/**
 * Somebody takes back a version that others have kept under the same number, too, which its time tells: theirs stays, and
 * with it what is counted and shown from there on.
 */
function countFromTheirs(mine: Project, theirs: Project, common: Project | undefined): Project {
  const findIn = ({ versionHistory = [] }: Project, { version }: ProjectVersion) =>
    versionHistory.find((entry) => entry.version === version)
  const isTheirs = (entry: ProjectVersion) => {
    const there = findIn(theirs, entry)
    return !findIn(mine, entry) && there && !isSame(entry)(there)
  }
  if (!common?.versionHistory?.some(isTheirs)) return mine
  const { version, versionStarts, baseline } = common
  return withFields(mine, { version, versionStarts, baseline })
}

/** Two devices have each exported a list, or set the next number: nobody has to choose, the later number holds for both. */
function nextNumber(mine: Project, theirs: Project, common: Project | undefined): number | undefined {
  const numbers = [mine, theirs].map(({ version = 1 }) => version)
  if (!common || numbers.includes(common.version ?? 1)) return undefined
  const kept = [mine, theirs].flatMap(({ versionHistory = [] }) =>
    versionHistory.map(({ version }) => version),
  )
  let next = Math.max(...numbers)
  while (kept.includes(next)) next += 1
  return next
}

/**
 * Two devices may save the same version number without knowing of each other. The one that others have seen keeps it;
 * the other gets the next, and comes after it in time too.
 */
export function keepVersionsApart(own: Project, theirs: Project, common: Project | undefined): Sides {
  const mine = countFromTheirs(own, theirs, common)
  const old = common?.versionHistory ?? []
  const others = theirs.versionHistory ?? []
  const all = [...others, ...(mine.versionHistory ?? [])]
  let last = Math.max(0, ...all.map(({ version }) => version))
  let lastTime = Math.max(0, ...all.map(({ createdAt }) => timeOf(createdAt)))
  const added: ProjectVersion[] = []
  let { baseline } = mine
  const history = mine.versionHistory?.map((entry) => {
    const taken = others.find(({ version }) => version === entry.version)
    if (!taken || old.some(isSame(entry))) return entry
    if (isSame(entry)(taken) && !(common && holdOther(entry, taken))) return entry
    const isThere = others.some((other) => isEqual(contentOf(other), contentOf(entry)))
    if (!isThere) {
      last += 1
      lastTime += 1000
      const next = { version: last, createdAt: new Date(lastTime).toISOString() }
      // What changes are shown against is this version, and not the one that has its old number.
      if (baseline?.version === entry.version && baseline.createdAt === entry.createdAt)
        baseline = { ...baseline, ...next }
      added.push({ ...entry, id: `v${last}`, ...next })
    }
    return taken
  })
  const numbered = baseline === mine.baseline ? mine : { ...mine, baseline }
  const isBaselineShared =
    !common || isEqual(numbered.baseline, common.baseline) || isEqual(theirs.baseline, common.baseline)
  const sides: Sides = isBaselineShared ? [numbered, theirs] : withOneBaseline([numbered, theirs])
  const version = added.length ? last + 1 : nextNumber(mine, theirs, common)
  if (!history && !version) return sides
  const versionHistory = history && [...history, ...added]
  const isOnBothSides = (entry: ProjectVersion) =>
    [mine, theirs].every((side) => side.versionHistory?.some(isSame(entry)))
  const takenBack = old.filter((entry) => !isOnBothSides(entry))
  const kept = [...(versionHistory ?? []), ...others].filter((entry) => !takenBack.some(isSame(entry)))
  // Numbers stand on paper: also where two devices have kept versions by turns, or one was taken back after the next.
  const versionStarts = version ? startsOf(kept, version) : {}
  const hasStarts = !!mine.versionStarts || !!theirs.versionStarts || Object.keys(versionStarts).length > 0
  const next = version && { version, ...(hasStarts && { versionStarts }) }
  return [
    { ...sides[0], ...(versionHistory && { versionHistory }), ...next },
    { ...sides[1], ...next },
  ]
}

export interface MovedVersion {
  was: number
  now: number
}

/** Versions that got another number, because others had kept one under the same. */
export function findMovedVersions(before: Project, after: Project): MovedVersion[] {
  const now = after.versionHistory ?? []
  if (!before.versionHistory || before.versionHistory === now) return []
  return before.versionHistory.flatMap((entry) => {
    const sameNumber = now.find(({ version }) => version === entry.version)
    // Others may have kept the same list under the same number: then it holds what its paper says.
    if (now.some(isSame(entry)) || (sameNumber && isEqual(contentOf(sameNumber), contentOf(entry)))) return []
    const moved = now.find(
      (other) => other.version > entry.version && isEqual(contentOf(other), contentOf(entry)),
    )
    return moved ? [{ was: entry.version, now: moved.version }] : []
  })
}
