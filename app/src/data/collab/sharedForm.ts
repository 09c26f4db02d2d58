import { roundMoney } from '@common/money'
import { merge } from '@/data/changes'
import { mapSuppliers } from '@/data/projects'
import { differenceOf } from '@/shared/utils/difference'
import { isRecord } from '@/shared/utils/plain'
import { mapRecords, withFields } from '@/shared/utils/shape'
import type { Category, GearItem, Project, ProjectSnapshot, ProviderAssignment } from '@/types'
import type { ShootLocation } from '../records/project-sections/productionHub'
import { placeFields } from './placeFields'
import {
  budgetSections,
  insurancePrices,
  locationPrices,
  type Rate,
  type Rates,
  rowPrices,
  setPrices,
  shareRates,
} from './priceFields'

// A project is cut in two before it leaves the device: what all members share, and what only those receive who may see
// money. The rest stays with whoever keeps it.

const ownFields: readonly string[] = [...placeFields, 'trashed', 'lastEdited', 'ownerUid', 'syncRev']

export type SharedBudget = Partial<Pick<Project, (typeof budgetSections)[number]>> & {
  /** What single rows cost, by the field that says so and the id of the row. */
  rates?: Rates
}

type PaidRow = { id: string }
type ChangeRow = <T extends object>(row: T, field: string, id: string) => T

const mapRows = (rows: unknown, field: string, change: ChangeRow) =>
  Array.isArray(rows) ? mapRecords<PaidRow>(rows, (row) => change(row, field, row.id)) : rows

function mapVehicles<T extends Pick<Partial<Project>, 'projectRequirements'>>(
  holder: T,
  change: ChangeRow,
): T {
  const requirements = holder.projectRequirements
  if (!isRecord(requirements)) return holder
  const mapField = (part: object, field: string) =>
    field in part
      ? withFields(part, {
          [field]: mapRows((part as Record<string, unknown>)[field], rowPrices.vehicles, change),
        })
      : part
  const { transportation } = requirements
  const changed = withFields(
    mapField(requirements, 'vehicles'),
    isRecord(transportation) ? { transportation: mapField(transportation, 'cars') } : {},
  )
  return withFields(holder, { projectRequirements: changed } as Partial<T>)
}

/** What was agreed with those who supply gear, and what the sets of members and of their connections cost. */
function mapSupplied<T extends Pick<ProjectSnapshot, 'categories' | 'temporaryGear'>>(
  holder: T,
  change: ChangeRow,
): T {
  const inRow = (item: GearItem) =>
    item._gearSetId || item._fromOwnedGear === false
      ? setPrices.reduce((row, field) => change(row, field, item.id), item)
      : item
  const lists = (['categories', 'temporaryGear'] as const).flatMap((list) => {
    if (!Array.isArray(holder[list])) return []
    const categories = mapSuppliers(holder[list], (supplier) =>
      shareRates.reduce((share, field) => change(share, field, supplier.id), supplier),
    )
    const changed = mapRecords<Category>(categories, (category) =>
      withFields(category, { items: mapRecords(category.items, inRow) }),
    )
    return [[list, changed]]
  })
  return withFields(holder, Object.fromEntries(lists) as Partial<T>)
}

/** Own and rented gear are rows here, by the names that their settings have. */
function mapInsurance(project: Project, change: ChangeRow): Project {
  const { settings } = project
  const insurance = settings?.insuranceSettings
  if (!settings || !isRecord(insurance)) return project
  const sources = Object.entries(insurance).flatMap(([source, of]) =>
    isRecord(of) ? [[source, insurancePrices.reduce((row, field) => change(row, field, source), of)]] : [],
  )
  const insuranceSettings = withFields(insurance, Object.fromEntries(sources))
  return withFields(project, { settings: withFields(settings, { insuranceSettings }) })
}

function mapLocations(project: Project, change: ChangeRow): Project {
  const { productionHub } = project
  if (!isRecord(productionHub) || !Array.isArray(productionHub.shootLocations)) return project
  const shootLocations = mapRecords<ShootLocation>(productionHub.shootLocations, (location) =>
    locationPrices.reduce((row, field) => change(row, field, location.id), location),
  )
  return withFields(project, { productionHub: withFields(productionHub, { shootLocations }) })
}

