/*
 * Lets the user enter how many of each note and coin lie in a till, and compares their total with
 * the balance of the book on the chosen day. The pieces, the day and the note live in one draft,
 * and the three sums at the top are worked out anew from it on each render. Saving first stores
 * the count and then, if the switch is on and the stored count differs from the book, books the
 * difference under the id of that count.
 */
import { useState } from 'react'
import { bookDifference, saveCashCount } from '@/core/cashbook'
import { actingUid } from '@/data/auth'
import {
  buildCashCount,
  cashBalance,
  cashCoins,
  cashNotes,
  countedTotalOf,
  type Denominations,
} from '@/data/cashbook'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { CashRegister } from '@/data/records/cashRegisters'
import { useTranslation } from '@/i18n'
import { FormDialog, NumberInput, Slate, SlateCell, TextField, ToggleSwitch } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useToday } from '@/shared/hooks/ui/useToday'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import { numberFormat } from '@/shared/utils/numberFormat'
import { nowIso } from '@/shared/utils/plain'
import { formatSum } from '@/shared/utils/readAmount'
import { useKassenbuchToastMessages } from './cashWords'
import './CountDialog.css'

interface CountDialogProps {
  register: CashRegister
  /**
   * Together with the register these give the book's side of the comparison, through cashBalance.
   */
  entries: readonly CashBookEntry[]
  onClose: () => void
}

/** What lies in the till, piece by piece, beside what the book says. */
export function CountDialog({ register, entries, onClose }: CountDialogProps) {
  const { t, locale } = useTranslation()
  const today = useToday()
  // Kept outside the draft: it is no part of the count, it only decides whether save goes on to
  // bookDifference. The switch is shown only while the sums differ, and its value outlives being
  // hidden.
  const [isBooking, setIsBooking] = useState(true)
  const { onError, onSuccess } = useKassenbuchToastMessages(showToast, t)
  const empty: Denominations = {}
  const form = useDraft(
    { id: register.id, denominations: empty, countDate: today, note: '' },
    {
      name: 'cashCount',
      // The message when the day is empty, and false when there is nothing to complain about.
      check: ({ countDate }) => ({ countDate: !countDate && t('kassenbuch.needs.day', 'Choose the day.') }),
      save: (_, { denominations, countDate, note }) => {
        try {
          const input = { registerId: register.id, countDate, denominations, note: note.trim() }
          const count = saveCashCount(
            buildCashCount(input, {
              currentUid: actingUid(),
              now: nowIso(),
              id: generateId(),
              computedTotal: cashBalance(register, entries, countDate),
            }),
          )
          // A count that agrees has nothing to correct, so the switch alone is not enough. The
          // toast follows the same flag and says either corrected or counted.
          const isBooked = isBooking && count.difference !== 0
          // Must come after saveCashCount, which returns the count whose id is needed here.
          if (isBooked) bookDifference(count.id)
          onSuccess(isBooked ? 'corrected' : 'counted')
        } catch (error) {
          // A thrown error ends in a toast and a false result, where a good save returns nothing.
          onError(error)
          return false
        }
      },
    },
  )
  const { field, values, set } = form
  const counted = countedTotalOf(values.denominations)
  // Follows the chosen day, so moving the day changes the book's side while the pieces stay as
  // they are.
  const computed = cashBalance(register, entries, values.countDate)
  const difference = counted - computed
  // Sums of cents as floating-point numbers can leave a tiny rest: 0.1 + 0.2 - 0.3 is about
  // 5.6e-17, not 0. Less than half a cent therefore counts as agreement, which hides the plus sign
  // and the switch.
  const isOff = Math.abs(difference) >= 0.005
  const money = (amount: number) => formatSum(amount, locale)
  // One row for a note or coin. A value of 0.5 is named "50 ct", and 5 is named in whole euros.
  // The value is also the key in denominations, in the same text form for reading and writing.
  // Input becomes a whole number from 0 up: 2.7 is kept as 2, -3 as 0, and a cleared field, which
  // reads as NaN, as 0. A stored 0 is handed on as null.
  const pieces = (value: number) => {
    const name =
      value < 1
        ? `${Math.round(value * 100)} ct`
        : numberFormat(locale, { style: 'currency', currency: 'EUR', maximumFractionDigits: 0 }).format(value)
    return (
      <div key={value}>
        <span aria-hidden="true">{name}</span>
        <span className="ui-field">
          <NumberInput
            aria-label={name}
            min={0}
            step={1}
            inputMode="numeric"
            placeholder="0"
            value={values.denominations[`${value}`] || null}
            onChange={({ target }) =>
              set({
                denominations: {
                  ...values.denominations,
                  [value]: Math.max(0, Math.trunc(target.valueAsNumber || 0)),
                },
              })
            }
          />
        </span>
      </div>
    )
  }
  return (
    <FormDialog
      form={{ ...form, hasFailed: false }}
      title={t('kassenbuch.count.title', 'Count the till')}
      action={t('kassenbuch.count.save', 'Save count')}
      onClose={onClose}
    >
      <Slate>
        <SlateCell caption={t('kassenbuch.count.counted', 'Counted')} unit="€">
          {money(counted)}
        </SlateCell>
        <SlateCell caption={t('kassenbuch.count.computed', 'In the book')} unit="€">
          {money(computed)}
        </SlateCell>
        <SlateCell caption={t('kassenbuch.count.difference', 'Difference')} unit="€">
          {difference > 0 && isOff && '+'}
          {money(difference)}
        </SlateCell>
      </Slate>
      <fieldset className="cash-pieces" aria-label={t('kassenbuch.count.pieces', 'Pieces')}>
        <div>{cashNotes.map(pieces)}</div>
        <div>{cashCoins.map(pieces)}</div>
      </fieldset>
      {isOff && (
        <ToggleSwitch
          label={t('kassenbuch.count.book', 'Book the difference, so that the book agrees')}
          checked={isBooking}
          onChange={() => setIsBooking(!isBooking)}
        />
      )}
      <DayField label={t('kassenbuch.count.day', 'Counted on')} {...field('countDate')} />
      <TextField label={t('kassenbuch.count.note', 'Note')} {...field('note')} />
    </FormDialog>
  )
}
