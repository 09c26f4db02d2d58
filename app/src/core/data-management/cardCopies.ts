import { useEffect, useSyncExternalStore } from 'react'
import { type CopyJob, type CopyProgress, type ProblemKind, tellingProblems } from '@/data/offloads'
import {
  getCopies,
  loadCopies,
  noteDamage,
  startCopy,
  subscribeToCopies,
} from '@/data/offloads/services/cardCopies'
import type { DataProject } from '@/data/records/dataProjects'
import { type Offload, offloads } from '@/data/records/offloads'
import type { DayCard } from '@/data/records/shootingDays'
import { reportError } from '@/shared/services/logger'
import { nowIso } from '@/shared/utils/plain'
import { getRecord, subscribeToRecords } from '../records'
import { otherIssues, sameFilesAs, sameFilesIssue } from './sameFiles'
import { addOffload, updateOffload } from './transfers'

/** The record follows a long copy no more often, or each of 2,000 small files would be a save. */
const longestGapMs = 10_000
/** A copy that has just begun is soon told to other windows and devices. */
const firstGapMs = 1_000
/** A record travels: whoever needs all of 20,000 problems reads them where the card is copied. */
export const mostIssues = 200

const savedAt = new Map<string, number>()

/** A whole copy of another card's files is no good copy of this card. */
const statusOf = ({ status }: CopyProgress, offload: Offload): Offload['status'] =>
  status === 'completed' && sameFilesAs(offload) !== undefined ? 'verification-issue' : status

function patchOf(progress: CopyProgress, offload: Offload): Partial<Offload> {
  const { stop, bytes, drives, problems } = progress
  const { startedAt, cardLabel } = offload
  const status = statusOf(progress, offload)
  const other = sameFilesAs(offload)
  const isOver = status !== 'pending' && status !== 'copying' && status !== 'verifying'
  return {
    status,
    totalBytes: bytes ?? 0,
    bytesCopied: Math.min(...drives.map(({ copiedBytes }) => copiedBytes)),
    startedAt: startedAt ?? new Date(progress.startedAt).toISOString(),
    completedAt: isOver ? nowIso() : null,
    // What stopped the card or a whole drive, then file by file; "details" names the drive.
    verificationIssues: [
      ...(other === undefined ? [] : [sameFilesIssue(other)]),
      ...(stop ? [{ kind: stop, path: cardLabel }] : []),
      ...drives.flatMap((drive) =>
        drive.stop ? [{ kind: drive.stop, path: cardLabel, details: drive.label }] : [],
      ),
      ...tellingProblems(problems, mostIssues).map(({ kind, path, drive }) => ({
        kind,
        path,
        details: drives.find(({ root }) => root === drive)?.label ?? '',
      })),
    ],
  }
}

/**
 * Another computer may have checked a drive since, and found damage in what this one has copied. Answers whether its record
 * knows more than the copy does.
 */
function takeOverDamage(offload: Offload, { id, status, readyAt, drives }: CopyProgress): boolean {
  const isNews =
    status === 'completed' &&
    offload.status === 'verification-issue' &&
    Date.parse(offload.updatedAt) > (readyAt ?? 0)
  const issues = isNews ? otherIssues(offload) : []
  const damaged = drives.flatMap(({ root, label }) => {
    const own = issues.filter(({ details }) => details === label)
    return own.length
      ? [{ root, files: new Map(own.map(({ path, kind }) => [path, kind as ProblemKind])) }]
      : []
  })
  const note = async () => {
    for (const { root, files } of damaged) await noteDamage(id, root, files)
  }
  note().catch((error: unknown) =>
    reportError({ message: 'Damage to a copy could not be noted', error, source: 'cardCopies' }),
  )
  return damaged.length > 0
}

function keep(progress: CopyProgress) {
  // The window that copies writes its record.
  if (progress.stop === 'elsewhere') return
  const offload = getRecord(offloads, progress.id)
  if (!offload || takeOverDamage(offload, progress)) return
  const isNew = offload.status !== statusOf(progress, offload)
  const now = Date.now()
  const gapMs = Math.min(longestGapMs, Math.max(firstGapMs, (now - progress.startedAt) / 2))
  const isSoon = now - (savedAt.get(progress.id) ?? 0) < gapMs
  if (!isNew && (progress.status !== 'copying' || isSoon)) return
  savedAt.set(progress.id, now)
  updateOffload(progress.id, patchOf(progress, offload))
}

let loading: Promise<void> | null = null

/** Makes the records follow the copies of this device from now on. */
export function follow(): Promise<void> {
  loading ??= (async () => {
    subscribeToCopies((changed) => {
      if (changed) keep(changed)
    })
    await loadCopies()
    subscribeToRecords([offloads.key], () => {
      for (const progress of getCopies().values()) {
        const offload = getRecord(offloads, progress.id)
        if (offload) takeOverDamage(offload, progress)
      }
    })
  })().catch((error: unknown) =>
    reportError({ message: 'Earlier copies could not be read', error, source: 'cardCopies' }),
  )
  return loading
}

/** How the copies of this device stand, by the ids of their offloads. */
export function useCopies(): ReadonlyMap<string, CopyProgress> {
  useEffect(() => void follow(), [])
  return useSyncExternalStore(subscribeToCopies, getCopies)
}

export interface CardToCopy extends Pick<CopyJob, 'sourceRoot' | 'folder' | 'destinations' | 'username'> {
  transferSessionId: string
  card: DayCard
  dataProject: Pick<DataProject, 'dashboardProjectId'>
  /** What people call the card's folder. */
  sourceName: string
  /** The label of another card that has the same files, where somebody copies them all the same. */
  sameFilesAs?: string | undefined
}

/** Copies a card of a shooting day. Call it right after a click: the browser may have to ask for the folders. */
export async function copyCard({
  card,
  dataProject,
  transferSessionId,
  sourceName,
  sameFilesAs: other,
  ...job
}: CardToCopy) {
  const offload = addOffload({
    transferSessionId,
    cardId: card.id,
    kind: card.kind,
    cameraLetter: card.cameraLetter,
    cardLabel: card.cardLabel,
    reelNumber: card.reelNumber,
    sourcePath: sourceName,
    destinationPaths: job.destinations.map(({ label }) => [label, ...job.folder].join('/')),
    verificationIssues: other === undefined ? [] : [sameFilesIssue(other)],
  })
  void follow()
  try {
    await startCopy({
      ...job,
      id: offload.id,
      cardLabel: card.cardLabel,
      projectId: dataProject.dashboardProjectId ?? null,
    })
  } catch (error) {
    updateOffload(offload.id, { status: 'failed' })
    throw error
  }
  return offload
}
