import { isGiven } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { wantedItems } from './gear-list/comingItems'
import { summaryOf } from './projectSummary'

export interface ReadyPart {
  key: 'days' | 'crew' | 'prices' | 'gear' | 'tasks'
  done: number
  total: number
}

/** What has to be settled before the shoot; what has no entry yet is missing here. */
export function readyPartsOf(project: Project): ReadyPart[] {
  const { shootSchedule, crew = [], temporaryCrew = [], checklists, categories, temporaryGear } = project
  const items = wantedItems([...categories, ...temporaryGear])
  const part = <Row>(key: ReadyPart['key'], rows: readonly Row[], isDone: (row: Row) => unknown) =>
    rows.length ? [{ key, done: rows.filter(isDone).length, total: rows.length }] : []
  const rented = items.flatMap(({ providerAssignments }) =>
    (providerAssignments ?? []).filter(({ type }) => type === 'rental'),
  )
  const undated = (shootSchedule?.shootingPeriods ?? []).flatMap(({ start }) => (start ? [] : ['']))
  return [
    ...part('days', [...summaryOf(project).shootingDays, ...undated], (day) => day),
    ...part('crew', [...crew, ...temporaryCrew], ({ name, contactId }) => name?.trim() || contactId),
    // What a house lends for nothing has a price, too.
    ...part('prices', rented, ({ customRate }) => isGiven(customRate)),
    ...part('gear', items, ({ status }) => status === 'approved'),
    ...part('tasks', checklists?.prep?.items ?? [], ({ checked }) => checked),
  ]
}

/** How far a project is, from 0 to 100: all parts count alike. Null while there are days at most: they make nothing ready. */
export const readyPercent = (parts: readonly ReadyPart[]): number | null =>
  parts.some(({ key }) => key !== 'days')
    ? Math.floor((100 * parts.reduce((sum, { done, total }) => sum + done / total, 0)) / parts.length)
    : null
