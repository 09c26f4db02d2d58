import { Plus, X } from 'lucide-react'
import {
  chainNoticeSteps,
  computeContractTotals,
  contractCurrency,
  isNoticeStep,
  nextNoticeStep,
} from '@/data/contracts'
import type { ContractFormData, NoticeFeeTier } from '@/data/records/contracts'
import { mapNoticeFeeTiers, type NoticeWindow, noticeWindows } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { formatCurrency } from '@/shared/utils/currency'

interface CancellationFieldsProps {
  formData: ContractFormData
  onChange: (steps: NoticeFeeTier[]) => void
}

/** What cancelled days pay, the shortest notice first, and what that comes to. */
export function CancellationFields({ formData, onChange }: CancellationFieldsProps) {
  const { t, tPlural, locale } = useTranslation()
  const steps = formData.optionalClauses?.cancellationTiers ?? []
  const { totalGage } = computeContractTotals(formData)
  const fees = mapNoticeFeeTiers(steps)
  const isOpen = steps.length > 0 && steps.at(-1)?.maxDays == null
  const change = (next: readonly NoticeFeeTier[]) => onChange(chainNoticeSteps(next))
  return (
    <>
      {steps.length > 0 && (
        <ol className="whole contract-notice">
          {steps.map((step, place) => {
            const set = (fields: Partial<NoticeFeeTier>) => change(steps.with(place, { ...step, ...fields }))
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: steps have no name but their place.
              <li key={place}>
                <AmountField
                  label={t('contracts.cancellation.upTo', 'Up to')}
                  suffix={t('contracts.cancellation.daysBefore', 'days before')}
                  placeholder={t('contracts.cancellation.any', 'any')}
                  error={
                    isNoticeStep(step)
                      ? undefined
                      : t('contracts.cancellation.tooShort', 'At least {days}', {
                          days: String(step.minDays),
                        })
                  }
                  value={step.maxDays}
                  // Only the last step can be open: the next ones would never begin.
                  onChange={(days) => {
                    if (days !== null) set({ maxDays: Math.max(0, Math.round(days)) })
                    else if (place === steps.length - 1) set({ maxDays: null })
                  }}
                />
                <AmountField
                  label={t('contracts.cancellation.pays', 'Of the fee')}
                  suffix="%"
                  value={step.feePercent}
                  onChange={(percent) => set({ feePercent: Math.min(200, Math.max(0, percent ?? 0)) })}
                />
                <IconButton
                  data-edits
                  icon={X}
                  size="sm"
                  label={t('contracts.cancellation.remove', 'Remove step')}
                  onClick={oncePerPress(() => change(steps.filter((other) => other !== step)))}
                />
              </li>
            )
          })}
        </ol>
      )}
      {fees && totalGage > 0 && (
        <p className="whole muted">
          {t('contracts.cancellation.allDays', 'If all days are canceled:')}{' '}
          {(Object.keys(noticeWindows) as NoticeWindow[])
            .map((window) => {
              const days = noticeWindows[window]
              const notice = days
                ? tPlural('contracts.cancellation.notice', days, {
                    one: '{count} day before',
                    other: '{count} days before',
                  })
                : t('contracts.cancellation.sameDay', 'on the first day')
              return `${notice} ${formatCurrency((totalGage * fees[window]) / 100, contractCurrency(formData), { locale })}`
            })
            .join(', ')}
        </p>
      )}
      {!isOpen && (
        <Button
          data-edits
          variant="quiet"
          size="sm"
          icon={Plus}
          onClick={() => change([...steps, nextNoticeStep(steps)])}
        >
          {t('contracts.cancellation.add', 'Add step')}
        </Button>
      )}
    </>
  )
}
