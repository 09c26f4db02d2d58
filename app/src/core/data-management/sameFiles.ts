import { isReportedCopy } from '@common/sourceLabel'
import type { CardSurvey } from '@/data/offloads'
import { getCopies, longestKeptMs } from '@/data/offloads/services/cardCopies'
import { type Offload, offloads, type VerificationIssue } from '@/data/records/offloads'
import type { ShootingDay } from '@/data/records/shootingDays'
import { getRecords } from '../records'
import { cardOfCopy, dayOfCopy, type KnownCard, offloadsOfCard } from './daySessions'
import { getOffloadsOf, getTransferSessions } from './transfers'

const sameFiles = 'same-files'

const isSameFiles = ({ kind }: VerificationIssue) => kind === sameFiles

/** Written into a copy whose card held the files of another one. It is an issue, so that older versions call no such card safe. */
export const sameFilesIssue = (cardLabel: string): VerificationIssue => ({ kind: sameFiles, path: cardLabel })

/** The card whose files were copied under this one's name, because it was still in the reader. */
export const sameFilesAs = ({
  verificationIssues,
}: Pick<Offload, 'verificationIssues'>): string | undefined => verificationIssues.find(isSameFiles)?.path

/** What else is wrong with a copy. */
export const otherIssues = ({ verificationIssues }: Pick<Offload, 'verificationIssues'>) =>
  verificationIssues.filter((issue) => !isSameFiles(issue))

/** Whether a copy tells how much was on the card. Another application may count in its own way. */
const isMeasured = ({ id, totalBytes }: Offload) => totalBytes > 0 && !isReportedCopy(id)

/**
 * Whether a later copy of the same card found something else on it: its camera went on after a first copy at lunch, or it
 * was another card. `copies` are those of the card, the latest last.
 */
export function isOutdatedCopy(copy: Offload, copies: readonly Offload[]): boolean {
  const latest = copies.findLast(isMeasured)
  return isMeasured(copy) && !!latest && latest.totalBytes !== copy.totalBytes
}

const copiesOfDay = (day: Pick<ShootingDay, 'id'> | undefined) =>
  getOffloadsOf(getTransferSessions(day?.id ?? ''))

/** The copies of the card of a copy, without those that have the files of another one. */
function copiesOfSameCard(copy: Offload): Offload[] {
  const day = dayOfCopy(copy)
  return offloadsOfCard(cardOfCopy(copy, day), copiesOfDay(day)).filter(
    (offload) => sameFilesAs(offload) === undefined,
  )
}

/**
 * The latest copy of another card that took just the files that are on this one, under that card's name of now. Another
 * copy of the same card is none.
 */
export function findOtherCard(
  { bytes, earlierCopies }: CardSurvey,
  card: KnownCard,
  day: Pick<ShootingDay, 'id'>,
): Offload | undefined {
  const known = getCopies()
  const took = ({ id, totalBytes, createdAt }: Offload) => {
    if (earlierCopies?.includes(id)) return true
    // This device knows the files of its own copies. Of all others only the size is known.
    const isCompared = earlierCopies !== undefined && known.has(id)
    // Cards that were filled to the brim can be of one size: after a while that says nothing.
    const isRecent = Date.now() - Date.parse(createdAt) < longestKeptMs
    return !isCompared && isRecent && bytes > 0 && totalBytes === bytes
  }
  const alike = getRecords(offloads).filter(
    (offload) => !offload.deletedAt && sameFilesAs(offload) === undefined && took(offload),
  )
  const own = new Set(offloadsOfCard(card, copiesOfDay(day)).map(({ id }) => id))
  if (alike.some(({ id }) => own.has(id))) return undefined
  const valid = alike.filter((offload) => !isOutdatedCopy(offload, copiesOfSameCard(offload)))
  const latest = valid.reduce<Offload | undefined>(
    (found, offload) => (found && found.createdAt > offload.createdAt ? found : offload),
    undefined,
  )
  return latest && { ...latest, cardLabel: cardOfCopy(latest, dayOfCopy(latest)).cardLabel }
}
