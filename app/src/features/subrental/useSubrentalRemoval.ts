import { offerUndo } from '@/core/records'
import { deleteSubrentals, forgetSubrentalFiles } from '@/core/rental'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isKeptByLaw, isPromised } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { showToast, whenToastLeaves } from '@/shared/services/showToast'
import { forgetNews } from './lookAfterSubrentals'
import { nameOfSubrental } from './words'

/** Deletes sub-rentals, or archives those whose invoice has to be kept. Their files go once nobody can take that back. */
export function useSubrentalRemoval() {
  const { t, tPlural } = useTranslation()
  return (chosen: readonly RentalTransaction[]) => {
    const promised = chosen.filter(isPromised)
    if (promised.length) {
      const message = tPlural(
        'subrentals.promised',
        promised.length,
        {
          one: '{name} stays: somebody counts on this gear. Set it to “Canceled” first, so that they hear of it.',
          other:
            '{count} sub-rentals stay: somebody counts on their gear. Set them to “Canceled” first, so that they hear of it.',
        },
        { name: nameOfSubrental(t, promised[0] ?? {}) },
      )
      showToast({ type: 'error', message })
    }
    const rentals = chosen.filter((rental) => !promised.includes(rental))
    if (!rentals.length) return
    const kept = rentals.filter(isKeptByLaw)
    const gone = rentals.filter((rental) => !kept.includes(rental))
    const changes = deleteSubrentals(rentals)
    const toast = offerUndo(
      [
        gone.length &&
          tPlural(
            'subrentals.deleted',
            gone.length,
            { one: 'Sub-rental “{name}” deleted', other: '{count} sub-rentals deleted' },
            { name: nameOfSubrental(t, gone[0] ?? {}) },
          ),
        kept.length &&
          tPlural(
            'subrentals.archivedInstead',
            kept.length,
            {
              one: '{name} archived, as its invoice has to be kept',
              other: '{count} sub-rentals archived, as their invoices have to be kept',
            },
            { name: nameOfSubrental(t, kept[0] ?? {}) },
          ),
      ]
        .filter(Boolean)
        .join('. '),
      changes,
    )
    void whenToastLeaves(toast).then(async () => {
      await forgetSubrentalFiles(rentals)
      await forgetNews(rentals)
    })
  }
}
