import { isReportedCopy } from '@common/sourceLabel'
import {
  driveOfPath,
  isOutdatedCopy,
  type KnownCard,
  offloadsOfCard,
  sameFilesAs,
} from '@/core/data-management'
import type { OffloadStatus } from '@/data/data-management'
import type { CopyProgress } from '@/data/offloads'
import type { DataProjectDrive } from '@/data/records/dataProjects'
import type { Offload } from '@/data/records/offloads'
import type { SessionDrive } from '@/data/records/transferSessions'

/** How a card stands on one drive; "reported": another application says that it is whole. */
export type OnDrive = 'none' | 'busy' | 'whole' | 'reported' | 'stopped' | 'bad'

/**
 * How a card stands altogether; "one-copy" is on a single drive. "same-files": another card was still in the reader, and
 * its files were copied under this one's name.
 */
export type CardStanding =
  'open' | 'busy' | 'safe' | 'reported' | 'one-copy' | 'same-files' | 'stopped' | 'bad'

/** Whether a card has been copied at all: the next copy is that of another card. */
export const isCopied = (standing: CardStanding) =>
  standing === 'safe' || standing === 'reported' || standing === 'one-copy'

export interface CardState {
  /** The latest copy of the card. */
  offload: Offload | undefined
  standing: CardStanding
  /** The label of another card with the same files, when the standing is "same-files". */
  sameFilesAs?: string | undefined
  /** How the card stands on each drive, by the drive's handle id. */
  drives: ReadonlyMap<string, OnDrive>
  /** How many drives have all of it, read back. */
  copyCount: number
}

type NamedDrive = Pick<DataProjectDrive | SessionDrive, 'handleId' | 'label'>
type PresentDrive = NamedDrive & Partial<Pick<DataProjectDrive, 'addedAt'>>

export interface CardSources {
  /**
   * The drives of the production now, and those of its sessions, which keep the names that they had then. Of several with
   * one name the first is meant.
   */
  drives: readonly NamedDrive[]
  /** Those of them that the production has now, where it is known: a broken drive was removed. */
  present?: readonly PresentDrive[] | undefined
  /** Drives that broke or got lost, with all that was on them. */
  lost?: readonly NamedDrive[] | undefined
  offloads: readonly Offload[]
  /** Copies that this device makes or has made. */
  copies: ReadonlyMap<string, CopyProgress>
}

const fromStatus: Record<OffloadStatus, OnDrive> = {
  pending: 'busy',
  copying: 'busy',
  verifying: 'busy',
  completed: 'whole',
  cancelled: 'stopped',
  failed: 'bad',
  'verification-issue': 'bad',
}

const statusOf = ({ id, status }: Offload): OnDrive =>
  status === 'completed' && isReportedCopy(id) ? 'reported' : fromStatus[status]

/** Where systems show drives: "/Volumes/Shuttle/A001", "/media/mira/Shuttle/A001", "E:\\A001". */
const drivePlace = /^(?:\/Volumes\/|\/(?:run\/)?media\/[^/]+\/|\/mnt\/|(?=[A-Z]:))([^/\\]+)/i

/** Drives that another application has copied to, and that nobody has named here. */
function findUnnamedDrives(offloads: readonly Offload[], known: readonly NamedDrive[]): Set<string> {
  const names = offloads
    .filter(({ id }) => isReportedCopy(id))
    .flatMap((offload) => offload.destinationPaths.filter((path) => !driveOfPath(path, offload, known)))
    .flatMap((path) => drivePlace.exec(path)?.[1] ?? [])
  return new Set(names)
}

/** What a record tells of a drive. Where something failed that names no drive, none is whole. */
function recordedOn(offload: Offload, handleId: string, drives: readonly NamedDrive[]): OnDrive {
  const { destinationPaths, status, verificationIssues } = offload
  const drive = destinationPaths
    .map((path) => driveOfPath(path, offload, drives))
    .find((named) => named?.handleId === handleId)
  if (!drive) return 'none'
  const isOther =
    (status === 'verification-issue' || status === 'failed') &&
    verificationIssues.every(({ details }) => details && details !== drive.label)
  return isOther && verificationIssues.length ? 'whole' : statusOf(offload)
}

const isUnderWay = (offload: Offload, copies: CardSources['copies']) => {
  const progress = copies.get(offload.id)
  const known = progress && progress.stop !== 'elsewhere' ? progress : offload
  return fromStatus[known.status] === 'busy'
}

/** Copies that tell something of the card, the latest first. With the files of another one they do only while they run. */
function ownCopies(card: KnownCard, { offloads, copies }: CardSources): Offload[] {
  const latestFirst = offloadsOfCard(card, offloads).reverse()
  const isOwn = (offload: Offload) => sameFilesAs(offload) === undefined
  const [latest] = latestFirst
  if (latest && !isOwn(latest) && isUnderWay(latest, copies)) return [latest]
  return latestFirst.filter(isOwn)
}

/** The latest copy under a card's name that has the files of another one. Who cancelled it has seen that. */
const copyOfAnother = (card: KnownCard, offloads: readonly Offload[]) =>
  offloadsOfCard(card, offloads).findLast(
    (offload) => sameFilesAs(offload) !== undefined && offload.status !== 'cancelled',
  )

