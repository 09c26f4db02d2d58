import { type ComponentProps, useRef } from 'react'
import type { RentalTransactionItem } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { AmountField } from '@/shared/components/AmountField'
import { sayTooMany } from '@/shared/components/sayTooMany'
import { mostOfRow } from '@/shared/utils/mostOfRow'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'

interface LineQuantityProps extends Omit<ComponentProps<typeof AmountField>, 'value' | 'onChange'> {
  line: RentalTransactionItem
  onChange: (patch: Partial<RentalTransactionItem>) => void
}

/** How many units go out; without a number the line is a blanket. */
export function LineQuantity({ line, onChange, ...field }: LineQuantityProps) {
  const { t } = useTranslation()
  const before = useRef(line.quantity)
  const set = (quantity: number | undefined) => onChange({ quantity } as Partial<RentalTransactionItem>)
  return (
    <AmountField
      {...field}
      value={line.quantity}
      read={readQuantity}
      format={formatQuantity}
      disabled={!!line.linked_from_project}
      onFocus={(event) => {
        before.current = line.quantity
        event.target.select()
      }}
      onChange={(quantity) => {
        if (quantity === null) return set(undefined)
        if (quantity <= mostOfRow) return set(Math.max(0, quantity))
        // Each digit counts as it is typed: the first four of a bar code are the quantity by now.
        set(before.current)
        sayTooMany(t)
      }}
    />
  )
}
