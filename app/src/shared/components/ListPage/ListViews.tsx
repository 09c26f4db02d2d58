import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { Segmented } from '../Segmented'
import { Select } from '../Select'
import { Facets } from './Facets'

export interface ListViews<View extends string = string> {
  value: View
  onChange: (value: View) => void
  entries: readonly { value: View; label: string; count?: number }[]
}

/** How many views stand side by side, and how many beside an open entry. */
const mostSegments = 5
const mostWhenNarrow = 3

interface ViewChoiceProps<View extends string> {
  views: ListViews<View>
  /** An open entry leaves no room for all of them side by side. */
  isNarrow?: boolean
}

/** What part of a list is shown, in the line of its search. */
export function ViewChoice<View extends string>({
  views: { value, onChange, entries },
  isNarrow = false,
}: ViewChoiceProps<View>) {
  const { t, locale } = useTranslation()
  const label = t('ui.list.views', 'Show')
  return (
    <div className="views" data-tour="list-filters">
      {entries.length > (isNarrow ? mostWhenNarrow : mostSegments) ? (
        <Select
          aria-label={label}
          value={value}
          options={entries.map(({ value, label, count }) => ({
            value,
            label: count === undefined ? label : `${label} ${numberFormat(locale).format(count)}`,
          }))}
          onChange={onChange}
        />
      ) : (
        <Segmented label={label} value={value} segments={entries} onChange={onChange} />
      )}
    </div>
  )
}

export function ViewPills<View extends string>({
  views: { value, onChange, entries },
}: Pick<ViewChoiceProps<View>, 'views'>) {
  const { t } = useTranslation()
  return (
    <Facets
      label={t('ui.list.views', 'Show')}
      entries={entries.map((entry) => ({
        id: entry.value,
        label: entry.label,
        count: entry.count,
        isCurrent: entry.value === value,
        onSelect: () => onChange(entry.value),
      }))}
    />
  )
}