/** Where a card stands now: what this device copies knows best, then the records. */
export function cardState(card: KnownCard, sources: CardSources): CardState {
  const { drives, offloads, copies, lost = [] } = sources
  const latestFirst = ownCopies(card, sources)
  const unnamed = [...findUnnamedDrives(latestFirst, drives)].map((name) => ({ handleId: name, label: name }))
  const all = [...drives, ...lost, ...unnamed]
  const latestLast = latestFirst.toReversed()
  const standingsOn = (handleId: string) =>
    latestFirst.map((offload, index): OnDrive => {
      const state = stateOn(offload, handleId)
      if (state === 'whole' && isOutdatedCopy(offload, latestLast)) return 'bad'
      // A card is in one reader: what went on before its latest copy has stopped, on a device that can't say so any more.
      return index > 0 && state === 'busy' && !isReportedCopy(offload.id) ? 'bad' : state
    })
  const stateOn = (offload: Offload, handleId: string): OnDrive => {
    const progress = copies.get(offload.id)
    // Another window writes into the record how far it has come.
    if (!progress || progress.stop === 'elsewhere') return recordedOn(offload, handleId, drivesOf(offload))
    const live = progress.drives.find(({ root }) => root === handleId)
    if (!live) return 'none'
    const isOver = fromStatus[progress.status] !== 'busy'
    return isOver && fromStatus[live.status] === 'busy' ? 'bad' : fromStatus[live.status]
  }
  const present: readonly PresentDrive[] = sources.present ?? drives
  /** A new drive can have the name of one that was removed, by which copies tell of it. */
  const isNewerThan = (handleId: string, copy: Offload | undefined) => {
    const { addedAt } = present.find((one) => one.handleId === handleId) ?? {}
    return !!copy && !!addedAt && copy.createdAt < addedAt
  }
  const canBeMended = (handleId: string, copy: Offload | undefined) =>
    present.some((one) => one.handleId === handleId) && !isNewerThan(handleId, copy)
  const isLost = (handleId: string) => lost.some((drive) => drive.handleId === handleId)
  /** What lay on a lost drive is not on the new one with its name. */
  const drivesOf = (offload: Offload) =>
    all.filter(
      ({ handleId, label }) =>
        isLost(handleId) || !isNewerThan(handleId, offload) || lost.every((drive) => drive.label !== label),
    )
  const states = new Map<string, OnDrive>()
  for (const handleId of new Set(all.map((drive) => drive.handleId))) {
    if (isLost(handleId)) continue
    const standings = standingsOn(handleId)
    const latest = standings.findIndex((state) => state !== 'none')
    const state = standings[latest] ?? 'none'
    const counts = state === 'whole' || state === 'reported' || latest === 0
    // What once failed on a drive without a name here, or on one that was removed, matters no more after another copy.
    if (counts || canBeMended(handleId, latestFirst[latest])) states.set(handleId, state)
  }
  const another = latestFirst.length ? undefined : copyOfAnother(card, offloads)
  if (another) {
    return {
      offload: another,
      standing: 'same-files',
      sameFilesAs: sameFilesAs(another),
      drives: states,
      copyCount: 0,
    }
  }
  const [latest] = latestFirst
  // A copy that has just begun names no drive yet, and what failed before it matters no more.
  const isBusy = !!latest && isUnderWay(latest, copies)
  // Where all that it was copied to is lost, it has to be copied again.
  const isGone =
    !states.size && lost.some(({ handleId }) => standingsOn(handleId).some((state) => state !== 'none'))
  const nameOf = (id: string) => [...present, ...all].find(({ handleId }) => handleId === id)?.label ?? id
  /** Drives of one name count once: without a network two computers may each have added the same one. */
  const countOf: CountStates = (...wanted) =>
    new Set([...states].flatMap(([id, state]) => (wanted.includes(state) ? nameOf(id) : []))).size
  const standing = isBusy ? 'busy' : standingOf(isGone ? undefined : latest, countOf)
  // Copied elsewhere, to drives that nobody has named here.
  const unnamedCount = standing === 'safe' && latest ? latest.destinationPaths.length : 0
  return {
    offload: latest,
    standing,
    drives: states,
    copyCount: countOf('whole') || unnamedCount,
  }
}

type CountStates = (...wanted: OnDrive[]) => number

/** Safe only if no drive that was chosen is incomplete. */
function standingOf(offload: Offload | undefined, countOf: CountStates): CardStanding {
  if (!offload) return 'open'
  const has = (state: OnDrive) => countOf(state) > 0
  if (has('busy')) return 'busy'
  if (has('bad')) return 'bad'
  if (has('stopped')) return 'stopped'
  const copies = countOf('whole', 'reported')
  if (copies > 1) return countOf('whole') > 1 ? 'safe' : 'reported'
  if (copies === 1) return 'one-copy'
  // Copied elsewhere, to drives that nobody has named here.
  const own = statusOf(offload)
  if (own === 'whole' || own === 'reported') {
    if (offload.destinationPaths.length < 2) return 'one-copy'
    return own === 'whole' ? 'safe' : own
  }
  return own === 'none' ? 'open' : own
}
