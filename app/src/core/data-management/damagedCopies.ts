import type { ProblemKind, VerifyReport } from '@/data/offloads'
import { isReadable } from '@/data/offloads/copy/folders'
import { getCopies, noteDamage } from '@/data/offloads/services/cardCopies'
import { findDirectory } from '@/data/offloads/services/directories'
import { type Offload, offloads } from '@/data/records/offloads'
import { transferSessions } from '@/data/records/transferSessions'
import { getRecord, getRecords } from '../records'
import { follow, mostIssues } from './cardCopies'
import { listDataProjects } from './dataProjects'
import { cardOfCopy, dayOfCopy } from './daySessions'
import { driveOfPath } from './driveOfPath'
import { updateOffload } from './transfers'

/** Files by their paths from the root of a drive. */
type Damage = ReadonlyMap<string, ProblemKind>

/** What a check of a folder has found, as seen from the root of a drive; null where the folder isn't on it. */
async function damageOn(
  drive: FileSystemDirectoryHandle,
  folder: FileSystemDirectoryHandle,
  { problems }: VerifyReport,
): Promise<Damage | null> {
  const below = await drive.resolve(folder)
  const above = below ? null : await folder.resolve(drive)
  if (!below && !above) return null
  const start = above?.length ? `${above.join('/')}/` : ''
  const found = new Map<string, ProblemKind>()
  for (const { path, kind } of problems) {
    if (kind === 'name-not-allowed' || !path.startsWith(start)) continue
    found.set([...(below ?? []), path.slice(start.length)].join('/'), kind === 'missing' ? kind : 'differs')
  }
  return found
}

/** The damaged files of a copy on a drive, by their paths on the card. */
function damageOf(copy: Offload, handleId: string, damage: Damage): { label: string; files: Damage } | null {
  const drives = [
    ...(getRecord(transferSessions, copy.transferSessionId)?.drives ?? []),
    ...listDataProjects().flatMap((production) => production.drives),
  ]
  for (const path of copy.destinationPaths) {
    const drive = driveOfPath(path, copy, drives)
    if (drive?.handleId !== handleId) continue
    const start = `${drive.label}/`
    const folder = `${path.slice(path.indexOf(start) + start.length)}/`
    const files = [...damage].flatMap(([file, kind]) =>
      file.startsWith(folder) ? [[file.slice(folder.length), kind] as const] : [],
    )
    if (files.length) return { label: drive.label, files: new Map(files) }
  }
  return null
}

/**
 * A copy in which a check finds damage keeps no card safe any longer. Answers the labels of the cards that it concerns.
 */
export async function noteDamagedCopies(
  folder: FileSystemDirectoryHandle,
  report: VerifyReport,
): Promise<string[]> {
  // A drive that was pulled meanwhile lacks every file.
  if (!report.problems.length || !(await isReadable(folder))) return []
  await follow()
  const concerned = new Set<string>()
  const handleIds = new Set(
    listDataProjects().flatMap(({ drives }) => drives.map(({ handleId }) => handleId)),
  )
  for (const handleId of handleIds) {
    const drive = await findDirectory(handleId).catch(() => undefined)
    const damage = drive && (await damageOn(drive, folder, report).catch(() => null))
    if (!damage?.size) continue
    for (const copy of getRecords(offloads)) {
      const own = copy.deletedAt ? null : damageOf(copy, handleId, damage)
      if (!own) continue
      concerned.add(cardOfCopy(copy, dayOfCopy(copy)).cardLabel)
      // Two computers may each have an entry for one drive.
      const made = getCopies()
        .get(copy.id)
        ?.drives.find(({ root, label }) => root === handleId || label === own.label)
      if (made) await noteDamage(copy.id, made.root, own.files)
      else {
        const known = copy.verificationIssues.filter(
          ({ path, details }) => details !== own.label || !own.files.has(path),
        )
        const issues = [...own.files].map(([path, kind]) => ({ kind, path, details: own.label }))
        updateOffload(copy.id, {
          status: 'verification-issue',
          verificationIssues: [...known, ...issues].slice(0, mostIssues),
        })
      }
    }
  }
  return [...concerned].sort()
}
