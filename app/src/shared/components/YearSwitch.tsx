import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton } from './Button'
import './YearSwitch.css'

interface PeriodSwitchProps {
  /** What the arrows change, such as "Year". */
  label: string
  before: string
  next: string
  name: string
  /** Undefined where there is nothing before the period, or after it. */
  onBack: (() => void) | undefined
  onNext: (() => void) | undefined
}

/** The time that a page tells of. It is chosen in this way everywhere, at the left of the page's actions. */
export function PeriodSwitch({ label, before, next, name, onBack, onNext }: PeriodSwitchProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would have a border and a legend
    <div className="ui-year" role="group" aria-label={label} data-tour="year">
      <IconButton icon={ChevronLeft} variant="quiet" label={before} disabled={!onBack} onClick={onBack} />
      <b aria-live="polite">{name}</b>
      <IconButton icon={ChevronRight} variant="quiet" label={next} disabled={!onNext} onClick={onNext} />
    </div>
  )
}

/** The name is "2026", or "2026/27" of a business that begins its year in summer. */
export function YearSwitch(props: Pick<PeriodSwitchProps, 'name' | 'onBack' | 'onNext'>) {
  const { t } = useTranslation()
  return (
    <PeriodSwitch
      {...props}
      label={t('ui.year.label', 'Year')}
      before={t('ui.year.before', 'Year before')}
      next={t('ui.year.next', 'Next year')}
    />
  )
}

interface ListYearProps {
  /** Null shows all years, which follow after the last one. */
  year: number | null
  first: number
  last: number
  onChange: (year: number | null) => void
}

/** The year of a list that can also show all of them. */
export function ListYear({ year, first, last, onChange }: ListYearProps) {
  const { t } = useTranslation()
  const before = year === null ? last : year - 1
  return (
    <YearSwitch
      name={year === null ? t('ui.year.all', 'All years') : `${year}`}
      onBack={before >= first ? () => onChange(before) : undefined}
      onNext={year === null ? undefined : () => onChange(year < last ? year + 1 : null)}
    />
  )
}
