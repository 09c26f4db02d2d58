import type { Agreement } from '@/data/records/customAgreements'
import type { Quote, QuoteCrewLine, QuoteLineItem } from '@/data/records/customerQuotes'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { generateId } from '@/shared/utils/generateId'
import type { Project } from '@/types'
import { dayRateOfTimesheet } from './seeds/days'
import { type LinePlace, projectDayRateLineToQuoteLine } from './seeds/sourceLines'

interface CrewTerms {
  days: number
  customAgreements?: readonly Agreement[] | undefined
}

/** Who works on a project for a known rate. The person who writes the quote may only have a timesheet there. */
export function crewOfProject(
  { crew = [] }: Project,
  sheets: readonly TimesheetProject[],
  { days, customAgreements }: CrewTerms,
): QuoteCrewLine[] {
  const [sheet] = sheets
  const own = sheet && dayRateOfTimesheet(sheet, customAgreements)
  const known = crew
    .filter(({ dayRate }) => Number(dayRate) > 0)
    .map(
      ({ id, contactId, role, name, dayRate, ownLabour }): QuoteCrewLine => ({
        id,
        ...(contactId && { contactId }),
        role: role || name || '',
        dayRate: Number(dayRate),
        baseHours: (ownLabour && own?.baseHours) || 10,
        days: days || 1,
        ...(ownLabour && { isMe: true, isTimeTracked: true }),
      }),
    )
  if (!sheet || !own?.dayRate || known.some(({ isMe }) => isMe)) return known
  const { role, name = '' } = sheet
  const me: QuoteCrewLine = {
    id: generateId(),
    role: role || name,
    dayRate: own.dayRate,
    baseHours: own.baseHours,
    days: days || 1,
    isMe: true,
    isTimeTracked: true,
  }
  return [me, ...known]
}

const isOf =
  ({ id }: Pick<QuoteCrewLine, 'id'>) =>
  ({ sourceRef }: QuoteLineItem): boolean =>
    sourceRef?.kind === 'crew' && sourceRef.id === id

/** The position that shows somebody on the quote. */
export const lineOfCrew = (crew: QuoteCrewLine, place: LinePlace): QuoteLineItem => ({
  ...projectDayRateLineToQuoteLine(
    { name: crew.role ?? '', dayRate: crew.dayRate ?? 0 },
    crew.days ?? 1,
    place,
  ),
  sourceRef: { kind: 'crew', id: crew.id },
})

export const isOnQuote = ({ lineItems = [] }: Quote, crew: QuoteCrewLine): boolean =>
  lineItems.some(isOf(crew))

/** Crew and the positions that show it say the same: a change of either is one of both. */
export function withCrew(quote: Quote, id: string, patch: Partial<QuoteCrewLine>): Partial<Quote> {
  const { crewLines = [], lineItems = [] } = quote
  const followed: Partial<QuoteLineItem> = {
    ...('role' in patch && { description: patch.role ?? '' }),
    ...('dayRate' in patch && { unitPrice: patch.dayRate ?? 0 }),
    ...('days' in patch && { quantity: patch.days ?? 0 }),
  }
  return {
    crewLines: crewLines.map((crew) => (crew.id === id ? { ...crew, ...patch } : crew)),
    lineItems: lineItems.map((line) => (isOf({ id })(line) ? { ...line, ...followed } : line)),
  }
}

/** The same the other way round, after somebody edited the lines. */
export function crewAfterLines(
  crewLines: readonly QuoteCrewLine[],
  lines: readonly QuoteLineItem[],
): QuoteCrewLine[] {
  return crewLines.map((crew) => {
    const line = lines.find(isOf(crew))
    return !line || (line.unitPrice === crew.dayRate && line.quantity === crew.days)
      ? crew
      : { ...crew, dayRate: line.unitPrice ?? 0, days: line.quantity ?? 0 }
  })
}

/** Shows somebody on the quote, or only plans with them. */
export function toggleOnQuote(quote: Quote, crew: QuoteCrewLine, taxRate: number): QuoteLineItem[] {
  const { lineItems = [] } = quote
  return isOnQuote(quote, crew)
    ? lineItems.filter((line) => !isOf(crew)(line))
    : [...lineItems, lineOfCrew(crew, { ord: lineItems.length + 1, taxRate })]
}
