import { dayNumber, instantAt, toDay } from '@common/wallTime'
import { type ActivityFilter, type ActivityRow, traceMark } from '@/data/collab/activity/activityLogService'
import type { Translate } from '@/i18n'
import {
  type ActivityKind,
  activityKindOptions,
  activityKinds,
} from '@/shared/components/activity/activityKinds'

export const anything = 'all'

/** The filter as the fields above the list hold it. Days are "YYYY-MM-DD", or empty. */
export interface FeedChoice {
  person: string
  kind: ActivityKind | typeof anything
  first: string
  last: string
}

export const noChoice: FeedChoice = { person: anything, kind: anything, first: '', last: '' }

export const kindOptions = (t: Translate): { value: FeedChoice['kind']; label: string }[] => [
  { value: anything, label: t('activityFeed.kinds.all', 'All changes') },
  ...activityKindOptions(t),
]

/** Days begin and end where the person is. */
const startOf = (day: string) => instantAt(day, 0)?.toISOString()

export const toFilter = ({ person, kind, first, last }: FeedChoice): ActivityFilter => ({
  actor: person === anything ? undefined : person,
  actions: kind === anything ? undefined : activityKinds[kind],
  from: first ? startOf(first) : undefined,
  to: last ? startOf(toDay(dayNumber(last) + 1)) : undefined,
})

/** Whether a new entry belongs to what is shown. */
export const isWanted = (
  { actor, actions, from, to }: ActivityFilter,
  { actor_uid, action, created_at }: ActivityRow,
): boolean =>
  !action.startsWith(traceMark) &&
  (!actor || actor === actor_uid) &&
  (!actions || actions.includes(action)) &&
  (!from || Date.parse(created_at) >= Date.parse(from)) &&
  (!to || Date.parse(created_at) < Date.parse(to))
