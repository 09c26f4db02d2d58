/*
 * Prolongs a rental to a later last day and shows beforehand what that changes. The draft starts
 * from the stored end, buildPeriodExtension turns its values into the fields to write, and those
 * same fields feed both the price preview and updateSubrental, so what is shown is what is saved.
 * Around the fields stand notices that depend on the rental: whether it is on a quote already, has
 * an agreed price, is partly back, clashes with another booking or has an invoice.
 */
import { useMemo } from 'react'
import { updateSubrental } from '@/core/rental'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import {
  buildPeriodExtension,
  getReturnedQuantities,
  hasAgreedPrice,
  movedReturn,
  rentalDaysOf,
  totalOf,
  withCharge,
} from '@/data/rental'
import { useTranslation } from '@/i18n'
import { FormDialog, Notice, TextField } from '@/shared/components'
import { DayField, MomentField } from '@/shared/components/DayField'
import { formatSum } from '@/shared/components/sales'
import { useRentalsOnQuotes } from '@/shared/hooks/device/useRentalsOnQuotes'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { currencyUnit } from '@/shared/utils/readAmount'
import { BookedTwiceNotice } from '../detail/BookedTwiceNotice'
import { useBookedTwice } from '../list/useBookedTwice'
import './ExtendDialog.css'

interface ExtendDialogProps {
  rental: RentalTransaction
  onClose: () => void
}

/** Moves the last day and the return appointment together, and shows what that costs. */
export function ExtendDialog({ rental, onClose }: ExtendDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  // The defaults let a rental without dates open as well: the slices and comparisons below then
  // work on empty strings instead of failing on undefined.
  const { id, start_date = '', end_date = '', return_at = '', currency = 'EUR' } = rental
  // Once this is set, the days until now are billed elsewhere, so the price preview gives way to a
  // notice, and the hints on agreed prices and returned gear stay away.
  const sold = useRentalsOnQuotes()(rental)?.sold
  // The empty returnAt means that nobody has picked a return time yet. As long as it is empty, the
  // appointment moves along with the last day; once picked, it stays as it is even if the day
  // changes again.
  const record = useMemo(() => ({ id, end: end_date.slice(0, 10), returnAt: '', note: '' }), [id, end_date])
  const form = useDraft(record, {
    name: 'rentalExtension',
    // The first fault wins, and false means there is none. Days are cut to ten characters, so
    // comparing them as text puts them in calendar order: a day ending in 09 comes before one
    // ending in 10. An unchanged last day passes only if another return time was picked, because
    // then there is still something to save.
    check: ({ end, returnAt }) => ({
      end:
        (!end && t('subrentals.fault.end', 'Choose the last day.')) ||
        (end < start_date.slice(0, 10) && t('subrentals.fault.order', 'The last day is before the first.')) ||
        (end === record.end && !returnAt && t('handover.sameEnd', 'It ends on this day already.')),
    }),
    // The extension is declared further down, which works because saving happens after the render
    // has run through. It then holds the values of that render.
    save: () => !!updateSubrental(id, extension),
  })
  const { end, returnAt, note } = form.values
  // Built anew on each render from the draft. The picked return time has precedence over the moved
  // one, in the same way as the field shows it.
  const extension = buildPeriodExtension(rental, {
    newEndDate: end,
    returnAt: returnAt || movedReturn(rental, end),
    note,
  })
  // Moving only the return time leaves the days and the price as they are, so the second price and
  // the notices on old days wait for this.
  const isOtherEnd = end !== record.end
  // Whoever comes next may count on the gear from the day after.
  const longer = useMemo(() => ({ ...rental, end_date: end || rental.end_date || '' }), [rental, end])
  // Clashes are looked for over the prolonged period, not the stored one. If the day field is
  // emptied, the stored end steps in.
  const clashes = useBookedTwice(longer).clashesOf(id)
  // A single item with a quantity other than zero is enough: 0, 0 and 1 give true.
  const isPartlyBack = [...getReturnedQuantities(rental).values()].some(Boolean)
  // Writes days and sum in one line, such as "3 days" followed by the sum and the unit of the
  // rental's currency.
  const price = (days: number, total: number) =>
    `${tPlural('subrentals.price.count', days, { one: '{count} day', other: '{count} days' })}, ${formatSum(total, locale)} ${currencyUnit(currency)}`
  return (
    <FormDialog
      form={form}
      title={t('handover.extendTitle', 'Extend the rental')}
      action={t('handover.extend', 'Extend')}
      onClose={onClose}
    >
      <DayField label={t('subrentals.form.lastDay', 'Last day')} {...form.field('end')} />
      {return_at && (
        <MomentField
          label={t('subrentals.form.return', 'Return')}
          value={returnAt || movedReturn(rental, end)}
          onChange={(next) => form.set({ returnAt: next })}
        />
      )}
      <TextField label={t('handover.extendNote', 'Note')} {...form.field('note')} />
      {sold ? (
        <Notice>
          {t(
            'handover.sold',
            'The days until now are on {number}. Invoice the added ones once the gear is back.',
            {
              number: sold.number,
            },
          )}
        </Notice>
      ) : (
        <dl className="extension-price">
          <dt>{t('handover.before', 'Until now')}</dt>
          <dd>{price(rentalDaysOf(withCharge(rental)), totalOf(rental))}</dd>
          {isOtherEnd && (
            <>
              <dt>{t('handover.after', 'From now on')}</dt>
              <dd>
                <b>
                  {price(rentalDaysOf({ ...extension, start_date }), totalOf({ ...rental, ...extension }))}
                </b>
              </dd>
            </>
          )}
        </dl>
      )}
      {isOtherEnd && !sold && hasAgreedPrice(rental) && (
        <Notice tone="warning">
          {t('handover.agreed', 'The agreed price holds only for the old days. Enter a new one afterwards.')}
        </Notice>
      )}
      {isOtherEnd && !sold && isPartlyBack && (
        <Notice>
          {t(
            'handover.backAlready',
            'What is back already counts on the new days, too. Enter another price afterwards if nobody pays for that.',
          )}
        </Notice>
      )}
      <BookedTwiceNotice clashes={clashes} />
      {isOtherEnd && rental.invoice_number && (
        <Notice tone="warning">
          {t('handover.invoiced', 'The invoice {number} names the old days. Make it anew afterwards.', {
            number: rental.invoice_number,
          })}
        </Notice>
      )}
    </FormDialog>
  )
}
