import { dayMs } from '@common/wallTime'
import { isDesktopCopySupported, isInDesktopShell } from '@/data/desktopShell'
import { reportError } from '@/shared/services/logger'
import { holdPage } from '@/shared/services/longWork'
import { checkFsAccessSupport } from '../copy/checkFsAccessSupport'
import { createCopyState } from '../copy/copyState'
import type {
  CardSurvey,
  CollisionReport,
  CopyJob,
  CopyOptions,
  CopyProgress,
  CopyProvider,
  PlannedCopy,
  ProblemKind,
  RunningCopy,
} from '../copy/copyTypes'
import { foldPath } from '../copy/enumerateFiles'
import { settleStatus } from '../copy/finishCopy'
import { browserCopies } from './browserCopies'
import { copyJournal, forgetJournal, listJournals } from './copyJournal'
import { desktopCopies, pathOf } from './desktopCopies'

type Copies = ReadonlyMap<string, CopyProgress>

/** How long a copy can go on, be read back again, or tell its card from another. The hash lists on the drives stay. */
export const longestKeptMs = 30 * dayMs

const listeners = new Set<(changed: CopyProgress | null) => void>()
const running = new Map<string, RunningCopy & { settled: Promise<void> }>()
const jobs = new Map<string, CopyJob>()
let copies: Copies = new Map()

/** How the copies of this device stand, by the ids of their offloads: those that run, and earlier ones. */
export const getCopies = (): Copies => copies

/** Listens to all copies; the listener also hears which one has changed. */
export function subscribeToCopies(listener: (changed: CopyProgress | null) => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

function show(progress: CopyProgress) {
  copies = new Map(copies).set(progress.id, progress)
  for (const listener of listeners) listener(progress)
}

const isUnderWay = ({ status }: CopyProgress) =>
  status === 'pending' || status === 'copying' || status === 'verifying'

async function findProvider(sourceRoot: string): Promise<CopyProvider> {
  if ((await isDesktopCopySupported()) && (await pathOf(sourceRoot))) return desktopCopies
  if (isInDesktopShell() && !checkFsAccessSupport().supported)
    throw new Error('startCopy: the Mac app is out of date for this feature — please update Kelvora.')
  return browserCopies
}

/**
 * Copies a card, or goes on with a copy that stopped. Call it right after a click: the browser may have to ask for the
 * folders. It answers once the copy has begun; `getCopies` tells the rest.
 */
export async function startCopy(job: CopyJob, options: CopyOptions = {}): Promise<void> {
  if (!job.sourceRoot) throw new Error('startCopy: job.sourceRoot is required')
  if (!job.destinations?.length) throw new Error('startCopy: at least one destination is required')
  const earlier = running.get(job.id)
  const shown = copies.get(job.id)
  if (shown && isUnderWay(shown)) return
  await earlier?.settled // An earlier copy of the card has told its end a moment ago.
  const provider = await findProvider(job.sourceRoot)
  const release = holdPage()
  const before = copies.get(job.id)
  show({ ...(before ?? createCopyState(job).snapshot()), status: 'pending', stop: null })
  // What a worker told last can arrive after its end, and the copy would seem to go on for ever.
  let hasEnded = false
  const follow = (progress: CopyProgress) => {
    if (!hasEnded) show(progress)
  }
  const end = (progress: CopyProgress) => {
    hasEnded = true
    show(progress)
  }
  try {
    const copy = await provider.start(job, follow, options)
    const settled = copy.ended
      .then(end, (error: unknown) => {
        reportError({ message: 'A copy broke off', error, source: 'cardCopies' })
        const last = copies.get(job.id) ?? createCopyState(job).snapshot()
        end({ ...last, status: 'failed', stop: 'failed' })
      })
      .finally(() => {
        running.delete(job.id)
        release()
      })
    running.set(job.id, { ...copy, settled })
    jobs.set(job.id, job)
  } catch (error) {
    release()
    show({ ...(before ?? createCopyState(job).snapshot()), status: 'failed', stop: 'failed' })
    throw error
  }
}

export const pauseCopy = (id: string): void => running.get(id)?.pause()
export const resumeCopy = (id: string): void => running.get(id)?.resume()
/** Whole files stay on the drives. */
export const cancelCopy = (id: string): void => running.get(id)?.cancel()

/** Goes on after whatever stopped it, and tries again what failed. */
export async function continueCopy(id: string, options?: CopyOptions): Promise<void> {
  const job = jobs.get(id)
  if (job) await startCopy(job, options)
}

/** "Plug in again and verify": tells by `awaits` of each drive what to do. */
export const rereadCopies = (id: string, when: NonNullable<CopyOptions['rereads']> = 'after-unplug') =>
  continueCopy(id, { rereads: when })

/** Notes files of a copy that are no longer on a drive as they were written there. The copy can mend them from the card. */
export async function noteDamage(
  id: string,
  root: string,
  damaged: ReadonlyMap<string, ProblemKind>,
): Promise<void> {
  const job = jobs.get(id)
  const known = await copyJournal.read(id)
  if (!job || !known || running.has(id)) return
  const state = createCopyState(job, known.copy.startedAt)
  state.takeUp(known)
  const files = known.copy.files.filter(({ path }) => damaged.has(path))
  for (const file of files) state.setStage(root, file, damaged.get(file.path))
  state.setDrive(root, { status: 'verification-issue' })
  settleStatus(state)
  const progress = state.snapshot()
  // They were this card's own, or they had not been equal: so they may be written again.
  const isDamaged = new Set(files.map(({ path }) => foldPath(path)))
  const present = { ...known.copy.present }
  present[root] = (present[root] ?? []).filter((path) => !isDamaged.has(path))
  await copyJournal.begin({ ...known.copy, present, progress })
  const records = files.flatMap(({ path }) => state.records.get(path) ?? [])
  await copyJournal.note(id, records, progress)
  show(progress)
}

/** Counts what is on a card, to compare with what the camera says. */
export const surveyCard = async (
  sourceRoot: string,
  onProgress?: (survey: CardSurvey) => void,
): Promise<CardSurvey> => (await findProvider(sourceRoot)).survey(sourceRoot, onProgress)

/** Which names are taken on the drives, before a copy begins; null where the desktop shell can't tell. */
export const findCollisions = async (
  planned: PlannedCopy,
  signal: AbortSignal,
): Promise<CollisionReport | null> => (await findProvider(planned.sourceRoot)).findCollisions(planned, signal)

/** Finds the copies of earlier visits. One that was under way then was interrupted, unless another window has it. */
export async function loadCopies(): Promise<void> {
  const { held = [] } = await navigator.locks.query()
  for (const { id, job, progress, startedAt } of await listJournals()) {
    if (jobs.has(id)) continue
    if (Date.now() - startedAt > longestKeptMs) {
      await forgetJournal(id)
      continue
    }
    jobs.set(id, job)
    const isElsewhere = held.some(({ name }) => name?.endsWith(id))
    const stop = isElsewhere ? 'elsewhere' : 'interrupted'
    show(isUnderWay(progress) ? { ...progress, status: 'failed', stop } : progress)
  }
}
