import { useMemo } from 'react'
import { numberDocument } from '@/core/rental'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { findDoubleNumbers } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { nameOfSubrental } from '../words'

/** Two devices without a network may have given the same number. */
export function NumberNotice({ rentals }: { rentals: readonly RentalTransaction[] }) {
  const { t } = useTranslation()
  const [double] = useMemo(() => findDoubleNumbers(rentals), [rentals])
  if (!double) return null
  const { field, number, first, later } = double
  const document = field === 'quote_number' ? 'quote' : 'invoice'
  return (
    <Notice
      tone="warning"
      actions={
        <Button size="sm" onClick={() => numberDocument(later.id, document, { isNew: true })}>
          {t('subrentals.double.renumber', 'New number for {name}', { name: nameOfSubrental(t, later) })}
        </Button>
      }
    >
      {t('subrentals.double.text', '{number} stands on two papers: for {first} and for {later}.', {
        number,
        first: nameOfSubrental(t, first),
        later: nameOfSubrental(t, later),
      })}
    </Notice>
  )
}
