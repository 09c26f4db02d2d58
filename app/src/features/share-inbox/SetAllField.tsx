/*
 * Offers a select that gives one category to many waiting files at once, through chooseForAll of
 * the sorting. It renders nothing when no category would fit at least two files.
 */
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { categoriesFor, categoryName } from './categories'
import type { FileSorting } from './useFileSorting'
import type { ShareRouting } from './useShareRouting'

/** One press for ten photos of receipts. Not there where it would save none. */
export function SetAllField({ sorting, routing }: { sorting: FileSorting; routing: ShareRouting }) {
  const { t } = useTranslation()
  // With two photos and one PDF, 'gearPhoto' fits two files and is offered, while 'callSheet' fits
  // one and is not.
  const offered = routing.standing.filter(
    (category) =>
      sorting.files.filter((file) => categoriesFor(file, routing.standing).includes(category)).length > 1,
  )
  const label = t('shareInbox.setAll', 'Set all to…')
  return (
    offered.length > 0 && (
      <Select
        aria-label={label}
        placeholder={label}
        value={null}
        onChange={sorting.chooseForAll}
        options={offered.map((value) => ({ value, label: categoryName(t, value) }))}
        className="share-set-all"
      />
    )
  )
}
