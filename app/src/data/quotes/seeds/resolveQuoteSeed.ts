/*
 * Builds the first draft of a quote from a project, a timesheet or a sub-rental. resolveQuoteSeed
 * reads the reference, finds the record in the sources and hands it to the builder for its kind.
 * Each builder takes a snapshot of the customer, turns the record into lines and names where they
 * came from in sourceRefs. The lines go through numbered last, which settles their ids and order.
 * Failures come back as a reason, and nothing is stored here.
 */
import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { type AddressBook, addressBookOf } from '@/data/contacts'
import {
  customerSnapshotFromProject,
  customerSnapshotFromRental,
  customerSnapshotFromTimesheet,
  type Home,
  parseSourceRef,
  serviceDaysOfProject,
  termsOfContact,
  timesheetToBillingLines,
} from '@/data/invoices'
import { type ProviderPricing, setLineId } from '@/data/projects'
import type { Contact } from '@/data/records/contacts'
import type { Agreement } from '@/data/records/customAgreements'
import type { Quote, QuoteCrewLine, QuoteLineItem } from '@/data/records/customerQuotes'
import type { InvoiceLineItem } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { taxTreatmentOf } from '@/data/rental'
import { depositText } from '@/data/rental/depositText'
import { notesForRenter } from '@/data/rental/project-link'
import { type ComputedEntry, currencyOf } from '@/data/time-tracking'
import type { Translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import type { Project } from '@/types'
import { crewOfProject, lineOfCrew, personOfSheet } from '../crewLines'
import { markedUp } from '../markup'
import { countShootDays } from './days'
import {
  type LinePlace,
  ownedGearByProjectItem,
  pricedLineToQuoteLine,
  projectCostLineToQuoteLine,
  projectGearLineToQuoteLine,
} from './sourceLines'

/**
 * What the caller has loaded. All of it is optional: a missing list counts as empty, so a record
 * that isn't loaded ends as "sourceMissing".
 */
export interface QuoteSources {
  projects?: readonly Project[]
  contacts?: AddressBook
  /** What the gear of the project costs. */
  rentalSummary?: readonly ProviderPricing[] | null
  timesheets?: readonly TimesheetProject[]
  /** Computed, and only those that pay something. */
  timesheetEntries?: readonly ComputedEntry[]
  subrentals?: readonly RentalTransaction[]
  customAgreements?: readonly Agreement[]
  quotes?: readonly Quote[]
}

export interface SeedTerms {
  /** Translates into the customer's language. */
  t: Translate
  locale: 'de' | 'en'
  /** Who offers it. */
  home?: Home
  /** The tax rate in percent, for what names none. */
  taxRate: number
  /** The markup in percent, where the customer has none of their own. */
  markupPercent: number
  /** The seller's: whatever they sell, they charge no tax. */
  isSmallBusiness?: boolean
  /** The currency of the quote, where its source names none. */
  currency: string
  /** The bill of a sub-rental. */
  billOf: (rental: RentalTransaction) => readonly InvoiceLineItem[]
}

/**
 * Check ok before reading on: the seed exists only on success, and the reason only on failure.
 */
export type SeedResult =
  | {
      ok: true
      seed: Partial<Quote>
      /** Gear of others that is left out, as nobody has named its price, such as "2× Crane". */
      unpriced?: readonly string[]
    }
  | { ok: false; reason: 'malformed' | 'sourceMissing' | 'unknownKind' }

/** A row that two providers supply, or two sources have, would be one line otherwise. */
function numbered(lines: readonly QuoteLineItem[]): QuoteLineItem[] {
  const known = new Set<string>()
  return lines.map((line, index) => {
    // The first line with an id keeps it, since the id leads back to the row it was made from;
    // later ones get a new id.
    const id = known.has(line.id) ? generateId() : line.id
    known.add(id)
    // This overwrites the ord that the line came with, so builders can pass a placeholder such as
    // 0.
    return { ...line, id, ord: index + 1 }
  })
}

/**
 * Stands in where no contacts are given, so that lookups find nobody instead of failing.
 */
const nobody = addressBookOf([])

/**
 * A markup of 0 at the contact counts as their own; only a missing one falls back to the usual
 * markup.
 */
const markupOf = (snapshot: Quote['customerSnapshot'], { contacts }: QuoteSources, usual: number) =>
  contacts?.find(snapshot?.contactId)?.defaultMarkupPercent ?? usual

function referenceOf(contact: Contact | undefined, { shown }: AddressBook): Partial<Quote> {
  const { customerReference: poNumber } = termsOfContact(contact, shown)
  // An empty object rather than an undefined poNumber, so that spreading it adds no key.
  return poNumber ? { poNumber } : {}
}

const customerFields = (
  customerSnapshot: NonNullable<Quote['customerSnapshot']>,
  contacts: AddressBook,
): Partial<Quote> => ({
  customerSnapshot,
  ...referenceOf(contacts.find(customerSnapshot.contactId), contacts),
  customerId: customerSnapshot.contactId ?? null,
  language: customerSnapshot.customerLanguage ?? 'de',
})

/** Gear sets are one position; what they hold goes out with them. */
const setIdsByLine = ({ categories, temporaryGear }: Project): Map<string, string> =>
  new Map(
    [...categories, ...temporaryGear].flatMap(({ id, items }) =>
      items.flatMap(({ _gearSetId: setId }) => (setId ? [[setLineId(id, setId), setId] as const] : [])),
    ),
  )

/**
 * Turns the price summary of a project into lines. Own gear stays even without a price, and goes
 * without markup; gear of others needs a price and gets the markup on top.
 */
function gearLines(project: Project, sources: QuoteSources, place: LinePlace, markup: number) {
  const owned = ownedGearByProjectItem(project)
  const sets = setIdsByLine(project)
  return (sources.rentalSummary ?? []).flatMap(({ isOwn, lineItems }) =>
    lineItems
      // What others supply is only offered where somebody knows its price.
      .filter(({ hasPrice }) => isOwn || hasPrice)
      .map((entry) => {
        // A set's entry has the id that setLineId makes from its list and the set, which is how
        // the map above knows it.
        const setId = sets.get(entry.item.id)
        const ownedId = owned.get(entry.item.id)
        // A set comes first, whoever supplies it. Single gear gets a reference only if it is own
        // gear and an item is known for its row.
        const gear = setId
          ? ({ kind: 'gearSet', id: setId } as const)
          : isOwn && ownedId
            ? ({ kind: 'ownedGear', id: ownedId } as const)
            : undefined
        const line = projectGearLineToQuoteLine(entry, place, gear)
        return isOwn ? line : markedUp(line, markup)
      }),
  )
}

/** What others supply for a price that nobody has named so far. */
const unpricedGear = ({ rentalSummary }: QuoteSources): string[] =>
  (rentalSummary ?? [])
    .filter(({ isOwn }) => !isOwn)
    .flatMap(({ lineItems }) => lineItems.filter(({ hasPrice }) => !hasPrice))
    .map(({ item }) => `${item.quantity || 1}× ${item.name}`)

/** Positions that somebody has added to the budget. */
const budgetLines = ({ budget = {} }: Project, place: LinePlace): QuoteLineItem[] =>
  (budget.customLines ?? []).flatMap(({ id, label }) => {
    // The amount is stored apart from its label, under "custom_" and the id. Missing or unreadable
    // amounts become 0, and what isn't above 0 makes no line.
    const price = Number(budget[`custom_${id}`]) || 0
    return price > 0 ? projectCostLineToQuoteLine({ id, name: label, price }, place) : []
  })

/** Allowances of each person whose days brought any so far. */
function perDiemLines(
  days: number,
  entries: readonly ComputedEntry[],
  personOf: (sheetId: string) => QuoteCrewLine | undefined,
  { t }: SeedTerms,
  place: LinePlace,
): QuoteLineItem[] {
  // Days without an allowance are left out here, so they don't lower the average below.
  const paid = entries.filter(({ perDiem = 0 }) => perDiem > 0)
  // Groups form around the crew line itself, so two timesheets of one person share a line. Entries
  // for which no person is found share one group without a person.
  const byPerson = groupBy(paid, ({ timesheetProjectId = '' }) => personOf(timesheetProjectId))
  return [...byPerson].map(([person, noted]) => {
    // The price is the average of the noted days: 28 and 14 give 42 / 2 = 21. A group has at least
    // one entry, so this never divides by zero.
    const price = roundMoney(noted.reduce((sum, { perDiem = 0 }) => sum + perDiem, 0) / noted.length)
    const name = [t('timeTracking.pay.perDiem', 'Per diem'), person?.role].filter(Boolean).join(', ')
    // Noted days give the price, planned days the quantity: one noted day at 28 and a shoot of 3
    // days sell 3 × 28. Without a schedule, the noted days are what is counted.
    const quantity = days ? (person?.days ?? days) : noted.length
    // The reference to the person is what ties the allowance to their crew line. Without a person,
    // it names the timesheet of the first entry.
    const sourceRef = person
      ? { kind: 'perDiem', id: person.id }
      : { kind: 'timesheet', id: noted[0]?.timesheetProjectId ?? '' }
    return { ...projectCostLineToQuoteLine({ name, price, quantity }, place), unit: 'Tag', sourceRef }
  })
}

/**
 * Puts the lines in a fixed order: crew, gear, budget positions, allowances. The crew lines are
 * made first, because the line items and the search for whose allowance it is both build on them.
 */
function projectSeed(project: Project, sources: QuoteSources, terms: SeedTerms): Partial<Quote> {
  const { contacts = nobody, timesheets = [], timesheetEntries = [], customAgreements, quotes } = sources
  const customer = customerSnapshotFromProject(project, contacts, terms.home)
  const { currency } = terms
  // The ord of 0 is only a placeholder that numbered replaces.
  const place: LinePlace = { ord: 0, taxRate: terms.taxRate, projectId: project.id }
  // These timesheets may be in other currencies. They still count for the crew and are named as
  // sources; only their allowances are held back.
  const linked = timesheets.filter(
    ({ linkedProjectId, deleted }) => !deleted && linkedProjectId === project.id,
  )
  // Allowances in another currency can't stand on this quote.
  const sheetIds = new Set(linked.filter((sheet) => currencyOf(sheet) === currency).map(({ id }) => id))
  const days = countShootDays(project)
  const crewLines = crewOfProject(project, linked, { days, currency, customAgreements, quotes, contacts })
  // An entry without a timesheet looks up an empty id and so drops out, unless a timesheet had
  // that id.
  const entries = timesheetEntries.filter(({ timesheetProjectId }) => sheetIds.has(timesheetProjectId ?? ''))
  // Looks among the linked timesheets only, and answers with one of the crew lines above, or
  // nothing.
  const personOf = (sheetId: string) =>
    personOfSheet(
      linked.find(({ id }) => id === sheetId),
      project,
      crewLines,
    )
  return {
    ...customerFields(customer, contacts),
    ...serviceDaysOfProject(project),
    currency,
    projectId: project.id,
    crewLines,
    lineItems: numbered([
      ...crewLines.map((crew) => lineOfCrew(crew, place)),
      ...gearLines(project, sources, place, markupOf(customer, sources, terms.markupPercent)),
      ...budgetLines(project, place),
      ...perDiemLines(days, entries, personOf, terms, place),
    ]),
    sourceRefs: [{ kind: 'project', id: project.id }, ...linked.map(({ id }) => ({ kind: 'timesheet', id }))],
  }
}

/**
 * Bills the entries of one timesheet as they were worked. The quote takes the currency of the
 * timesheet, so its entries need no check against the currency in the terms.
 */
function timesheetSeed(sheet: TimesheetProject, sources: QuoteSources, terms: SeedTerms): Partial<Quote> {
  const { contacts = nobody, projects = [], timesheetEntries = [] } = sources
  // The project is optional: without it, the customer comes from the timesheet and projectId is
  // null.
  const project = projects.find(({ id }) => id === sheet.linkedProjectId)
  const entries = timesheetEntries.filter(({ timesheetProjectId }) => timesheetProjectId === sheet.id)
  const lines = timesheetToBillingLines(entries, sheet, terms)
  // Sorted as text, which is the order of time for dates such as 2026-03-01. The first and last
  // become the service period, and without entries both are null.
  const days = entries.map(({ date }) => date).sort()
  return {
    ...customerFields(customerSnapshotFromTimesheet(sheet, project, contacts, terms.home), contacts),
    projectId: project?.id ?? null,
    currency: currencyOf(sheet),
    leistungsdatumStart: days[0] ?? null,
    leistungsdatumEnd: days.at(-1) ?? null,
    lineItems: numbered(
      lines.map(({ unit, ...line }, index) => {
        const seeded = pricedLineToQuoteLine(
          { ...line, id: generateId() },
          { ord: index + 1, taxRate: terms.taxRate },
        )
        // A flat unit gets its German name and other units stay as they are. For days, or no unit,
        // the unit that the line was seeded with remains.
        return unit && unit !== 'day' ? { ...seeded, unit: unit === 'flat' ? 'Pauschal' : unit } : seeded
      }),
    ),
    sourceRefs: [{ kind: 'timesheet', id: sheet.id }],
  }
}

/** What the renter reads below the prices: terms, and what they leave until the gear is back. */
function remarksOn(rental: RentalTransaction, { t, locale, currency, taxRate }: SeedTerms): QuoteLineItem[] {
  // No deposit, or one of 0, leaves false in the list below, where it drops out like empty notes
  // do.
  const { deposit_amount: amount = 0 } = rental
  const deposit = amount > 0 && depositText(t, locale, { amount, currency: rental.currency || currency })
  return [notesForRenter(rental), deposit].flatMap((description) =>
    // On the invoice they are lines without a price: another rate would have a sum of its own there.
    description
      ? { id: generateId(), kind: 'freetext' as const, description, taxRate: rental.tax_rate ?? taxRate }
      : [],
  )
}

/**
 * Takes the lines from the bill of the rental and adds the markup to each of them. Terms and
 * deposit follow as free text, which has no price to mark up.
 */
function subrentalSeed(rental: RentalTransaction, sources: QuoteSources, terms: SeedTerms): Partial<Quote> {
  const customer = customerSnapshotFromRental(rental, sources.contacts ?? nobody, terms.home)
  const markup = markupOf(customer, sources, terms.markupPercent)
  const taxTreatment = taxTreatmentOf(rental)
  // Order matters in this object: the renter's reference comes after the customer's fields, so it
  // replaces the one that the contact has. A small business gets no tax treatment from the rental,
  // and a rental without an end lasts until its start date.
  return {
    ...customerFields(customer, sources.contacts ?? nobody),
    ...(!terms.isSmallBusiness && taxTreatment && { taxTreatment }),
    currency: rental.currency || terms.currency,
    ...(rental.renter_reference && { poNumber: rental.renter_reference }),
    leistungsdatumStart: rental.start_date || null,
    leistungsdatumEnd: rental.end_date || rental.start_date || null,
    lineItems: numbered([
      ...terms.billOf(rental).map(({ description = '', quantity = 1, unitPrice = 0, unit, ...line }) =>
        markedUp(
          {
            id: generateId(),
            kind: 'regular',
            description,
            quantity,
            unitPrice,
            unit: unit === 'flat' ? 'Pauschal' : 'Tag',
            taxRate: line.taxRate ?? terms.taxRate,
            ...(line.lineDiscountValue && {
              lineDiscount: { type: line.lineDiscountType ?? 'percent', value: line.lineDiscountValue },
            }),
            sourceRef: { kind: 'subrental', id: rental.id },
            ...(line.rentedItem && { rentedItem: line.rentedItem }),
          },
          markup,
        ),
      ),
      ...remarksOn(rental, terms),
    ]),
    sourceRefs: [{ kind: 'subrental', id: rental.id }],
  }
}

/** What a new quote begins with, from what an address names, such as "project:AB12". It never throws. */
export function resolveQuoteSeed(
  from: string | null | undefined,
  sources: QuoteSources,
  terms: SeedTerms,
): SeedResult {
  const source = parseSourceRef(from)
  if (!source) return { ok: false, reason: 'malformed' }
  const { kind, id } = source
  const isWanted = (record: { id: string }) => record.id === id
  // Functions, so that only the builder for the wanted kind runs.
  const seedOf = {
    project: () => {
      const project = sources.projects?.find(isWanted)
      return project && projectSeed(project, sources, terms)
    },
    timesheet: () => {
      const sheet = sources.timesheets?.find(isWanted)
      // Gives undefined where nothing is found and false where the timesheet is deleted. Both end
      // as "sourceMissing" below.
      return sheet && !sheet.deleted && timesheetSeed(sheet, sources, terms)
    },
    subrental: () => {
      const rental = sources.subrentals?.find(isWanted)
      return rental && !rental.deleted && subrentalSeed(rental, sources, terms)
    },
  }
  // Looks at own keys only: a kind such as "toString" would otherwise be found on the prototype.
  // The cast below relies on this check.
  if (!Object.hasOwn(seedOf, kind)) return { ok: false, reason: 'unknownKind' }
  const seed = seedOf[kind as keyof typeof seedOf]()
  if (!seed) return { ok: false, reason: 'sourceMissing' }
  // Only a project draws on the price summary, so other kinds have nothing to report.
  const unpriced = kind === 'project' ? unpricedGear(sources) : []
  // The key is absent rather than an empty list when all gear has its price.
  return { ok: true, seed, ...(unpriced.length > 0 && { unpriced }) }
}
