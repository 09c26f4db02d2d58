import { followsTariff, resolveContractTariff } from '@/data/contracts'
import type { Contract, ContractCompensation } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { AmountField } from '@/shared/components/AmountField'

interface WorkingTimeFieldsProps {
  contract: Contract
  onChange: (fields: Partial<ContractCompensation>) => void
}

/** How long a day is, and what longer ones cost. An agreement fills them in, and whoever changes them leaves it. */
export function WorkingTimeFields({ contract, onChange }: WorkingTimeFieldsProps) {
  const { t } = useTranslation()
  const { compensation } = contract.formData
  const { overtimeSurcharges = {}, travelDayRules, breakRules } = compensation
  const { agreement } = resolveContractTariff(contract.tariffId)
  const hours = t('contracts.hours', 'h')
  const surcharge = (field: 'hour11' | 'hour12' | 'hour13Plus', label: string) => (
    <AmountField
      label={label}
      suffix="%"
      value={overtimeSurcharges[field]}
      onChange={(percent) =>
        onChange({
          overtimeSurcharges: {
            hour11: 25,
            hour12: 50,
            hour13Plus: 100,
            ...overtimeSurcharges,
            [field]: Math.max(0, percent ?? 0),
          },
        })
      }
    />
  )
  return (
    <>
      {agreement && (
        <p className="whole muted">
          {followsTariff(contract)
            ? t('contracts.followsTariff', 'As {name} says; the timesheet follows it too.', {
                name: agreement.name,
              })
            : t('contracts.leavesTariff', 'These figures count, no longer those of {name}.', {
                name: agreement.name,
              })}
        </p>
      )}
      <AmountField
        label={t('contracts.standardDay', 'Standard day')}
        suffix={hours}
        value={compensation.standardDailyHours ?? 10}
        onChange={(standardDailyHours) => onChange({ standardDailyHours: standardDailyHours || 10 })}
      />
      <AmountField
        label={t('contracts.break', 'Break')}
        suffix={t('contracts.minutes', 'min')}
        value={compensation.breakMinutes ?? 45}
        onChange={(minutes) =>
          onChange({
            breakMinutes: Math.max(0, minutes ?? 0),
            breakRules: { afterHours: 6, ...breakRules, minBreakMinutes: Math.max(0, minutes ?? 0) },
          })
        }
      />
      {surcharge('hour11', t('contracts.hour11', '11th hour'))}
      {surcharge('hour12', t('contracts.hour12', '12th hour'))}
      {surcharge('hour13Plus', t('contracts.hour13', 'From the 13th hour'))}
      <AmountField
        label={t('contracts.halfTravelDay', 'Half a travel day up to')}
        suffix={hours}
        value={travelDayRules?.halfDayMaxHours ?? 5}
        onChange={(halfDayMaxHours) =>
          onChange({ travelDayRules: { halfDayMaxHours: Math.max(0, halfDayMaxHours ?? 5) } })
        }
      />
    </>
  )
}
