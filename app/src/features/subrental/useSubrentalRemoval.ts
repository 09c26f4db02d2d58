import { takeBack } from '@/core/records'
import { deleteSubrentals, forgetSubrentalFiles } from '@/core/rental'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { showToast, whenToastLeaves } from '@/shared/services/showToast'
import { forgetLateNews } from './lookAfterSubrentals'
import { nameOfSubrental } from './words'

/** Deletes sub-rentals. Their files go once nobody can take that back. */
export function useSubrentalRemoval() {
  const { t, tPlural } = useTranslation()
  return (rentals: readonly RentalTransaction[]) => {
    const changes = deleteSubrentals(rentals)
    const toast = showToast({
      message: tPlural(
        'subrentals.deleted',
        rentals.length,
        { one: '{name} deleted', other: '{count} sub-rentals deleted' },
        { name: nameOfSubrental(t, rentals[0] ?? {}) },
      ),
      action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) },
    })
    void whenToastLeaves(toast).then(async () => {
      await forgetSubrentalFiles(rentals)
      await forgetLateNews(rentals)
    })
  }
}
