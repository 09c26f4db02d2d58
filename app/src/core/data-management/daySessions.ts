import type { DataProject, DataProjectDrive } from '@/data/records/dataProjects'
import type { Offload } from '@/data/records/offloads'
import { type DayCard, type ShootingDay, shootingDays } from '@/data/records/shootingDays'
import { type TransferSession, transferSessions } from '@/data/records/transferSessions'
import { generateId } from '@/shared/utils/generateId'
import { getRecord } from '../records'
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

/** A card as its copies know it. */
export type KnownCard = Pick<DayCard, 'id' | 'cardLabel'> & Pick<Offload, 'kind'>

export const hasLabelOf = (
  { kind, cardLabel }: Pick<Offload, 'kind' | 'cardLabel'>,
  card: Pick<KnownCard, 'kind' | 'cardLabel'>,
): boolean => kind === card.kind && cardLabel.toLowerCase() === card.cardLabel.toLowerCase()

/** The copies of a card, the latest last. A label moves on to another card once somebody corrects it, its copies don't. */
export const offloadsOfCard = (card: KnownCard, offloads: readonly Offload[]): Offload[] =>
  offloads.filter((offload) => (offload.cardId ? offload.cardId === card.id : hasLabelOf(offload, card)))

export function dayOfCopy({
  transferSessionId,
}: Pick<Offload, 'transferSessionId'>): ShootingDay | undefined {
  const session = getRecord(transferSessions, transferSessionId)
  return session?.shootingDayId ? getRecord(shootingDays, session.shootingDayId) : undefined
}

/** The card of a copy as it is called now; as it was called then, if it is no longer in its day. */
export function cardOfCopy(
  { cardId, kind, cardLabel }: Pick<Offload, 'cardId' | 'kind' | 'cardLabel'>,
  day: Pick<ShootingDay, 'cards'> | undefined,
): KnownCard {
  const card = day?.cards.find((one) => (cardId ? one.id === cardId : hasLabelOf({ kind, cardLabel }, one)))
  return card ?? { id: cardId ?? '', kind, cardLabel }
}
