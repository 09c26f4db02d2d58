/*
 * Builds two things from the same view: the menu for choosing a category or a period, and the
 * chips that show what is chosen and take it away. Each choice hands narrow only the part that it
 * changes, and an empty text lifts that part.
 */
import { useTranslation } from '@/i18n'
import type { MenuItem } from '@/shared/components'
import type { SearchAddress } from './useSearchAddress'

/** Narrowing by the category of gear and by the last change; what is on stands beside the search. */
export function useFilterMenu(
  { view: { category, since }, narrow }: SearchAddress,
  categories: readonly string[],
) {
  const { t } = useTranslation()
  // These ids must also be keys of periods in searchView: narrowHits takes an id that it doesn't
  // know as no limit at all.
  const times: Record<string, string> = {
    week: t('search.since.week', 'Last 7 days'),
    month: t('search.since.month', 'Last 30 days'),
    year: t('search.since.year', 'Last 12 months'),
  }
  const choice = (label: string, checked: boolean, onSelect: () => void): MenuItem => ({
    label,
    checked,
    closes: true,
    onSelect,
  })
  const items: MenuItem[] = [
    categories.length > 1 && {
      label: t('search.meta.category', 'Category'),
      items: [
        choice(t('search.anyCategory', 'Any category'), !category, () => narrow({ category: '' })),
        ...categories.map((name) => choice(name, name === category, () => narrow({ category: name }))),
      ],
    },
    {
      label: t('search.changed', 'Last change'),
      items: [
        choice(t('search.anyTime', 'Any time'), !since, () => narrow({ since: '' })),
        ...Object.entries(times).map(([id, label]) =>
          choice(label, id === since, () => narrow({ since: id })),
        ),
      ],
    },
  ]
  // The category has its chip even where fewer than two categories leave it out of the menu, so it
  // can still be lifted. An unknown period in the address gets no chip, just as it narrows
  // nothing.
  const chips = [
    ...(category ? [{ label: category, onRemove: () => narrow({ category: '' }) }] : []),
    ...(Object.hasOwn(times, since)
      ? [{ label: times[since] ?? '', onRemove: () => narrow({ since: '' }) }]
      : []),
  ]
  return { items, chips }
}
