/*
 * Turns the costs that others have handed in into a flat list, newest first, and a function that
 * splits such a list by person, for the expenses list to show as a part of its own.
 */
import { groupBy } from '@common/groupBy'
import { useCallback, useMemo } from 'react'
import { useCrewCosts, useCrewNames } from '@/core/expenses'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { formatSum } from '@/shared/utils/readAmount'
import { newestFirst, sumOf } from '../list/parts'

/** What others have handed in, by person: a part of the list, and of no books. */
export function useCrewPart() {
  const { locale } = useTranslation()
  const { costs } = useCrewCosts()
  const nameOf = useCrewNames(costs)
  const entries = useMemo(() => newestFirst(costs.map(({ expense }) => expense)), [costs])
  const groups = useCallback(
    (list: readonly Expense[]) => {
      // Keyed by the same uid as the groups below; an expense without a uid falls under '' and a
      // person without a known name gets an empty title.
      const nameByUid = new Map(costs.map((cost) => [cost.row.crew_uid, nameOf(cost)]))
      return [...groupBy(list, ({ uid = '' }) => uid)].map(([uid, ofPerson]) => ({
        id: uid,
        title: nameByUid.get(uid) ?? '',
        cells: { amount: formatSum(sumOf(ofPerson), locale) },
        entries: ofPerson,
      }))
    },
    [costs, nameOf, locale],
  )
  return { entries, groups, waiting: entries.filter(({ status }) => status === 'submitted').length }
}
