import { isReportedCopy } from '@common/sourceLabel'
import type { CopiedFolders } from '@/data/folder-templates'
import type { Offload } from '@/data/records/offloads'
import type { CardPlace, ShootingDay } from '@/data/records/shootingDays'
import type { SessionDrive } from '@/data/records/transferSessions'
import { offloadsOfCard } from './daySessions'
import { driveOfPath } from './driveOfPath'
import { getOffloads, getOffloadsOf, getTransferSessions } from './transfers'

/** The folders of a copy below the root of its drives. Another application tells of them in its own way. */
function folderOf(offload: Offload, drives: readonly SessionDrive[]): string[] | undefined {
  const [path] = offload.destinationPaths
  if (!path || isReportedCopy(offload.id)) return undefined
  const drive = driveOfPath(path, offload, drives)
  return path.slice(drive ? drive.label.length + 1 : path.indexOf('/') + 1).split('/')
}

/** The folders that another application was given for the cards that it has copied, by their ids. */
function givenPlaces({ id, cards }: ShootingDay): [string, CardPlace][] {
  const reported = getOffloadsOf(getTransferSessions(id)).filter((copy) => isReportedCopy(copy.id))
  return cards.flatMap((card): [string, CardPlace][] => {
    const place = card.handedOff?.place
    return place && offloadsOfCard(card, reported).length ? [[card.id, place]] : []
  })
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
  // Another application may copy for hours before it tells of that, or never tell.
  const given = days.flatMap(({ cards }) =>
    cards.flatMap(({ handedOff }) => (handedOff?.place ? [handedOff.place.folder] : [])),
  )
  return {
    own: Object.fromEntries([...givenPlaces(day), ...own]),
    taken: [...placed.map(({ folder }) => folder), ...given],
  }
}