const isOneOf = (fields: readonly string[], field: string) => fields.includes(field)

/** Where a rate stands in a project, by the field and the row that the budget knows it by. */
export const placeOfRate = (field: string, id: string): string[] =>
  isOneOf(insurancePrices, field) ? ['settings', 'insuranceSettings', id, field] : [id, field]

/** Changes every row that may say what it costs. */
function mapPaidRows(project: Project, change: ChangeRow): Project {
  const lists = ['crew', 'temporaryCrew', 'embeddedContacts'] as const
  const rows = lists.flatMap((list) =>
    project[list] ? [[list, mapRows(project[list], rowPrices[list], change)]] : [],
  )
  const insured = mapInsurance(withFields(project, Object.fromEntries(rows)), change)
  const changed = mapLocations(insured, change)
  return mapSupplied(mapVehicles(changed, change), change)
}

function withoutRate<T extends object>(row: T, field: string): T {
  if (!(field in row)) return row
  const { [field]: _rate, ...rest } = row as Record<string, unknown>
  return rest as T
}

const withRate = <T extends object>(row: T, field: string, rate: Rate): T =>
  withFields(row, { [field]: rate } as Partial<T>)

const rateIn = (row: object, field: string): unknown => (row as Record<string, unknown>)[field]

/** An empty price says as much as none. To take it out would look like somebody's edit, which survives a deletion. */
const isUnpriced = (rate: unknown) => rate === undefined || rate === null || rate === ''

/** Whether a price travels. Empty ones don't, and other texts are no prices but faults of old data. */
const isRate = (field: string, rate: unknown): rate is Rate =>
  typeof rate === 'number' || (typeof rate === 'string' && rate !== '' && isOneOf(locationPrices, field))

const cleanSnapshots = new WeakMap<object, ProjectSnapshot>()

/** Cleans a snapshot once: none of the many exports changes again. */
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
  const hidden: readonly string[] = [...ownFields, ...budgetSections]
  const clean = withoutOldRates(mapPaidRows(project, withoutRate))
  const kept = Object.entries(clean).filter(
    ([field, value]) => value !== undefined && !hidden.includes(field),
  )
  return Object.freeze(Object.fromEntries(kept))
}

/** Brings what the members share into a device's copy. Rows that did not change stay the same objects. */
export const withSharedProject = (project: Project, next: object): Project =>
  merge(project, differenceOf(toSharedProject(project), next))

/** The rows of sets that belong to the members themselves. */
export function findOwnSets(project: Project): ReadonlySet<string> {
  const categories = [...(project.categories ?? []), ...(project.temporaryGear ?? [])]
  const items = categories.flatMap((category) => category.items ?? [])
  return new Set(items.flatMap(({ id, _fromOwnedGear }) => (_fromOwnedGear === false ? [] : [id])))
}

/** What own gear costs that somebody has added since `known`: whoever sees no budget sends that apart from the rest. */
export function findNewSetPrices(project: Project, known: object): Rates {
  const own = findOwnSets(project)
  const before = findOwnSets(known as Project)
  const { rates = {} } = toSharedBudget(project)
  const fields = setPrices.map((field) => {
    const added = Object.entries(rates[field] ?? {}).filter(([id]) => own.has(id) && !before.has(id))
    return [field, Object.fromEntries(added)] as const
  })
  return Object.fromEntries(fields.filter(([, byRow]) => Object.keys(byRow).length))
}

/** The agreed rates by field and row; undefined where nothing is agreed. */
function ratesIn(project: Project): ReadonlyMap<string, unknown> {
  const rates = new Map<string, unknown>()
  mapPaidRows(project, (row, field, id) => {
    rates.set(`${field}/${id}`, rateIn(row, field))
    return row
  })
  return rates
}

const joinedIn = (row: object): readonly string[] => (row as ProviderAssignment).joinedIds ?? []

