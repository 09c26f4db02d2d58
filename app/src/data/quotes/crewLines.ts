import { roundMoney } from '@common/money'
import { applySelections } from '@common/sales/quotes'
import type { AddressBook } from '@/data/contacts'
import { bookedDays, workDaysOf } from '@/data/projects'
import type { Agreement } from '@/data/records/customAgreements'
import type { Quote, QuoteCrewLine, QuoteLineItem } from '@/data/records/customerQuotes'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { compareTexts } from '@/shared/utils/compareTexts'
import { generateId } from '@/shared/utils/generateId'
import { priceDecimals } from '@/shared/utils/readAmount'
import { isSameName } from '@/shared/utils/shape'
import { stableId } from '@/shared/utils/stableId'
import type { CrewMember, Project } from '@/types'
import { daysOfService } from './gearCount'
import { isPerDiemOf, perDiemsAfterCrew } from './perDiems'
import { selectionsOf } from './quoteLines'
import { type DayRate, dayRateOfTimesheet } from './seeds/days'
import { type LinePlace, projectDayRateLineToQuoteLine } from './seeds/sourceLines'

/** Id of the timesheet that a project gets for somebody on its quote. */
export const crewTimesheetId = (projectId: string, crewId: string): string =>
  stableId(`${projectId} timesheet ${crewId}`)

/** Id of somebody from a quote in the crew of the project that was made from it. */
export const crewIdIn = (projectId: string, crewId: string): string => stableId(`${projectId} crew ${crewId}`)

/** Who of a project's crew somebody on a quote is, whichever of both was made from the other. */
export function memberOfCrew(
  { id: projectId, crew = [], temporaryCrew = [] }: Project,
  { id: crewId, contactId }: QuoteCrewLine,
): CrewMember | undefined {
  const people = [...crew, ...temporaryCrew]
  const ids = [crewId, crewIdIn(projectId, crewId)]
  return (
    people.find(({ id }) => ids.includes(id)) ??
    people.find((member) => !!contactId && member.contactId === contactId)
  )
}

interface CrewTerms {
  days: number
  /** The currency of the quote. */
  currency: string
  customAgreements?: readonly Agreement[] | undefined
  /** Where prices of people are known from. */
  quotes?: readonly Quote[] | undefined
  contacts?: AddressBook | undefined
}

const isSameText = (one = '', other = ''): boolean => !!one.trim() && isSameName(one, other)

/** Whether the row of a crew list and a timesheet are about one person. A row without a name is known by its role. */
const isOfSheet = ({ name, role }: CrewMember, sheet: TimesheetProject): boolean =>
  name?.trim() ? isSameText(name, sheet.crewMemberName) : isSameText(role, sheet.role)

/**
 * How customers were last charged for somebody, who is paid another sum: on a quote of this project, if there is one.
 */
function soldBefore(
  { contactId, ownLabour }: CrewMember,
  project: Project,
  { currency, quotes = [] }: CrewTerms,
): QuoteCrewLine | undefined {
  if (!contactId || ownLabour) return undefined
  const isOwn = ({ projectId }: Quote) => projectId === project.id
  const sold = quotes.flatMap((quote) => {
    const crew = quote.crewLines?.find((each) => each.contactId === contactId && isOnQuote(quote, each))
    return crew?.dayRate && !quote.deletedAt && (quote.currency ?? 'EUR') === currency
      ? [{ quote, crew }]
      : []
  })
  const [last] = sold.sort(
    (one, other) =>
      Number(isOwn(other.quote)) - Number(isOwn(one.quote)) ||
      compareTexts(other.quote.createdAt ?? '', one.quote.createdAt ?? ''),
  )
  return last?.crew
}

interface Engagement extends DayRate {
  sheet: TimesheetProject
}

/**
 * The engagement that says what a day of its person costs. Of several on one project, as for preparation and shoot, that is
 * one with a price in the currency of the quote, and the last to begin.
 */
function pricedFirst(engagements: readonly Engagement[], currency: string): Engagement | undefined {
  const rank = (one: Engagement) => Number(one.dayRate > 0) * (one.currency === currency ? 2 : 1)
  const begun = ({ sheet }: Engagement) => sheet.startDate ?? sheet.created_at ?? ''
  const [first] = [...engagements].sort((a, b) => rank(b) - rank(a) || compareTexts(begun(b), begun(a)))
  return first
}

/** Everybody on a project, with their days: who comes for some days only has others than the shoot. */
function daysOfCrew(project: Project, days: number): { member: CrewMember; days: number }[] {
  const { crew = [], temporaryCrew = [] } = project
  const temporary = temporaryCrew.map((member) =>
    bookedDays(member).length
      ? { member, days: workDaysOf(project, member, []).length }
      : { member, days: days || 1 },
  )
  return [
    ...crew.map((member) => ({ member, days: days || 1 })),
    ...temporary.filter((each) => each.days > 0),
  ]
}

/**
 * Who works on a project for a known rate. The person who writes the quote may only have timesheets there. A rate in
 * another currency is left out: somebody has to name it.
 */
