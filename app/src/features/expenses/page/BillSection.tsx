/*
 * Draws the part of an expense that concerns bills: the switch that makes it one, due day and
 * contact, the payments and what is still open. Fields are changed through `set` of the model,
 * whereas a payment is taken back directly by its id, with an undo offered. Recording a payment is
 * left to the caller through `onPay`. The sums are worked out from the expense on each render and
 * not kept as state.
 */
import { roundMoney } from '@common/money'
import { Banknote, Undo2 } from 'lucide-react'
import { useAddressBook } from '@/core/contacts'
import { withdrawPayment } from '@/core/expenses'
import { offerUndo } from '@/core/records'
import { isOpenBill, outstandingOf, paidTotalOf, paymentsBesideBank } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { Button, Combobox, IconButton, ToggleSwitch } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { formatDate } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import { Fields } from '../Fields'
import type { ExpenseModel } from './useExpenseModel'

/** A bill is owed until it is paid: by when, to whom, and what was paid of it. */
export function BillSection({ model, onPay }: { model: ExpenseModel; onPay: () => void }) {
  const { t, locale } = useTranslation()
  const { expense, isDraft, isStored, set } = model
  // `manualPayments` only locks the switch; the rows below come from `noted`. The switch works in
  // a draft without such payments, so an expense cannot stop being a bill while payments are noted
  // on it.
  const { id, isVendorBill = false, manualPayments = [], paidAmount = 0, dueDate, vendorContactId } = expense
  // A bill may still name a contact that was merged into another. `find` leads to the one that
  // remains, so that the value matches one of the options, which are made from `shown`.
  const { shown, find } = useAddressBook()
  // `open` and `excess` are shown only above zero. With 120 paid of 100 the excess is 20; with 60
  // paid of 100 it is -40 and stays hidden.
  const open = outstandingOf(expense)
  // These payments get a row each, with a button to take them back, while what the bank paid is a
  // single sum without one. The line about the excess needs at least one of these rows, so a
  // surplus from the bank alone is not mentioned.
  const noted = paymentsBesideBank(expense)
  // Two devices may have noted the same payment, each with its own day.
  const excess = roundMoney(paidTotalOf(expense) - (expense.amountEur ?? 0))
  // Has to stay below the hooks, which React needs in the same order on each render. Travel
  // expenses never show this section. Others show it as a draft, so that the switch can be
  // reached, and later only if they are bills.
  if (expense.kind === 'travel' || (!isVendorBill && !isDraft)) return null
  // Choosing a contact also fills in the vendor, but only in a draft that has none, so a name
  // already there is kept. Clearing the day stores undefined and not an empty text. Taking back a
  // payment goes through `oncePerPress`, because the next row moves up under the pointer and a
  // double press would otherwise take that payment back as well.
  return (
    <section className="grid gap-3">
      <ToggleSwitch
        label={t('expenses.bill.toggle', 'A bill to be paid later')}
        checked={isVendorBill}
        disabled={!isDraft || manualPayments.length > 0}
        onChange={() => set({ isVendorBill: !isVendorBill })}
      />
      {isVendorBill && (
        <>
          <Fields>
            <DayField
              label={t('expenses.bill.due', 'Due')}
              value={dueDate}
              onChange={(day) => set({ dueDate: day || undefined })}
            />
            <Combobox
              label={t('expenses.bill.contact', 'Contact')}
              placeholder={t('expenses.field.noProject', 'None')}
              value={find(vendorContactId)?.id ?? null}
              options={shown.map(({ id: contactId, name = '' }) => ({ value: contactId, label: name }))}
              onChange={(contactId) =>
                set({
                  vendorContactId: contactId ?? undefined,
                  ...(isDraft && !expense.vendor && { vendor: find(contactId)?.name }),
                })
              }
            />
          </Fields>
          <div className="facts">
            {paidAmount > 0 && (
              <p className="line">
                <span className="grow">{t('expenses.bill.byBank', 'Paid by bank')}</span>
                {formatSum(paidAmount, locale)} €
              </p>
            )}
            {noted.map(({ id: paymentId, amount, discount, date, note }) => (
              <p key={paymentId} className="line">
                <span className="grow clip">
                  {[
                    t('expenses.bill.paidOn', 'Paid on {date}', { date: formatDate(date) }),
                    discount &&
                      t('invoices.paid.kept', '{amount} {currency} Skonto', {
                        amount: formatSum(discount, locale),
                        currency: '€',
                      }),
                    note,
                  ]
                    .filter(Boolean)
                    .join(', ')}
                </span>
                {formatSum(amount, locale)} €
                <IconButton
                  icon={Undo2}
                  size="sm"
                  label={t('expenses.bill.withdraw', 'Take this payment back')}
                  onClick={oncePerPress(() =>
                    offerUndo(
                      t('expenses.bill.withdrawn', 'Payment taken back'),
                      withdrawPayment(id, paymentId),
                    ),
                  )}
                />
              </p>
            ))}
            {noted.length > 0 && excess > 0 && (
              <p className="line">
                <b className="grow">
                  {t('invoices.overpaid.title', '{amount} {currency} more noted than owed', {
                    amount: formatSum(excess, locale),
                    currency: '€',
                  })}
                </b>
              </p>
            )}
            {isStored && isOpenBill(expense) && open > 0 && (
              <p className="line">
                <b className="grow">
                  {t('expenses.bill.open', '{amount} € open', { amount: formatSum(open, locale) })}
                </b>
                {/* Later on paying is the next step, with a button of its own. */}
                {isDraft && (
                  <Button icon={Banknote} onClick={onPay}>
                    {t('expenses.bill.pay', 'Record payment')}
                  </Button>
                )}
              </p>
            )}
          </div>
        </>
      )}
    </section>
  )
}
