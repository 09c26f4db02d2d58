/*
 * Asks, one invoice at a time, whether the open reminder fees were paid or are waived. The entries
 * come from `useOpenFees`, narrowed to one invoice if an id is given, and only the first of them
 * is shown. Either answer goes through `settle`, which hands the outcome of `settleFees` to
 * `offerUndo`.
 */
import { settleFees, useOpenFees } from '@/core/dunning'
import { offerUndo } from '@/core/records'
import { useTranslation } from '@/i18n'
import { currencyUnit } from '@/shared/utils/readAmount'
import { Button, Notice } from '..'
import { formatSum } from '../sales'

/** Asks what became of the fees of reminders where a customer paid the invoice alone: of one, or of one after the other. */
export function OpenFees({ invoiceId }: { invoiceId?: string }) {
  const { t, tPlural, locale } = useTranslation()
  const all = useOpenFees()
  // Without an id the entries of all invoices stay in, which is where the sentence about further
  // ones comes from.
  const asked = invoiceId ? all.filter(({ invoice }) => invoice.id === invoiceId) : all
  const [first] = asked
  if (!first) return null
  const { invoice, fees } = first
  // False waives the fees, true notes them as paid along with the invoice.
  const settle = (cameToo: boolean) => {
    const message = cameToo
      ? t('dunning.fees.noted', 'Fees noted as paid')
      : t('dunning.fees.waived', 'Fees waived')
    // The same message names the step in `settleFees` and in the undo offer, so both speak of it
    // in the same words.
    offerUndo(message, settleFees(invoice, cameToo, message))
  }
  // The one being asked about is not counted: with 3 entries the notice says that 2 others follow,
  // with 1 it says nothing.
  const others = asked.length - 1
  return (
    <Notice
      tone="warning"
      actions={
        <>
          <Button size="sm" onClick={() => settle(false)}>
            {t('dunning.fees.waive', 'Waive them')}
          </Button>
          <Button size="sm" onClick={() => settle(true)}>
            {t('dunning.fees.paid', 'They were paid, too')}
          </Button>
        </>
      }
    >
      {t(
        'dunning.fees.open',
        '{customer} paid {number}, but not the {amount} {currency} that its reminders asked for on top.',
        {
          customer: invoice.customerSnapshot?.name ?? '',
          number: invoice.invoiceNumber ?? '',
          amount: formatSum(fees, locale),
          currency: currencyUnit(invoice.currency),
        },
      )}
      {others > 0 &&
        ` ${tPlural('dunning.fees.more', others, {
          one: 'Another invoice follows.',
          other: '{count} other invoices follow.',
        })}`}
    </Notice>
  )
}
