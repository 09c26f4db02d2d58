import { draftOfOrder, keepBothOrders, type OrderPair, replaceOrder } from '@/core/quotes'
import { offerUndo, useLoaded } from '@/core/records'
import { worthOf } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { currencyUnit } from '@/shared/utils/readAmount'

interface ReplacesQuestionProps {
  pair: OrderPair
  /** Whether the page shows the order that may be replaced. */
  isOfEarlier: boolean
  /** Tells the order that holds by now. */
  onAnswer: (holds: Quote) => void
  onClose: () => void
}

/** Asked once a second quote of a job is accepted: only one of both is billed where it changes the first. */
export function ReplacesQuestion({ pair, isOfEarlier, onAnswer, onClose }: ReplacesQuestionProps) {
  const { earlier, later } = pair
  const { t, locale } = useTranslation()
  const sumOf = (one: Quote) => `${formatSum(worthOf(one), locale)} ${currencyUnit(one.currency)}`
  const sums = { earlier: sumOf(earlier), sum: sumOf(later) }
  const keepBoth = () => {
    keepBothOrders(later, earlier)
    onAnswer(isOfEarlier ? earlier : later)
  }
  const hasDraft = !!draftOfOrder(earlier, useLoaded(invoices))
  const replace = async () => {
    const message = t('quotes.replaces.done', '{number} replaced', { number: earlier.quoteNumber ?? '' })
    const changes = await replaceOrder(later, earlier, message)
    if (changes.length) offerUndo(message, changes)
    onAnswer(later)
  }
  return (
    <Dialog
      isOpen
      title={
        isOfEarlier
          ? t('quotes.replaces.titleEarlier', 'Does {number} replace it?', {
              number: later.quoteNumber ?? '',
            })
          : t('quotes.replaces.title', 'Does it replace {number}?', { number: earlier.quoteNumber ?? '' })
      }
      onClose={onClose}
      actions={
        <>
          <Button data-careful onClick={keepBoth}>
            {t('quotes.replaces.both', 'No, both hold')}
          </Button>
          <Button data-careful variant="primary" onClick={() => void replace()}>
            {t('quotes.replaces.yes', 'Yes, replace it')}
          </Button>
        </>
      }
    >
      <p>
        {isOfEarlier
          ? t(
              'quotes.replaces.textEarlier',
              'Both are accepted: {earlier} and {sum}. If the other replaces this one, only {sum} is billed.',
              sums,
            )
          : t(
              'quotes.replaces.text',
              'Both are accepted: {earlier} and {sum}. If this one replaces the other, only {sum} is billed.',
              sums,
            )}
      </p>
      {hasDraft && (
        <p>
          {t('quotes.replaces.draft', '{number} is on a draft invoice, which is deleted if it is replaced.', {
            number: earlier.quoteNumber ?? '',
          })}
        </p>
      )}
    </Dialog>
  )
}
