import { pricesOf, type QuoteAnswer } from '@common/sales/publicQuote'
import { paymentMethodName } from '@common/sales/quoteWords'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, InlineErrorMessage, Notice, SignatureUpload, TextArea, TextField } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { formatCurrency } from '@/shared/utils/currency'
import { OrderedLines, PaperLink, SellerContact } from './QuoteParts'
import type { StageProps } from './stageProps'

interface AnswerStageProps extends StageProps {
  isBusy: boolean
  problem: string
  onSend: (answer: QuoteAnswer) => void
}

/** All that is ordered, right above the button that orders it. */
export function AnswerStage({ opened, answer, onChange, isBusy, problem, onSend }: AnswerStageProps) {
  const { t } = useTranslation()
  const { quote, pdfUrl } = opened
  const { consumer } = quote
  const [isDeclining, setIsDeclining] = useState(false)
  const prices = pricesOf(quote, answer)
  const isBinding = quote.bindingMode !== 'freibleibend'
  const missing = answer.signerName?.trim() ? undefined : t('quotes.public.nameFirst', 'The name is missing.')
  if (isDeclining) {
    return (
      <>
        <h1>{t('quotes.public.declineTitle', 'Decline the quote?')}</h1>
        <TextArea
          label={t('quotes.public.reason', 'Reason, if you like')}
          value={answer.declineReason ?? ''}
          onChange={(declineReason) => onChange({ ...answer, declineReason })}
          maxLength={2000}
        />
        <InlineErrorMessage message={problem} />
        <div className="dock">
          <Button variant="primary" busy={isBusy} onClick={() => onSend({ ...answer, answer: 'declined' })}>
            {t('quotes.public.declineNow', 'Decline quote')}
          </Button>
          <Button variant="quiet" onClick={() => setIsDeclining(false)}>
            {t('quotes.public.back', 'Back')}
          </Button>
        </div>
      </>
    )
  }
  return (
    <>
      <header>
        <h1>
          {isBinding
            ? t('quotes.public.check', 'Is all of this right?')
            : t('quotes.public.onlyPrice', 'This is what it would cost')}
        </h1>
        <p className="secondary">
          {[quote.customerSnapshot.name, quote.projectName].filter(Boolean).join(', ')}
        </p>
      </header>
      <OrderedLines quote={quote} prices={prices} />
      {pdfUrl && <PaperLink quote={quote} url={pdfUrl} />}
      {consumer && (
        <div className="secondary notes">
          {consumer.priceNote && <p>{consumer.priceNote}</p>}
          {!!consumer.paymentMethods?.length && (
            <p>
              {t('quotes.public.payment', 'Accepted payment: {methods}', {
                methods: consumer.paymentMethods
                  .map((method) => paymentMethodName(method, quote.language))
                  .join(', '),
              })}
            </p>
          )}
          {consumer.deliveryLimits && <p>{consumer.deliveryLimits}</p>}
        </div>
      )}
      {quote.longTermWarning && <Notice tone="warning">{quote.longTermWarning}</Notice>}
      {isBinding ? (
        <>
          <TextField
            label={t('quotes.public.name', 'Name of whoever accepts')}
            value={answer.signerName}
            onChange={(signerName) => onChange({ ...answer, signerName })}
            autoComplete="name"
            maxLength={200}
          />
          <Fold title={t('quotes.public.sign', 'Add a signature, if you like')}>
            <SignatureUpload
              label={t('quotes.public.signature', 'Signature')}
              signature={answer.signature}
              onChangeSignature={(signature) => onChange({ ...answer, signature })}
              countsStrokes
            />
          </Fold>
        </>
      ) : (
        <Notice
          title={t('quotes.public.notBinding', 'This quote names a price and can’t be accepted here')}
          actions={<SellerContact quote={quote} />}
        >
          {t('quotes.public.askSeller', '{name} makes a binding one when asked.', {
            name: quote.seller.name,
          })}
        </Notice>
      )}
      <InlineErrorMessage message={problem} />
      <div className="dock">
        {/* The price above is out of sight here when the quote is long. */}
        {isBinding && prices.ordered.length > 5 && (
          <p className="sum">
            {t('quotes.public.total', 'Total')} <b>{formatCurrency(prices.total, quote.currency)}</b>
          </p>
        )}
        {isBinding && missing && <p className="muted">{missing}</p>}
        {isBinding && (
          <Button
            variant="primary"
            busy={isBusy}
            disabledReason={missing}
            onClick={() => onSend({ ...answer, answer: 'accepted' })}
          >
            {consumer
              ? t('quotes.public.order', 'Order with obligation to pay')
              : t('quotes.public.accept', 'Accept quote')}
          </Button>
        )}
        <Button variant="quiet" onClick={() => setIsDeclining(true)}>
          {t('quotes.public.decline', 'Decline')}
        </Button>
        {isBinding && (
          <p className="muted">{t('quotes.public.binding', 'Once accepted, the order is binding.')}</p>
        )}
      </div>
    </>
  )
}
