import { dayNumber, toDay } from '@common/wallTime'
import { daysOfCrew, joinServiceDays, movedServiceDays, serviceDaysOfProject } from '@/data/invoices'
import { dayLinesOf, isOrdered, isThen, soldCrewIds } from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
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

const hasMadeProject = ({ events }: Quote): boolean =>
  !!events?.some(({ action }) => action === 'project_created')

/** The project that says when the work of a quote is done. */
function scheduleOf(quote: Quote): Project | undefined {
  const isMadeFrom = quote.sourceRefs?.some(({ kind }) => kind === 'project')
  return (isMadeFrom || hasMadeProject(quote)) && !isForOtherJob(quote) ? projectOfQuote(quote) : undefined
}

/** The quote with the days of its project: the shoot may have moved since the customer read it. */
export function withDaysOfProject(quote: Quote): Quote {
  const project = scheduleOf(quote)
  const hasMoved = movedServiceDays(quote, project, {
    ofShoot: hasMadeProject(quote),
    crewIds: soldCrewIds(quote),
  })
  return project && hasMoved ? { ...quote, ...serviceDaysOfProject(project) } : quote
}

/** An order with the days on which its work is done, or its gear is out. */
export function withDaysOfJob(order: Quote): Quote {
  const days = movedRentalDays(order)
  return days ? { ...order, ...days } : withDaysOfProject(order)
}

/**
 * From when to when the work of an order was done, for its invoice. The quote names the shoot; people may have worked before
 * and after it, and a day that was called off is made up for later.
 */
export function workedDaysOf(order: Quote): ReturnType<typeof joinServiceDays> {
  const days = withDaysOfJob(order)
  const project = scheduleOf(order)
  const crewIds = soldCrewIds(order)
  const moved = movedServiceDays(days, project, {
    ofShoot: hasMadeProject(order),
    crewIds,
    lines: dayLinesOf(order),
  })
  return joinServiceDays([moved ?? days, project ? daysOfCrew(project, crewIds) : {}])
}
