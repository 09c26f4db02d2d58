import { locationPrices, rowPrices } from '@/data/collab/priceFields'
import { buildEmbeddedContacts } from '@/data/normalizers'
import { withNothingOrdered, withoutDueDates } from '@/data/projects'
import type { ProductionHub } from '@/data/records/project-sections/productionHub'
import { isRecord } from '@/shared/utils/plain'
import type { Category, CrewMember, Project, SchedulePeriod, ShootSchedule } from '@/types'

/** What belongs to one job, wherever it stands in a set-up: its client, its days and what it pays. */
const ofOneJob: ReadonlySet<string> = new Set([
  'productionCompany',
  'startDate',
  'endDate',
  'specificDates',
  'datePeriods',
  'assignDatePeriods',
  'days',
  'dayCallTimes',
  'usageDates',
  '_ttUsage',
  'price',
  'unitPrice',
  'customRate',
  'agreedRate',
  'agreedDays',
  'agreedCurrency',
  'dailyRate',
  '_gearSetPricePerDay',
  '_gearSetPricePerWeek',
  '_gearSetPricePerMonth',
])

function without<T>(left: ReadonlySet<string>, value: T): T
function without(left: ReadonlySet<string>, value: unknown): unknown {
  if (Array.isArray(value)) return value.map((entry) => without(left, entry))
  if (!isRecord(value)) return value
  const fields = Object.entries(value).filter(([field]) => !left.has(field))
  return Object.fromEntries(fields.map(([field, entry]) => [field, without(left, entry)]))
}

const forNextJob = <T>(value: T): T => without(ofOneJob, value)

/** Timesheets write their gear into the project that they belong to. */
const gearToOrder = (categories: readonly Category[] = []): Category[] =>
  withNothingOrdered(categories.filter(({ isFromTimeTracking }) => !isFromTimeTracking))

const forNextCrew = (crew: readonly CrewMember[]): CrewMember[] =>
  forNextJob(crew).map(({ unavailablePeriods, ...member }) => member)

/** As many periods as before, each at its place where the places come along, and none with a day. */
function scheduleShape(schedule: ShootSchedule, hasPlaces: boolean): ShootSchedule {
  const shapes = (periods: readonly SchedulePeriod[] = []): SchedulePeriod[] =>
    periods.map(({ id, locationId }) => ({
      ...(id && { id }),
      start: '',
      end: '',
      ...(hasPlaces && locationId && { locationId }),
    }))
  return {
    prepPeriods: shapes(schedule.prepPeriods),
    shootingPeriods: shapes(schedule.shootingPeriods),
    returnDays: shapes(schedule.returnDays),
  }
}

/** The places themselves. What was agreed there for some days, and pictures, which are files of the other project, stay there. */
const placesOf = ({ shootLocations, ...hub }: ProductionHub): ProductionHub => ({
  ...hub,
  ...(shootLocations && {
    shootLocations: shootLocations.map(
      ({ status, availableDates, sceneIds, photos, sketch, ...location }) => location,
    ),
  }),
})

/** What people and places cost belongs to the budget, and stays behind with it. */
export function withoutRates<T extends Partial<Project>>(setUp: T): T {
  const rates = new Set<string>([...locationPrices, ...Object.values(rowPrices)])
  const { crew, temporaryCrew, embeddedContacts, productionHub } = setUp
  return {
    ...setUp,
    ...(crew && { crew: without(rates, crew) }),
    ...(temporaryCrew && { temporaryCrew: without(rates, temporaryCrew) }),
    ...(embeddedContacts && { embeddedContacts: without(rates, embeddedContacts) }),
    ...(productionHub && { productionHub: without(rates, productionHub) }),
  }
}

/** The set-up of a project as the next one begins with it. */
export const withoutJob = ({
  categories,
  temporaryGear,
  settings,
  projectRequirements,
  crew,
  temporaryCrew,
  embeddedContacts,
  shootSchedule,
  checklists,
  productionHub,
  ...others
}: Partial<Project>): Partial<Project> => ({
  ...others,
  ...(crew && { crew: forNextCrew(crew) }),
  ...(temporaryCrew && {
    temporaryCrew: forNextCrew(temporaryCrew).map((member) => ({
      ...member,
      dateMode: 'specific' as const,
      specificDates: [],
    })),
  }),
  // The client is among them as well.
  ...(embeddedContacts && {
    embeddedContacts: buildEmbeddedContacts(
      { crew, temporaryCrew, categories, temporaryGear, embeddedContacts },
      () => undefined,
    ),
  }),
  ...(shootSchedule && { shootSchedule: scheduleShape(shootSchedule, productionHub !== undefined) }),
  ...(checklists && { checklists: withoutDueDates(checklists) }),
  ...(productionHub && { productionHub: placesOf(productionHub) }),
  categories: forNextJob(gearToOrder(categories)),
  temporaryGear: forNextJob(gearToOrder(temporaryGear)),
  ...(settings && { settings: forNextJob(settings) }),
  ...(projectRequirements && { projectRequirements: forNextJob(projectRequirements) }),
})
