import { dayNumber, toDay } from '@common/wallTime'
import { movedServiceDays, serviceDaysOfProject } from '@/data/invoices'
import { dayLinesOf, isOrdered, isThen, soldCrewIds } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { getLoaded, getRecord } from '../records'
import { projectOfQuote } from './createProjectFromQuote'

/**
 * Whether a quote, such as a copy for the next shoot, is for other days than an earlier order for which its project is
 * planned. The project says nothing of when that work is done, nor whether it is billed.
 */
export function isForOtherJob(quote: Quote): boolean {
  const { id, projectId, createdAt = '', leistungsdatumStart } = quote
  const project = projectOfQuote(quote)
  const days = project && serviceDaysOfProject(project)
  if (!leistungsdatumStart || !days?.leistungsdatumStart || isThen(quote, days)) return false
  return getLoaded(customerQuotes).some(
    (other) =>
      other.id !== id &&
      other.projectId === projectId &&
      (other.createdAt ?? '') < createdAt &&
      isOrdered(other) &&
      isThen(other, days),
  )
}

/** As many days as were ordered, from the day on which the gear goes out now: days that were added are billed apart. */
function movedRentalDays({ sourceRefs = [], leistungsdatumStart: start, leistungsdatumEnd: end }: Quote) {
  const [source, ...others] = sourceRefs
  const isRental = source?.kind === 'subrental' && !others.length
  const { start_date: first, end_date: last } = (isRental && getRecord(rentalTransactions, source.id)) || {}
  if (!start || !end || !first || first === start) return null
  const ordered = toDay(dayNumber(first) + dayNumber(end) - dayNumber(start))
  return { leistungsdatumStart: first, leistungsdatumEnd: last && last < ordered ? last : ordered }
}

/** The quote with the days of its project: the shoot may have moved since the customer read it. */
export function withDaysOfProject(quote: Quote): Quote {
  const isMadeFrom = quote.sourceRefs?.some(({ kind }) => kind === 'project')
  const hasMade = quote.events?.some(({ action }) => action === 'project_created')
  const days =
    (isMadeFrom || hasMade) && !isForOtherJob(quote)
      ? movedServiceDays(quote, projectOfQuote(quote), {
          ofShoot: hasMade,
          crewIds: soldCrewIds(quote),
          lines: dayLinesOf(quote),
        })
      : null
  return days ? { ...quote, ...days } : quote
}

/** An order with the days on which its work is done, or its gear is out. */
export function withDaysOfJob(order: Quote): Quote {
  const days = movedRentalDays(order)
  return days ? { ...order, ...days } : withDaysOfProject(order)
}
