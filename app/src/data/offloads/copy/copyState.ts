/*
 * Keeps the state of one copy in memory: a record for each file with its hashes and its stage on
 * each drive, and running totals for each drive. The files have to be set before stages are
 * counted; from then on each change of stage moves the totals and the list of problems along with
 * the records. Bytes of unfinished files and the measured paces are kept apart from this, and
 * serve the progress shown and the estimate of time. A snapshot joins all of it into a plain
 * object for readers.
 */
import type { OffloadStatus } from '../../data-management'
import type { CopyJob, CopyProblem, CopyProgress, CopyStop, DriveProgress, ProblemKind } from './copyTypes'
import { createPace } from './createPace'
import type { CardFile, CopyJournal, CopyStage, JournalFile } from './journal'

/** What a file costs beside its bytes: the time of so many more, for its folder and its name. */
const costOfFile = 500_000
/**
 * Two files of 3,000,000 bytes together count as 4,000,000 when their sizes sum to 3,000,000: many
 * small files weigh more than one large file of the same size.
 */
const workOf = (files: number, bytes: number) => bytes + files * costOfFile

const isOnDrive = (stage: CopyStage | undefined) =>
  stage === 'found' || stage === 'copied' || stage === 'equal'
const isProblem = (stage: CopyStage): stage is ProblemKind => !isOnDrive(stage)

type Drive = { -readonly [Field in keyof DriveProgress]: DriveProgress[Field] } & {
  /** The bytes written of files that are not whole yet; below, those read back. */
  partBytes: number
  readPartBytes: number
}

export type CopyState = ReturnType<typeof createCopyState>

