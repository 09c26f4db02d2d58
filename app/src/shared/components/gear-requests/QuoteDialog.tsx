import {
  currencyOfQuote,
  firstRateOf,
  hasPrice,
  pricedLines,
  sendGearQuote,
} from '@/core/gear-requests/sendGearQuote'
import { type GearRequest, shootDaysOf } from '@/data/gear-requests'
import { useTranslation } from '@/i18n'
import { FormDialog, TextArea } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { useSenderName } from '@/shared/hooks/collab/useSenderName'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { showToast } from '@/shared/services/showToast'
import { formatCurrency } from '@/shared/utils/currency'
import { currencyUnit } from '@/shared/utils/readAmount'
import { linesOfRequest } from './requestLines'
import { useFreeForRequest } from './useFreeForRequest'
import { useRequestStep, useSeenVersion } from './useRequestStep'
import './GearRequestDetails.css'

/** The mail waits on this device until the server can be reached. */
async function mailQuote(data: Readonly<Record<string, unknown>>, to: string | null) {
  const { enqueueEmailNotification } = await import('@/data/notifications')
  await enqueueEmailNotification('gear_quote', null, data, to)
}

/** Prices for what somebody asks for: for one unit and shooting day, net. */
export function QuoteDialog({ request, onClose }: { request: GearRequest; onClose: () => void }) {
  const { t, tPlural, locale } = useTranslation()
  const offline = useOfflineReason()
  const { take } = useRequestStep(request.id)
  const { version, lookAgain } = useSeenVersion(request)
  const sender = useSenderName()
  const lines = linesOfRequest(request).filter(({ status }) => status !== 'declined')
  const lackOf = useFreeForRequest(request)
  const days = shootDaysOf(request)
  const currency = currencyOfQuote(request)
  const isPublic = request.source === 'public'
  const first = Object.fromEntries(lines.map((line) => [line.id, firstRateOf(request, line)]))
  const priced = (rates: Readonly<Record<string, number | null>>) => pricedLines(lines, rates, days)
  const form = useDraft(
    { id: request.id, rates: first, message: '' },
    {
      name: 'gearQuote',
      check: ({ rates }) => ({
        rates:
          !hasPrice(request, lines, rates) &&
          (isPublic
            ? t('gearRequest.needsPrice', 'Enter a price for at least one item.')
            : t(
                'gearRequest.needsPriceOrZero',
                'Enter a price for at least one item, or 0 if you lend it for free.',
              )),
      }),
      save: async (_, { rates, message }) => {
        await sender.keep().catch(() => {}) // The quote goes without it, and the next dialog asks again.
        const isSent = await take(() =>
          sendGearQuote(
            { ...request, version },
            { lines: priced(rates), message, language: locale },
            mailQuote,
          ),
        )
        if (!isSent) lookAgain()
        else showToast({ type: 'success', message: t('gearRequest.quoted', 'Quote sent') })
        return isSent
      },
    },
  )
  const { rates } = form.values
  const sum = priced(rates).reduce((all, { totalPrice }) => all + totalPrice, 0)
  const canBeSent = hasPrice(request, lines, rates)
  return (
    <FormDialog
      form={form}
      width={560}
      title={t('gearRequest.quote', 'Send quote')}
      description={tPlural('gearRequest.quoteText', days, {
        one: 'Net prices for one unit and day. The shoot has {count} day.',
        other: 'Net prices for one unit and day. The shoot has {count} days.',
      })}
      action={t('gearRequest.quote', 'Send quote')}
      disabledReason={offline}
      summary={t('gearRequest.sum', 'Net {sum}', { sum: formatCurrency(sum, currency, { locale }) })}
      onClose={onClose}
    >
      <ul className="gear-request-prices">
        {lines.map((line) => {
          const { id, label, quantity, counter } = line
          const lack = lackOf(line)
          return (
            <li key={id}>
              <AmountField
                label={quantity > 1 ? `${label} ×${quantity}` : label}
                hint={
                  counter === null
                    ? undefined
                    : t('gearRequest.counterRate', 'wanted: {price}', {
                        price: formatCurrency(counter, currency, { locale }),
                      })
                }
                suffix={currencyUnit(currency)}
                value={rates[id] ?? null}
                onChange={(rate) => form.set((values) => ({ rates: { ...values.rates, [id]: rate } }))}
              />
              {lack && <small className="text-warning">{lack}</small>}
              {canBeSent && !rates[id] && (
                <small className="text-warning">
                  {t('gearRequest.forFree', 'Is part of the quote, for free')}
                </small>
              )}
            </li>
          )
        })}
      </ul>
      {form.faults.rates && (
        <p className="ui-field-error" role="alert">
          {form.faults.rates}
        </p>
      )}
      {sender.field}
      <TextArea label={t('gearRequest.message', 'Message')} maxLength={2000} {...form.field('message')} />
    </FormDialog>
  )
}
