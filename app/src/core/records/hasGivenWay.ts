import { textFormOf } from '@/data/recordKind'
import { syncQuestions } from '@/data/records/syncMarks'
import { findKind } from '@/data/sync'
import { getLoaded, isLoaded } from './read'

/**
 * Whether a longer text that a form has saved gave way to what another device had written in the same moment. While the
 * form is open it can bring both together.
 */
export const hasGivenWay = (field: string, mine: unknown, current: unknown): boolean =>
  isLoaded(syncQuestions) &&
  getLoaded(syncQuestions).some(
    ({ type, path, mine: own, theirs }) =>
      path.at(-1) === field &&
      own === mine &&
      theirs === current &&
      textFormOf(findKind(type), field) === 'lines',
  )