export function crewOfProject(
  project: Project,
  sheets: readonly TimesheetProject[],
  terms: CrewTerms,
): QuoteCrewLine[] {
  const { days, currency, customAgreements } = terms
  const all = sheets.map((sheet) => ({ sheet, ...dayRateOfTimesheet(sheet, customAgreements) }))
  const isForeign = (one: Engagement | undefined) => !!one && one.currency !== currency
  const ownContact = terms.contacts?.shown.find(({ isProfileContact }) => isProfileContact)
  const crew = daysOfCrew(project, days)
    .filter(({ member }) => Number(member.dayRate) > 0)
    .map(({ member, days }) => {
      const matching = all.filter(({ sheet }) => isOfSheet(member, sheet))
      const sold = soldBefore(member, project, terms)
      // Their timesheet may call them by another name. A quote can give others a timesheet, too.
      const contact = terms.contacts?.find(member.contactId)
      const isOther =
        !!contact && !!ownContact && contact !== ownContact && !isSameText(contact.name, ownContact.name)
      const isMe =
        member.ownLabour ||
        contact?.isProfileContact ||
        (matching.length > 0 && !isOther && (!sold || !!sold.isMe))
      return { member, days, matching, sold, isMe }
    })
  const ofOthers = new Set(crew.flatMap(({ isMe, matching }) => (isMe ? [] : matching)))
  const engagements = all.filter((one) => !ofOthers.has(one))
  const known = crew.map(({ member, days, matching, sold, isMe }): QuoteCrewLine => {
    const { id, contactId, role, name, dayRate } = member
    const own = isMe ? pricedFirst(matching.length ? matching : engagements, currency) : undefined
    return {
      id,
      ...(contactId && { contactId }),
      role: role || name || '',
      ...(!isForeign(own) && { dayRate: Number(dayRate) }),
      baseHours: own?.baseHours || 10,
      days,
      ...(isMe && { isMe }),
      ...((isMe || matching.length > 0) && { isTimeTracked: true }),
      ...(sold && { dayRate: sold.dayRate, baseHours: sold.baseHours ?? 10 }),
    }
  })
  const own = pricedFirst(engagements, currency)
  if (!own?.dayRate || known.some(({ isMe }) => isMe)) return known
  const { role, name = '' } = own.sheet
  const me: QuoteCrewLine = {
    id: generateId(),
    role: role || name,
    ...(!isForeign(own) && { dayRate: own.dayRate }),
    baseHours: own.baseHours,
    days: days || 1,
    isMe: true,
    isTimeTracked: true,
  }
  return [me, ...known]
}

/** Whose timesheet of a project this is, of the crew that `crewOfProject` answers: the writer may have another name there. */
export function personOfSheet(
  sheet: TimesheetProject | undefined,
  { crew = [], temporaryCrew = [] }: Project,
  crewLines: readonly QuoteCrewLine[],
): QuoteCrewLine | undefined {
  const member = sheet && [...crew, ...temporaryCrew].find((one) => isOfSheet(one, sheet))
  return crewLines.find(({ id }) => id === member?.id) ?? crewLines.find(({ isMe }) => isMe)
}

const isOf =
  ({ id }: Pick<QuoteCrewLine, 'id'>) =>
  ({ sourceRef }: QuoteLineItem): boolean =>
    sourceRef?.kind === 'crew' && sourceRef.id === id

const ofPeople = ['crew', 'perDiem', 'timesheet']

/**
 * Somebody's work, or what they get for meals: nothing that is rented or handed over. Words are no proof: "Funkstrecke Tonmann"
 * is gear, and "Kameramann mit Kamera" brings some.
 */
export const sellsPeople = ({
  sourceRef,
  timeEntryIds,
}: Pick<QuoteLineItem, 'sourceRef' | 'timeEntryIds'>): boolean =>
  (!!sourceRef && ofPeople.includes(sourceRef.kind)) || !!timeEntryIds?.length

/** The position that shows somebody on the quote. Without a day rate it has no price, and the quote asks for one. */
export function lineOfCrew(crew: QuoteCrewLine, place: LinePlace): QuoteLineItem {
  const { dayRate, role = '', days = 1 } = crew
  const { unitPrice, ...line } = projectDayRateLineToQuoteLine({ name: role, ...crew }, days, place)
  return {
    ...line,
    ...(dayRate !== undefined && { unitPrice }),
    sourceRef: { kind: 'crew', id: crew.id },
  }
}

export const isOnQuote = ({ lineItems = [] }: Quote, crew: QuoteCrewLine): boolean =>
  lineItems.some(isOf(crew))

const hoursOf = ({ baseHours = 0 }: QuoteCrewLine): number => (baseHours > 0 ? baseHours : 10)

/** Whether a line names one sum for all of its days. Confirmed orders have the units of invoices. */
export const isOneSum = ({ unit = '' }: Pick<QuoteLineItem, 'unit'>): boolean =>
  unit === 'Pauschal' || unit === 'flat'

