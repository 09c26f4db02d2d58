import type { DataProject, DataProjectDrive } from '@/data/records/dataProjects'
import type { Offload } from '@/data/records/offloads'
import type { DayCard, ShootingDay } from '@/data/records/shootingDays'
import type { TransferSession } from '@/data/records/transferSessions'
import { generateId } from '@/shared/utils/generateId'
import { addTransferSession, getTransferSessions, updateTransferSession } from './transfers'

const highestReels = (cards: readonly DayCard[]) => {
  const reels: Record<string, number> = {}
  for (const { cameraLetter, reelNumber } of cards) {
    const letter = cameraLetter ?? 'S'
    reels[letter] = Math.max(reels[letter] ?? 0, reelNumber)
  }
  return reels
}

const sessionFormOf = ({ date, cameraPackages, cards }: ShootingDay, { name }: DataProject) => ({
  sessionDate: date.replaceAll('-', '').slice(2),
  productionName: name,
  cameraPackages: cameraPackages.length ? cameraPackages.map((camera) => camera.name) : ['Sound'],
  reelCounters: highestReels(cards),
})

const asSessionDrive = ({ handleId, label }: DataProjectDrive, isPrimary: boolean) => ({
  id: generateId(),
  handleId,
  label,
  isPrimary,
})

/**
 * The session of a day, which begins once its folders stand on a drive; each later drive joins it. Its drives keep the
 * names that they had then, by which its copies name them.
 */
export function sessionForDay(
  day: ShootingDay,
  dataProject: DataProject,
  drives: readonly DataProjectDrive[],
): TransferSession {
  const [session] = getTransferSessions(day.id)
  if (!session) {
    return addTransferSession({
      shootingDayId: day.id,
      projectId: null,
      label: `${dataProject.name} ${day.date}`,
      sessionForm: sessionFormOf(day, dataProject),
      drives: drives.map((drive, index) => asSessionDrive(drive, index === 0)),
    })
  }
  const added = drives.filter(({ handleId }) => session.drives.every((known) => known.handleId !== handleId))
  if (!added.length) return session
  const joined = [...session.drives, ...added.map((drive) => asSessionDrive(drive, false))]
  return updateTransferSession(session.id, { drives: joined }) ?? session
}

/** The copies of a card, the latest last, whoever made them: an outside application knows cards by their labels alone. */
export function offloadsOfCard(
  { kind, cardLabel }: Pick<Offload, 'kind' | 'cardLabel'>,
  offloads: readonly Offload[],
): Offload[] {
  const label = cardLabel.toLowerCase()
  return offloads.filter((offload) => offload.kind === kind && offload.cardLabel.toLowerCase() === label)
}
