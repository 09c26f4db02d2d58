import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import type { RateRules } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, DeleteButton } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import type { RateRulesForm } from './useRateRulesForm'
import './RuleFields.css'

interface RuleProps {
  rules: RateRulesForm
}

type Figure = { [Key in keyof RateRules]: RateRules[Key] extends number ? Key : never }[keyof RateRules]

interface FigureFieldProps extends RuleProps {
  name: Figure
  label: string
  unit?: ReactNode
  hint?: string
}

function FigureField({ rules: { form, setField }, name, label, unit, hint }: FigureFieldProps) {
  return (
    <AmountField
      label={label}
      suffix={unit}
      hint={hint}
      value={form[name]}
      onChange={(value) => setField(name, Math.max(0, value ?? 0))}
    />
  )
}

export function HoursFields({ rules }: RuleProps) {
  const { t } = useTranslation()
  const { form, setField } = rules
  const hours = t('billing.rateRules.hours', 'h')
  const hasCap = form.secondDayAfterHours !== null
  return (
    <div className="rule-grid">
      <FigureField
        rules={rules}
        name="standardDailyHours"
        label={t('billing.rateRules.day', 'Standard day')}
        unit={hours}
      />
      <FigureField
        rules={rules}
        name="standardWeeklyHours"
        label={t('billing.rateRules.week', 'Standard week')}
        unit={hours}
      />
      <FigureField
        rules={rules}
        name="maxDailyHours"
        label={t('billing.rateRules.longest', 'Longest day')}
        unit={hours}
      />
      <div className="rule-cap">
        <Checkbox
          checked={hasCap}
          onChange={() => setField('secondDayAfterHours', hasCap ? null : form.maxDailyHours + 2)}
        >
          {t('billing.rateRules.cap', 'Very long days count as two')}
        </Checkbox>
        {hasCap && (
          <AmountField
            label={t('billing.rateRules.capHours', 'From')}
            suffix={hours}
            value={form.secondDayAfterHours}
            onChange={(value) => setField('secondDayAfterHours', value && value > 0 ? value : 1)}
          />
        )}
      </div>
    </div>
  )
}

export function OvertimeTiers({ rules }: RuleProps) {
  const { t } = useTranslation()
  const hours = t('billing.rateRules.hours', 'h')
  return (
    <div className="rule-rows">
      {rules.form.overtimeTiers.map((tier, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a band is its place
        <div key={index}>
          <AmountField
            label={t('billing.rateRules.after', 'After')}
            suffix={hours}
            value={tier.afterHours}
            onChange={(value) => rules.updateTier(index, 'afterHours', value ?? 0)}
          />
          <AmountField
            label={t('billing.rateRules.upTo', 'Up to')}
            suffix={hours}
            placeholder={t('billing.rateRules.open', 'Open')}
            value={tier.upToHours}
            onChange={(value) => rules.updateTier(index, 'upToHours', value)}
          />
          <AmountField
            label={t('billing.rateRules.surcharge', 'Surcharge')}
            suffix="%"
            value={tier.surchargePercent}
            onChange={(value) => rules.updateTier(index, 'surchargePercent', Math.max(0, value ?? 0))}
          />
          <DeleteButton
            label={t('billing.rateRules.removeTier', 'Remove step')}
            onDelete={() => rules.removeTier(index)}
          />
        </div>
      ))}
      <Button icon={Plus} onClick={rules.addTier}>
        {t('billing.rateRules.addTier', 'Add step')}
      </Button>
    </div>
  )
}

export function SurchargeFields({ rules }: RuleProps) {
  const { t } = useTranslation()
  const fields: [Figure, string][] = [
    ['nightSurchargePercent', t('billing.rateRules.night', 'Night')],
    ['saturdaySurchargePercent', t('billing.rateRules.saturday', 'Saturday')],
    ['sundaySurchargePercent', t('billing.rateRules.sunday', 'Sunday')],
    ['sixthDaySurchargePercent', t('billing.rateRules.sixthDay', 'Sixth day')],
    ['holidaySurchargePercent', t('billing.rateRules.holiday', 'Public holiday')],
  ]
  return (
    <div className="rule-grid">
      {fields.map(([name, label]) => (
        <FigureField key={name} rules={rules} name={name} label={label} unit="%" />
      ))}
    </div>
  )
}

export function TravelRules({ rules }: RuleProps) {
  const { t } = useTranslation()
  return (
    <div className="rule-rows">
      {rules.form.travelDayRules.map((rule, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a rule is its place
        <div key={index}>
          <AmountField
            label={t('billing.rateRules.travelUpTo', 'Travel up to')}
            suffix={t('billing.rateRules.hours', 'h')}
            placeholder={t('billing.rateRules.open', 'Open')}
            value={rule.maxHours}
            onChange={(value) => rules.updateTravelRule(index, 'maxHours', value)}
          />
          <AmountField
            label={t('billing.rateRules.ofDayRate', 'Of the day rate')}
            suffix="%"
            value={rule.dayRatePercent}
            onChange={(value) => rules.updateTravelRule(index, 'dayRatePercent', Math.max(0, value ?? 0))}
          />
          <DeleteButton
            label={t('billing.rateRules.removeTier', 'Remove step')}
            onDelete={() => rules.removeTravelRule(index)}
          />
        </div>
      ))}
      <Button icon={Plus} onClick={rules.addTravelRule}>
        {t('billing.rateRules.addTier', 'Add step')}
      </Button>
    </div>
  )
}

export function OtherFields({ rules }: RuleProps) {
  const { t } = useTranslation()
  return (
    <div className="rule-grid">
      <FigureField
        rules={rules}
        name="offDayRatePercent"
        label={t('billing.rateRules.offDay', 'Day off, of the day rate')}
        unit="%"
      />
      <FigureField rules={rules} name="mileageRate" label={t('billing.km.rate', 'For a kilometer')} />
      <FigureField
        rules={rules}
        name="vacationEntitlement"
        label={t('billing.rateRules.vacation', 'Vacation')}
        unit={t('billing.rateRules.vacationUnit', 'days')}
      />
    </div>
  )
}
