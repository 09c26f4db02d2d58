import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { useMemo } from 'react'
import { incomeWithoutItem, type RoiItem } from '@/data/analytics'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { useSectionName } from '@/shared/components/DevicePicker/sectionNames'
import { useListedGear } from '@/shared/hooks/device/useListedGear'

/** What cameras, lenses and others have earned, the most first. What was rented out without an own item is "Other". */
export function useIncomeByCategory(items: readonly RoiItem[], rentals: readonly RentalTransaction[]) {
  const { t } = useTranslation()
  const gear = useListedGear()
  const nameOf = useSectionName()
  const sums = useMemo(() => {
    const categories = new Map(gear.map(({ id, __category }) => [id, __category]))
    const other = incomeWithoutItem(rentals, new Set(items.map(({ id }) => id)))
    const groups = groupBy(items, ({ id }) => categories.get(id) ?? '')
    const sums = new Map(
      [...groups].map(([slug, some]) => [slug, some.reduce((sum, item) => sum + item.totalRevenue, 0)]),
    )
    sums.set('', (sums.get('') ?? 0) + other)
    return [...sums].filter(([, earned]) => earned > 0).sort(([, one], [, next]) => next - one)
  }, [items, rentals, gear])
  return sums.map(([slug, earned]) => ({
    name: slug ? nameOf(slug) : t('ownGear.roi.other', 'Other'),
    spend: roundMoney(earned),
  }))
}
