import type { PdfDocuments } from '@/data/pdf'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { buildSubrentalDocumentLines, groupItemsByCategory, linesOf } from '@/data/rental'
import type { Translate } from '@/i18n'

/** What goes along, without what it costs. */
export function collectGearList(rental: RentalTransaction, t: Translate): PdfDocuments['subrentalGearList'] {
  const { renter_name = '', name = '', start_date = '', end_date = '', categories } = rental
  const lines = buildSubrentalDocumentLines(linesOf(rental), 0).map(
    ({ name: item, quantity, note, components, categoryId }) => ({
      name: item,
      quantity,
      categoryId,
      ...(note && { note }),
      ...(components && { components }),
    }),
  )
  return {
    renter: renter_name,
    name,
    start: start_date,
    end: end_date || start_date,
    groups: groupItemsByCategory(lines, categories, {
      uncategorizedLabel: t('subrentals.form.uncategorized', 'Uncategorized'),
    }),
  }
}
