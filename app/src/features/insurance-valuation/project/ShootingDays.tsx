import { roundMoney } from '@common/money'
import { useTranslation } from '@/i18n'
import { GroupHeader } from '@/shared/components'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { formatAmount } from '@/shared/utils/readAmount'
import type { ShownInsurance } from './useProjectInsurance'
import './ShootingDays.css'

interface ShootingDaysProps {
  days: ShownInsurance['shootingDays']
  /** The day that the tab shows; "" while it shows all gear. */
  day: string
  onChoose: (day: string) => void
}

/** What the gear of each shooting day is worth, and what of it nobody covers. A press shows that gear. */
export function ShootingDays({ days, day, onChoose }: ShootingDaysProps) {
  const { t, locale } = useTranslation()
  const amount = (value: number) => `${formatAmount(value, locale)} ${getCurrencySign(locale)}`
  return (
    <section className="ui-card insured-days">
      <GroupHeader name={t('insurance.days.title', 'Shooting days')} count={days.length} />
      <ul>
        {days.map(({ date, totalValue, totalInsured }, index) => {
          const open = roundMoney(totalValue - totalInsured)
          return (
            <li key={date}>
              <button
                type="button"
                aria-current={date === day ? 'date' : undefined}
                onClick={() => onChoose(date)}
              >
                <span className="date">
                  <b>{t('checklists.shootDay', 'Shoot day {day}', { day: index + 1 })}</b>
                  <small className="muted">{formatPeriodInWords(date, date, locale)}</small>
                </span>
                <span>
                  <small className="muted">{t('insurance.days.value', 'Value')}</small>
                  {amount(totalValue)}
                </span>
                <span>
                  <small className="muted">{t('insurance.totalInsured', 'Insured')}</small>
                  {amount(totalInsured)}
                </span>
                <span className={open > 0 ? 'is-open' : undefined}>
                  <small className="muted">{t('insurance.days.open', 'Not insured')}</small>
                  {amount(open)}
                </span>
              </button>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
