import type { GearRequest } from '@/data/gear-requests'
import { gearRequestService } from '@/data/gear-requests/services/gearRequestService'
import { useTranslation } from '@/i18n'
import { FormDialog, TextArea } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { currencyUnit } from '@/shared/utils/readAmount'
import { linesOfRequest } from './requestLines'
import { useRequestStep, useSeenVersion } from './useRequestStep'
import './GearRequestDetails.css'

/** Asks what the requester would pay instead. */
export function CounterOfferDialog({ request, onClose }: { request: GearRequest; onClose: () => void }) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const { take } = useRequestStep(request.id)
  const { version, lookAgain } = useSeenVersion(request)
  const lines = linesOfRequest(request).filter(({ status }) => status !== 'declined')
  const form = useDraft(
    { id: request.id, rates: Object.fromEntries(lines.map(({ id, rate }) => [id, rate])), message: '' },
    {
      name: 'gearCounterOffer',
      save: async (_, { rates, message }) => {
        const items = lines.map(({ id, rate }) => ({
          id,
          counterPrice: Math.max(0, rates[id] ?? rate ?? 0),
        }))
        const isSent = await take(() =>
          gearRequestService.sendGearRequestCounterOffer(request.id, version, items, message),
        )
        if (!isSent) lookAgain()
        return isSent
      },
    },
  )
  return (
    <FormDialog
      form={form}
      width={560}
      title={t('gearRequest.counter', 'Counter-offer')}
      description={t('gearRequest.counterText', 'What you would pay for one unit and day, net.')}
      action={t('gearRequest.sendCounter', 'Send counter-offer')}
      disabledReason={offline}
      onClose={onClose}
    >
      <ul className="gear-request-prices">
        {lines.map(({ id, label, quantity }) => (
          <li key={id}>
            <AmountField
              label={quantity > 1 ? `${label} ×${quantity}` : label}
              suffix={currencyUnit(request.currency)}
              value={form.values.rates[id] ?? null}
              onChange={(rate) => form.set((values) => ({ rates: { ...values.rates, [id]: rate } }))}
            />
          </li>
        ))}
      </ul>
      <TextArea label={t('gearRequest.message', 'Message')} maxLength={2000} {...form.field('message')} />
    </FormDialog>
  )
}
