import { z } from 'zod'
import { findProject, updateProject } from '@/core/projects'
import { isTooLong } from '@/data/projects'
import { generateId } from '@/shared/utils/generateId'
import type { Project, SchedulePeriod, ShootSchedule } from '@/types'
import { ToolError } from '../account/ToolError'
import { changeLines, type Removals } from './before'
import { checkOrder, day } from './pages'

/** Where a project keeps its days, by the names that assistants know. */
const periodLists = { prep: 'prepPeriods', shooting: 'shootingPeriods', returns: 'returnDays' } as const
type PeriodList = keyof typeof periodLists
const listNames = Object.keys(periodLists) as PeriodList[]

export const period = z.strictObject({
  id: z.string().optional().describe('A period that is there already. Without it a new one is added'),
  start: day.optional(),
  end: day.optional().describe('The last day. A new period without it is a single day'),
  remove: z.boolean().optional().describe('Takes the period out of the project'),
})
type GivenPeriod = z.infer<typeof period>

type Named = SchedulePeriod & { id: string }

/** In older projects the first one that somebody typed has no id, and is known by its day until it gets one. */
const withId = (list: PeriodList, one: SchedulePeriod): SchedulePeriod =>
  one.id || !one.start ? one : { ...one, id: `${list}-${one.start}` }

/** Gives each period of these lists an id by which it is found again, wherever it moves. */
function withPeriodIds(project: Project, lists: readonly PeriodList[]): Project {
  const { shootSchedule } = project
  if (!shootSchedule) return project
  const named = lists.map((list) => [
    periodLists[list],
    (shootSchedule[periodLists[list]] ?? []).map((one) => withId(list, one)),
  ])
  return { ...project, shootSchedule: { ...shootSchedule, ...Object.fromEntries(named) } }
}

/** Rows in which somebody has just begun to type stay; the empty one of the form gives way. */
const periodsIn = ({ shootSchedule }: Project, list: PeriodList): Named[] =>
  (shootSchedule?.[periodLists[list]] ?? [])
    .map((one) => withId(list, one))
    .filter((one) => !!one.id) as Named[]

function changePeriod(known: Named, { start = known.start, end }: GivenPeriod): Named {
  const isSingle = !known.end || known.end === known.start
  const last = end ?? (isSingle ? start : known.end)
  checkOrder(start, last)
  if (isTooLong(start, last)) throw new ToolError('INVALID', 'More than a year. Check the year.')
  return { ...known, start, end: last === start ? '' : last }
}

function makePeriod(given: GivenPeriod): Named {
  if (!given.start) throw new ToolError('INVALID', 'A new period needs a start.')
  return changePeriod({ id: generateId(), start: '', end: '' }, given)
}

/** What can be changed of a period, under the names that assistants know. */
const toldPeriod = ({ start, end }: SchedulePeriod) => ({ start, end: end || start })

/** Changes the days that are named. Those that somebody else has added meanwhile stay. */
export async function changeDays(
  id: string,
  given: Partial<Record<PeriodList, GivenPeriod[] | undefined>>,
  removals: Removals,
) {
  const wanted = listNames.filter((list) => given[list])
  if (!wanted.length) return {}
  // Apart from the change: what is shot on a day follows it by its id.
  updateProject(id, (project) => withPeriodIds(project, wanted))
  const lists: Partial<ShootSchedule> = {}
  const before: Partial<Record<PeriodList, object[]>> = {}
  for (const list of wanted) {
    const known = periodsIn(findProject(id) as Project, list)
    const changes = await changeLines(known, given[list] ?? [], {
      place: [`${list}Period`, id],
      removals,
      make: makePeriod,
      change: changePeriod,
      tell: toldPeriod,
    })
    lists[periodLists[list]] = changes.lines
    before[list] = changes.before
  }
  updateProject(id, (project) => ({
    ...project,
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: [],
      returnDays: [],
      ...project.shootSchedule,
      ...lists,
    },
  }))
  return before
}

/** The days of a project, each with the id by which it can be changed. */
export const toldSchedule = (project: Project) =>
  Object.fromEntries(
    listNames.map((list) => [
      list,
      periodsIn(project, list)
        .filter(({ start }) => start)
        .map((one) => ({
          id: one.id,
          ...toldPeriod(one),
          ...(one.locationId && { locationId: one.locationId }),
        })),
    ]),
  ) as Record<PeriodList, object[]>