/** How far each file has come on each drive, and what people read about it. */
export function createCopyState(job: CopyJob, startedAt = Date.now()) {
  let files: readonly CardFile[] | null = null
  let bytes = 0
  let status: OffloadStatus = 'pending'
  let stop: CopyStop | null = null
  let isPaused = false
  const records = new Map<string, JournalFile>()
  const drives = new Map<string, Drive>(
    job.destinations.map(({ root, label }) => [
      root,
      {
        root,
        label,
        status: 'pending',
        stop: null,
        copied: 0,
        verified: 0,
        copiedBytes: 0,
        verifiedBytes: 0,
        readyAt: null,
        awaits: null,
        wasUnplugged: false,
        hasLists: false,
        partBytes: 0,
        readPartBytes: 0,
      },
    ]),
  )
  const driveOf = (root: string) => drives.get(root) as Drive
  const writing = createPace()
  // Writing has one pace for all drives, since the card is read once for all of them; reading back
  // is measured for each drive.
  const reading = new Map(job.destinations.map(({ root }) => [root, createPace()]))

  // An "equal" file counts as copied and as verified, so verified never exceeds copied. Sign -1
  // takes back exactly what 1 added for the same stage.
  const tally = (drive: Drive, { size }: CardFile, stage: CopyStage | undefined, sign: 1 | -1) => {
    if (isOnDrive(stage))
      [drive.copied, drive.copiedBytes] = [drive.copied + sign, drive.copiedBytes + sign * size]
    if (stage === 'equal')
      [drive.verified, drive.verifiedBytes] = [drive.verified + sign, drive.verifiedBytes + sign * size]
  }

  /** The time that is left, by the pace of the last half minute. Reading back begins with that of writing. */
  function estimate(drive: Drive, now: number): number | null {
    // Work divided by pace gives milliseconds. With 10 files of 1,000,000 bytes all work is
    // 15,000,000; after 4 are copied 9,000,000 are left to write and 15,000,000 to read. At 1,000
    // per millisecond for both that is 9,000 + 15,000, so 24 seconds from now.
    if (drive.status === 'completed') return drive.readyAt
    if (!files || drive.stop || isPaused) return null
    const all = workOf(files.length, bytes)
    const toWrite = all - workOf(drive.copied, drive.copiedBytes + drive.partBytes)
    const toRead = all - workOf(drive.verified, drive.verifiedBytes + drive.readPartBytes)
    const writePace = writing.get()
    const readPace = reading.get(drive.root)?.get()
    const pace = readPace ?? writePace
    // Once everything is written the writing pace is no longer required, as long as there is one
    // for reading back.
    if (!pace || (toWrite > 0 && !writePace)) return null
    return now + (toWrite > 0 && writePace ? toWrite / writePace : 0) + toRead / pace
  }

  const problems = new Map<string, CopyProblem>()
  const noteProblem = (root: string, { path, size }: CardFile, stage: CopyStage | undefined) => {
    // One entry for each drive and file: a later stage replaces the earlier problem, and a good
    // stage or none removes it.
    const key = `${root}/${path}`
    if (stage && isProblem(stage)) problems.set(key, { path, size, drive: root, kind: stage })
    else problems.delete(key)
  }

  // Adds to the totals without clearing them, so a second call with the same records would count
  // their files twice. Records of files that are not in `found` are kept but not counted.
  function setFiles(found: readonly CardFile[], known: Iterable<JournalFile> = []) {
    files = found
    bytes = found.reduce((sum, { size }) => sum + size, 0)
    for (const record of known) records.set(record.path, record)
    for (const file of found) {
      for (const [root, stage] of Object.entries(records.get(file.path)?.drives ?? {})) {
        const drive = drives.get(root)
        if (!drive) continue
        tally(drive, file, stage, 1)
        noteProblem(root, file, stage)
      }
    }
  }

  return {
    job,
    startedAt,
    records,
    get files() {
      return files ?? []
    },
    drives: () => [...drives.values()] as readonly DriveProgress[],
    setFiles,
    /** Goes on where the journal ends. */
    takeUp({ copy, files: known }: { copy: CopyJournal; files: readonly JournalFile[] }) {
      setFiles(copy.files, known)
      for (const { root, hasLists, readyAt, wasUnplugged } of copy.progress.drives) {
        const drive = drives.get(root)
        // Verified was just counted anew from the records by `setFiles`, so a drive is completed
        // only if its lists stand and each file was equal.
        const isDone = hasLists && drive?.verified === copy.files.length
        if (drive)
          Object.assign(drive, { hasLists, readyAt, wasUnplugged, ...(isDone && { status: 'completed' }) })
      }
    },
    stageOf: (root: string, { path }: CardFile): CopyStage | undefined => records.get(path)?.drives[root],
    setStage(root: string, file: CardFile, stage: CopyStage | undefined) {
      const record = records.get(file.path) ?? {
        path: file.path,
        xxh64: '',
        sha256: '',
        hashedAt: '',
        drives: {},
      }
      // The old stage is taken out of the totals before the new one goes in: from "copied" to
      // "equal", copied stays the same and verified rises by one. An undefined stage removes the
      // drive from the record.
      const { [root]: before, ...others } = record.drives
      tally(driveOf(root), file, before, -1)
      tally(driveOf(root), file, stage, 1)
      noteProblem(root, file, stage)
      records.set(file.path, { ...record, drives: stage ? { ...others, [root]: stage } : others })
    },
    setHashes({ path }: CardFile, hashes: Pick<JournalFile, 'xxh64' | 'sha256' | 'hashedAt'>) {
      // The order of the spreads matters: stages already noted replace the empty `drives`, and the
      // new hashes replace the old ones.
      records.set(path, { drives: {}, ...records.get(path), path, ...hashes })
    },
    /** What was written of a file that is not whole yet; taken back when it ends. */
    addPart(root: string, size: number) {
      driveOf(root).partBytes += size
    },
    /** Counts what was read back of a file that isn't done yet. */
    addReadPart(root: string, size: number) {
      driveOf(root).readPartBytes += size
    },
    // Bytes can be reported as they come with a count of 0, and the finished file with a size of
    // 0, so that neither is counted twice.
    addWritten: (count: number, size: number) => writing.add(workOf(count, size)),
    addRead: (root: string, count: number, size: number) => reading.get(root)?.add(workOf(count, size)),
    setDrive(root: string, change: Partial<Omit<DriveProgress, 'root' | 'label'>>) {
      Object.assign(driveOf(root), change)
    },
    set(change: { status?: OffloadStatus; stop?: CopyStop | null; isPaused?: boolean }) {
      // Time spent paused would distort the paces, so they begin anew whenever the pause starts or
      // ends.
      if (change.isPaused !== undefined && change.isPaused !== isPaused) {
        for (const pace of [writing, ...reading.values()]) {
          pace.reset()
        }
      }
      ;({ status = status, stop = stop, isPaused = isPaused } = change)
    },
    snapshot(now = Date.now()): CopyProgress {
      // The estimate gets the raw totals beside the parts, because it adds the parts itself.
      const shown = [...drives.values()].map(({ partBytes, readPartBytes, ...drive }) => ({
        ...drive,
        copiedBytes: drive.copiedBytes + partBytes,
        verifiedBytes: drive.verifiedBytes + readPartBytes,
        readyAt: estimate({ ...drive, partBytes, readPartBytes }, now),
      }))
      // A stopped drive counts as 0 and so doesn't hold back the others: one stopped and one ready
      // at 5,000 give 5,000. A single unknown time makes the whole unknown, and if all have
      // stopped the 0 becomes null.
      const times = shown.map(({ readyAt, stop: stopped }) => (stopped ? 0 : readyAt))
      return {
        id: job.id,
        cardLabel: job.cardLabel,
        status,
        isPaused,
        stop,
        startedAt,
        files: files?.length ?? null,
        bytes: files && bytes,
        readyAt: times.some((time) => time === null) ? null : Math.max(...(times as number[])) || null,
        drives: shown,
        problems: [...problems.values()],
      }
    },
  }
}
