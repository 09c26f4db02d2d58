import { isRecord } from '@/shared/utils/plain'
import type { Category, Project } from '@/types'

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

function forNextJob<T>(value: T): T
function forNextJob(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(forNextJob)
  if (!isRecord(value)) return value
  const fields = Object.entries(value).filter(([field]) => !ofOneJob.has(field))
  return Object.fromEntries(fields.map(([field, entry]) => [field, forNextJob(entry)]))
}

/** The gear with nothing approved or requested yet; what was struck out stays so. */
const notYetOrdered = (categories: readonly Category[] = []): Category[] =>
  categories
    // Timesheets write their gear into the project that they belong to.
    .filter(({ isFromTimeTracking }) => !isFromTimeTracking)
    .map((category) => ({
      ...category,
      items: category.items.map((item) =>
        item.status === 'canceled' ? item : { ...item, status: 'needed' as const },
      ),
    }))

/** Gear, cameras and requirements of a project as the next one begins with them. */
export const withoutJob = ({
  categories,
  temporaryGear,
  settings,
  projectRequirements,
  ...others
}: Partial<Project>): Partial<Project> => ({
  ...others,
  categories: forNextJob(notYetOrdered(categories)),
  temporaryGear: forNextJob(notYetOrdered(temporaryGear)),
  ...(settings && { settings: forNextJob(settings) }),
  ...(projectRequirements && { projectRequirements: forNextJob(projectRequirements) }),
})
