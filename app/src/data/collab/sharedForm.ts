import { merge } from '@/data/changes'
import { mapSuppliers } from '@/data/projects'
import { differenceOf } from '@/shared/utils/difference'
import { isRecord } from '@/shared/utils/plain'
import { mapRecords, withFields } from '@/shared/utils/shape'
import type { Category, GearItem, Project, ProjectSnapshot, ProviderAssignment } from '@/types'
import { placeFields } from './placeFields'

// A project is cut in two before it leaves the device: what all members share, and what only those receive who may see
// money. The rest stays with whoever keeps it.

const ownFields: readonly string[] = [...placeFields, 'trashed', 'lastEdited', 'ownerUid', 'syncRev']

const moneyFields = [
  ...(['budget', 'billingActuals', 'billingSettings', 'rentalBudget', 'totals'] as const),
  'parsedRentalQuote',
] as const

type Rates = Record<string, Record<string, number>>

export type SharedBudget = Partial<Pick<Project, (typeof moneyFields)[number]>> & {
  /** What single rows cost, by the field that says so and the id of the row. */
  rates?: Rates
}

type PaidRow = { id: string }
type ChangeRow = (row: PaidRow, field: string) => PaidRow

const mapRows = (rows: unknown, field: string, change: ChangeRow) =>
  Array.isArray(rows) ? mapRecords<PaidRow>(rows, (row) => change(row, field)) : rows

function mapVehicles<T extends Pick<Partial<Project>, 'projectRequirements'>>(
  holder: T,
  change: ChangeRow,
): T {
  const requirements = holder.projectRequirements
  if (!isRecord(requirements)) return holder
  const mapField = (part: object, field: string) =>
    field in part
      ? withFields(part, { [field]: mapRows((part as Record<string, unknown>)[field], 'dailyRate', change) })
      : part
  const { transportation } = requirements
  const changed = withFields(
    mapField(requirements, 'vehicles'),
    isRecord(transportation) ? { transportation: mapField(transportation, 'cars') } : {},
  )
  return withFields(holder, { projectRequirements: changed } as Partial<T>)
}

const setPrices = ['_gearSetPricePerDay', '_gearSetPricePerWeek', '_gearSetPricePerMonth']
/** What says how much suppliers ask. */
export const supplierFields: readonly string[] = ['customRate', ...setPrices]

/** What was agreed with those who supply gear, and what connections show only to some people: the prices of their sets. */
function mapSupplied<T extends Pick<ProjectSnapshot, 'categories' | 'temporaryGear'>>(
  holder: T,
  change: ChangeRow,
): T {
  const inRow = (item: GearItem) =>
    item._fromOwnedGear === false ? (setPrices.reduce<PaidRow>(change, item) as GearItem) : item
  const lists = (['categories', 'temporaryGear'] as const).flatMap((list) => {
    if (!Array.isArray(holder[list])) return []
    const categories = mapSuppliers(
      holder[list],
      (supplier) => change(supplier, 'customRate') as typeof supplier,
    )
    const changed = mapRecords<Category>(categories, (category) =>
      withFields(category, { items: mapRecords(category.items, inRow) }),
    )
    return [[list, changed]]
  })
  return withFields(holder, Object.fromEntries(lists) as Partial<T>)
}

/** Changes every row that may say what it costs. */
function mapPaidRows(project: Project, change: ChangeRow): Project {
  const fields = {
    crew: 'dayRate',
    temporaryCrew: 'dayRate',
    embeddedContacts: 'rental_discount_percent',
  } as const
  const rows = Object.entries(fields).flatMap(([list, field]) => {
    const value = project[list as keyof typeof fields]
    return value ? [[list, mapRows(value, field, change)]] : []
  })
  return mapSupplied(mapVehicles(withFields(project, Object.fromEntries(rows)), change), change)
}

function withoutRate(row: PaidRow, field: string): PaidRow {
  if (!(field in row)) return row
  const { [field]: _rate, ...rest } = row as PaidRow & Record<string, unknown>
  return rest as PaidRow
}

const cleanSnapshots = new WeakMap<object, ProjectSnapshot>()

/** Of many exports none changes again, so that each is cleaned and hashed only once. */
function cleanSnapshot(snapshot: ProjectSnapshot): ProjectSnapshot {
  const clean = cleanSnapshots.get(snapshot) ?? mapSupplied(mapVehicles(snapshot, withoutRate), withoutRate)
  if (Object.isFrozen(snapshot)) cleanSnapshots.set(snapshot, clean)
  return clean
}