/** The days that a line sells of somebody, and what one of them costs. It may count hours, or name one sum for all. */
export function soldDays(
  line: QuoteLineItem,
  crew: QuoteCrewLine,
): Required<Pick<QuoteCrewLine, 'days' | 'dayRate'>> {
  const { unit, quantity = 0, unitPrice = 0 } = line
  const hours = hoursOf(crew)
  if (unit === 'hour') return { days: Math.ceil(quantity / hours), dayRate: roundMoney(unitPrice * hours) }
  if (!isOneSum(line)) return { days: quantity, dayRate: unitPrice }
  const days = crew.days || 1
  return { days, dayRate: roundMoney((quantity * unitPrice) / days) }
}

/** The line after somebody has changed its person. One sum for all days stays the same for more of them. */
function lineAfterCrew(line: QuoteLineItem, crew: QuoteCrewLine, patch: Partial<QuoteCrewLine>) {
  const { unit, quantity } = line
  const { dayRate = 0, days = 0 } = crew
  const isSum = isOneSum(line)
  const hours = unit === 'hour' ? hoursOf(crew) : 1
  const price = isSum ? (dayRate * days) / (quantity || 1) : dayRate / hours
  return {
    ...line,
    ...('role' in patch && { description: patch.role ?? '' }),
    ...('dayRate' in patch && { unitPrice: roundMoney(price, priceDecimals) }),
    ...('days' in patch && !isSum && { quantity: days * hours }),
  }
}

/** Who works on the job, with what they get for meals: nobody whom the customer could choose, and has not chosen. */
export function crewOfOrder(quote: Quote): Required<Pick<Quote, 'crewLines' | 'lineItems'>> {
  const { crewLines = [], lineItems = [] } = quote
  const chosen = new Set(applySelections(lineItems, selectionsOf(quote)).map(({ id }) => id))
  const isOrdered = ({ id, kind }: QuoteLineItem) =>
    chosen.has(id) || (kind !== 'optional' && kind !== 'alternative')
  return {
    crewLines: crewLines.filter((crew) => lineItems.filter(isOf(crew)).every(isOrdered)),
    lineItems: lineItems.filter(isOrdered),
  }
}

/** Whose work the customer buys. Others are only planned. */
export const soldCrewIds = (quote: Quote): string[] =>
  crewOfOrder(quote).lineItems.flatMap(({ sourceRef }) => (sourceRef?.kind === 'crew' ? sourceRef.id : []))

/** Crew and the positions that show it say the same: a change of either is one of both. */
export function withCrew(quote: Quote, id: string, patch: Partial<QuoteCrewLine>): Partial<Quote> {
  const { crewLines = [], lineItems = [] } = quote
  const patched = crewLines.map((known) => (known.id === id ? { ...known, ...patch } : known))
  const changed = patched.find((known) => known.id === id)
  const lines = lineItems.map((line) =>
    changed && isOf(changed)(line) ? lineAfterCrew(line, changed, patch) : line,
  )
  const crew = crewAfterLines(patched, lines)
  return { crewLines: crew, lineItems: perDiemsAfterCrew(lines, quote, crew) }
}

/** Takes somebody off the quote, with all lines that are theirs. */
export function withoutCrew({ crewLines = [], lineItems = [] }: Quote, id: string): Partial<Quote> {
  const gone = crewLines.find((crew) => crew.id === id) ?? { id }
  return {
    crewLines: crewLines.filter((crew) => crew !== gone),
    lineItems: lineItems.filter((line) => !isOf(gone)(line) && !isPerDiemOf(gone)(line)),
  }
}

/** The crew as it follows from the lines, after somebody edited those of the quote. */
export function crewAfterLines(
  crewLines: readonly QuoteCrewLine[],
  lines: readonly QuoteLineItem[],
  { lineItems: before = [], ...quote }: Partial<Quote> = {},
): QuoteCrewLine[] {
  return crewLines.map((crew) => {
    const line = lines.find(isOf(crew))
    if (!line) return crew
    // Whoever makes one sum of three days has most often written "1" for them before.
    const isSumNow = isOneSum(line) && before.some((old) => isOf(crew)(old) && old.unit === 'Tag')
    const service = isSumNow ? daysOfService(quote) : 0
    const { days, dayRate } = soldDays(line, service ? { ...crew, days: service } : crew)
    const rate = line.unitPrice === undefined ? crew.dayRate : dayRate
    return rate === crew.dayRate && days === crew.days
      ? crew
      : { ...crew, days, ...(rate !== undefined && { dayRate: rate }) }
  })
}

/** Shows somebody on the quote, or only plans with them. */
export function toggleOnQuote(quote: Quote, crew: QuoteCrewLine, taxRate: number): QuoteLineItem[] {
  const { lineItems = [] } = quote
  return isOnQuote(quote, crew)
    ? lineItems.filter((line) => !isOf(crew)(line))
    : [...lineItems, lineOfCrew(crew, { ord: lineItems.length + 1, taxRate })]
}