/** What is agreed for a row, and for those that it has taken in: they are gone from `present`. */
const agreedBy =
  (present: ReadonlyMap<string, unknown>, rateOf: (field: string, id: string) => unknown) =>
  (row: object, field: string, id: string): Rate | undefined => {
    const gone = isOneOf(shareRates, field)
      ? joinedIn(row).filter((other) => !present.has(`${field}/${other}`))
      : []
    const rates = [id, ...gone]
      .map((one) => rateOf(field, one))
      .filter((rate): rate is Rate => isRate(field, rate))
    return rates.length > 1
      ? roundMoney(rates.reduce((sum: number, rate) => sum + Number(rate), 0))
      : rates[0]
  }

/**
 * What others removed and took back returns without its rates: `known` still has them. Where somebody who sees no prices
 * has joined two rows, the one that is left gets what was agreed for both.
 */
export function withRatesBack(before: Project, after: Project, known: SharedBudget = {}): Project {
  if (before === after || !known.rates) return after
  const was = ratesIn(before)
  const present = ratesIn(after)
  const agreed = agreedBy(present, (field, id) => {
    const key = `${field}/${id}`
    return was.has(key) || !present.has(key) ? was.get(key) : known.rates?.[field]?.[id]
  })
  return mapPaidRows(after, (row, field, id) => {
    const rate = agreed(row, field, id)
    return rate === undefined ? row : withRate(row, field, rate)
  })
}

/**
 * The copy of somebody who sees no budget: what they agreed on with a connection stays. Earlier versions of the application
 * let all members have what `received` names, and before that also what rental houses ask.
 */
export function withoutReceivedRates(project: Project, received: object = {}): Project {
  const rates = ratesIn(received as Project)
  const isOfOthers = (row: object, field: string, id: string) =>
    rates.get(`${field}/${id}`) !== undefined ||
    (field === 'customRate' && (row as ProviderAssignment).type === 'rental')
  return withoutOldRates(
    mapPaidRows(project, (row, field, id) => (isOfOthers(row, field, id) ? withoutRate(row, field) : row)),
  )
}

/** What a project costs. `known` has rates of rows that are not here yet: leaving them out would delete them. */
export function toSharedBudget(project: Project, known: SharedBudget = {}): SharedBudget {
  const present = new Set<string>()
  const rates: Rates = {}
  mapPaidRows(project, (row, field, id) => {
    present.add(`${field}/${id}`)
    for (const other of joinedIn(row)) present.add(`${field}/${other}`)
    const rate = rateIn(row, field)
    if (isRate(field, rate)) rates[field] = { ...rates[field], [id]: rate }
    return row
  })
  for (const [field, others] of Object.entries(known.rates ?? {})) {
    for (const [id, rate] of Object.entries(others)) {
      if (!present.has(`${field}/${id}`)) rates[field] = { ...rates[field], [id]: rate }
    }
  }
  return { ...moneyOf(project), ...(Object.keys(rates).length && { rates }) }
}

const moneyOf = (holder: SharedBudget) =>
  Object.fromEntries(
    budgetSections.flatMap((field) => (holder[field] === undefined ? [] : [[field, holder[field]]])),
  )

/** Brings the money of the members who see it into a device's copy; without any, the copy loses its own. */
export function withSharedBudget(project: Project, next: SharedBudget = {}): Project {
  const money = merge(moneyOf(project), differenceOf(moneyOf(project), moneyOf(next)))
  const agreed = agreedBy(ratesIn(project), (field, id) => next.rates?.[field]?.[id])
  const paid = mapPaidRows(project, (row, field, id) => {
    const rate = agreed(row, field, id)
    if (rate !== undefined) return withRate(row, field, rate)
    return isUnpriced(rateIn(row, field)) ? row : withoutRate(row, field)
  })
  const others = Object.entries(paid).filter(([field]) => !isOneOf(budgetSections, field))
  return { ...(Object.fromEntries(others) as unknown as Project), ...money }
}

/** A project for somebody who may no longer see its budget. */
export const withoutBudget = (project: Project): Project => withoutOldRates(withSharedBudget(project))
