import { isReportedCopy } from '@common/sourceLabel'
import type { CopiedFolders } from '@/data/folder-templates'
import type { Offload } from '@/data/records/offloads'
import type { ShootingDay } from '@/data/records/shootingDays'
import type { SessionDrive } from '@/data/records/transferSessions'
import { offloadsOfCard } from './daySessions'
import { driveOfPath } from './driveOfPath'
import { getOffloads, getTransferSessions } from './transfers'

/** The folders of a copy below the root of its drives. What another application writes there isn't known here. */
function folderOf(offload: Offload, drives: readonly SessionDrive[]): string[] | undefined {
  const [path] = offload.destinationPaths
  if (!path || isReportedCopy(offload.id)) return undefined
  const drive = driveOfPath(path, offload, drives)
  return path.slice(drive ? drive.label.length + 1 : path.indexOf('/') + 1).split('/')
}

/** Where cards of a production were copied to, under the names that they had then. */
export function copiedFolders(day: ShootingDay, days: readonly ShootingDay[]): CopiedFolders {
  const placed = days.flatMap(({ id }) =>
    getTransferSessions(id).flatMap((session) =>
      getOffloads(session.id).flatMap((offload) => {
        const folder = folderOf(offload, session.drives)
        return folder ? { dayId: id, offload, folder } : []
      }),
    ),
  )
  const ofDay = placed.filter(({ dayId }) => dayId === day.id)
  const copies = ofDay.map(({ offload }) => offload)
  const own = day.cards.flatMap((card) => {
    const latest = offloadsOfCard(card, copies).at(-1)
    const place = ofDay.find(({ offload }) => offload === latest)
    if (!place) return []
    const { cardLabel, reelNumber } = place.offload
    return [[card.id, { cardLabel, reelNumber, folder: place.folder }] as const]
  })
  return { own: Object.fromEntries(own), taken: placed.map(({ folder }) => folder) }
}