/** What was exported names vehicles and rented gear too. */
function withoutOldRates(project: Project): Project {
  const clean = <T extends { snapshot?: ProjectSnapshot }>(entry: T): T =>
    isRecord(entry?.snapshot)
      ? withFields(entry, { snapshot: cleanSnapshot(entry.snapshot) } as Partial<T>)
      : entry
  return withFields(project, {
    ...(project.baseline && { baseline: clean(project.baseline) }),
    ...(project.versionHistory && { versionHistory: mapRecords(project.versionHistory, clean) }),
  })
}

/** What all members have of a project. Applied twice it changes nothing. */
export function toSharedProject(project: Project): object {
  const hidden: readonly string[] = [...ownFields, ...moneyFields]
  const clean = withoutOldRates(mapPaidRows(project, withoutRate))
  const kept = Object.entries(clean).filter(
    ([field, value]) => value !== undefined && !hidden.includes(field),
  )
  return Object.freeze(Object.fromEntries(kept))
}

/** Brings what the members share into a device's copy. Rows that did not change stay the same objects. */
export const withSharedProject = (project: Project, next: object): Project =>
  merge(project, differenceOf(toSharedProject(project), next))

/** By field and row; undefined where nothing is agreed. */
function ratesIn(project: Project): ReadonlyMap<string, unknown> {
  const rates = new Map<string, unknown>()
  mapPaidRows(project, (row, field) => {
    rates.set(`${field}/${row.id}`, (row as unknown as Record<string, unknown>)[field])
    return row
  })
  return rates
}

/** What others removed and took back returns without its rates: `known` still has them. */
export function withRatesBack(before: Project, after: Project, known: SharedBudget = {}): Project {
  if (before === after || !known.rates) return after
  const present = ratesIn(before)
  return mapPaidRows(after, (row, field) => {
    const rate = present.has(`${field}/${row.id}`) ? undefined : known.rates?.[field]?.[row.id]
    return rate === undefined ? row : withFields(row, { [field]: rate } as Partial<PaidRow>)
  })
}

/**
 * The copy of somebody who sees no budget: what they agreed on with a connection stays. Earlier versions of the application
 * let all members have what `received` names, and before that also what rental houses ask.
 */
export function withoutReceivedRates(project: Project, received: object = {}): Project {
  const rates = ratesIn(received as Project)
  const isOfOthers = (row: PaidRow, field: string) =>
    rates.get(`${field}/${row.id}`) !== undefined ||
    (field === 'customRate' && (row as ProviderAssignment).type === 'rental')
  return withoutOldRates(
    mapPaidRows(project, (row, field) => (isOfOthers(row, field) ? withoutRate(row, field) : row)),
  )
}

/** What a project costs. `known` has rates of rows that are not here yet: leaving them out would delete them. */
export function toSharedBudget(project: Project, known: SharedBudget = {}): SharedBudget {
  const present = new Set<string>()
  const rates: Rates = {}
  mapPaidRows(project, (row, field) => {
    present.add(`${field}/${row.id}`)
    const rate = (row as unknown as Record<string, unknown>)[field]
    if (typeof rate === 'number') rates[field] = { ...rates[field], [row.id]: rate }
    return row
  })
  for (const [field, others] of Object.entries(known.rates ?? {}))
    for (const [id, rate] of Object.entries(others))
      if (!present.has(`${field}/${id}`)) rates[field] = { ...rates[field], [id]: rate }
  return { ...moneyOf(project), ...(Object.keys(rates).length && { rates }) }
}

const moneyOf = (holder: SharedBudget) =>
  Object.fromEntries(
    moneyFields.flatMap((field) => (holder[field] === undefined ? [] : [[field, holder[field]]])),
  )

/** Brings the money of the members who see it into a device's copy; without any, the copy loses its own. */
export function withSharedBudget(project: Project, next: SharedBudget = {}): Project {
  const money = merge(moneyOf(project), differenceOf(moneyOf(project), moneyOf(next)))
  const paid = mapPaidRows(project, (row, field) => {
    const rate = next.rates?.[field]?.[row.id]
    return rate === undefined
      ? withoutRate(row, field)
      : withFields(row, { [field]: rate } as Partial<PaidRow>)
  })
  const others = Object.entries(paid).filter(([field]) => !(moneyFields as readonly string[]).includes(field))
  return { ...(Object.fromEntries(others) as unknown as Project), ...money }
}

/** For somebody who may no longer see it. */
export const withoutBudget = (project: Project): Project => withoutOldRates(withSharedBudget(project))
