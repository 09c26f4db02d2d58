import { keepBothOrders, replaceOrder } from '@/core/quotes'
import { worthOf } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { currencyUnit } from '@/shared/utils/readAmount'

interface ReplacesQuestionProps {
  quote: Quote
  /** An order of the same job that nobody has billed. */
  earlier: Quote
  onClose: () => void
}

/** Asked once a second quote of a job is accepted: only one of both is billed where it changes the first. */
export function ReplacesQuestion({ quote, earlier, onClose }: ReplacesQuestionProps) {
  const { t, locale } = useTranslation()
  const sumOf = (one: Quote) => `${formatSum(worthOf(one), locale)} ${currencyUnit(one.currency)}`
  const answer = (note: typeof replaceOrder) => () => {
    note(quote, earlier)
    onClose()
  }
  return (
    <Dialog
      isOpen
      title={t('quotes.replaces.title', 'Does it replace {number}?', { number: earlier.quoteNumber ?? '' })}
      onClose={onClose}
      actions={
        <>
          <Button data-careful onClick={answer(keepBothOrders)}>
            {t('quotes.replaces.both', 'No, both hold')}
          </Button>
          <Button data-careful variant="primary" onClick={answer(replaceOrder)}>
            {t('quotes.replaces.yes', 'Yes, replace it')}
          </Button>
        </>
      }
    >
      <p>
        {t(
          'quotes.replaces.text',
          'Both are accepted: {earlier} and {sum}. If this one replaces the other, only {sum} is billed.',
          { earlier: sumOf(earlier), sum: sumOf(quote) },
        )}
      </p>
    </Dialog>
  )
}
