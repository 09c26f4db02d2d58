/*
 * Shows the expense categories as a searchable list and opens a form for one of them. The form has
 * two sources: a new category is held in local state until it is saved, and an existing one is
 * found through the page's address. Hidden categories are left out until a switch shows them.
 * Missing default categories can be restored, with a toast that says how many came back.
 */
import { RotateCcw } from 'lucide-react'
import { useMemo, useState } from 'react'
import { restoreCategories, useExpenseCategories } from '@/core/expenses'
import { getCategoryName } from '@/data/billing'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import { type Translate, useTranslation } from '@/i18n'
import { Badge, ToggleSwitch } from '@/shared/components'
import { type ListColumn, ListPage, useListPage } from '@/shared/components/ListPage'
import { showToast } from '@/shared/services/showToast'
import { formatPercent } from '@/shared/utils/quantity'
import { searchTexts } from '@/shared/utils/searchUtils'
import { CategoryForm } from './CategoryForm'

/**
 * Both names are searched whatever the language of the page, so a category shown in English is
 * also found by its German name.
 */
const search = searchTexts(({ nameDe, nameEn, code }: ExpenseCategory) => [nameDe, nameEn, code])

/**
 * Takes the translation and the locale as arguments because labels and names depend on them; the
 * component rebuilds the columns when either changes.
 */
const columnsOf = (t: Translate, locale: string): readonly ListColumn<ExpenseCategory>[] => [
  {
    id: 'name',
    label: t('expenses.categories.name', 'Name'),
    onPhone: 'name',
    cell: (category) => getCategoryName(category, locale),
  },
  {
    id: 'forms',
    label: t('expenses.categories.forms', 'Tax forms'),
    onPhone: 'detail',
    width: 300,
    from: 560,
    cell: (category) => <Forms category={category} />,
  },
  {
    id: 'rate',
    label: t('expenses.vat.label', 'VAT'),
    width: 64,
    isNumber: true,
    onPhone: 'end',
    // A category without a rate shows as 0%, which is also what the form selects for it.
    cell: ({ defaultTaxRate = 0 }) => formatPercent(defaultTaxRate),
  },
  {
    id: 'code',
    label: t('expenses.categories.code', 'Account'),
    width: 80,
    isNumber: true,
    onPhone: 'below',
    cell: ({ code }) => code,
  },
]

/** Where the expenses of a category stand in the tax forms. */
function Forms({ category }: { category: ExpenseCategory }) {
  const { t } = useTranslation()
  // A missing share means fully deductible and gets no badge. A share of 50 shows "50% BA", and 0
  // is shown too, since the test is for less than 100.
  const { euerLine, ustvaKey, deductibilityPct = 100, hidden } = category
  return (
    <span className="line">
      {hidden && <Badge>{t('expenses.categories.hidden', 'Hidden')}</Badge>}
      {euerLine && <Badge>{t('expenses.categories.euer', 'EÜR Z{line}', { line: euerLine })}</Badge>}
      {ustvaKey && <Badge>{t('expenses.categories.ustva', 'UStVA KZ {key}', { key: ustvaKey })}</Badge>}
      {deductibilityPct < 100 && (
        <Badge>
          {t('expenses.categories.share', '{percent}% BA', { percent: String(deductibilityPct) })}
        </Badge>
      )}
    </span>
  )
}

/** What expenses can be for. Those that came with the application can be hidden, own ones deleted. */
export default function CategorySettings() {
  const { t, tPlural, locale } = useTranslation()
  const all = useExpenseCategories()
  const [showsHidden, setShowsHidden] = useState(false)
  // The first values of a category that is being created, still without an id; null while none is.
  const [added, setAdded] = useState<Partial<ExpenseCategory> | null>(null)
  // Without the switch only categories that aren't hidden remain; with it the whole list passes.
  const shown = useMemo(() => all.filter(({ hidden }) => showsHidden || !hidden), [all, showsHidden])
  const columns = useMemo(() => columnsOf(t, locale), [t, locale])
  const page = useListPage({
    entries: shown,
    address: 'category',
    search,
    // Searches all categories, not just those shown, so the address of a hidden one opens its form
    // even while the switch is off.
    find: (id) => all.find((category) => category.id === id),
  })
  // A category being created goes before the one in the address.
  const edited = added ?? page.entry
  const restore = () => {
    // The number of categories that came back. 0 leads to the message that none was missing, which
    // points to the switch because a hidden category is not a missing one.
    const count = restoreCategories()
    showToast({
      type: 'success',
      message: count
        ? tPlural('expenses.categories.restored', count, {
            one: '{count} category is back',
            other: '{count} categories are back',
          })
        : t('expenses.categories.complete', 'None was missing. Hidden ones show with the switch.'),
    })
  }
  // The key mounts the form anew when another category is opened, so its draft begins with that
  // category's values. After a new one is added, page.reveal gets its id.
  return (
    <ListPage
      page={page}
      title={t('expenses.categories.title', 'Expense categories')}
      columns={columns}
      nameOf={(category) => getCategoryName(category, locale)}
      search={t('expenses.categories.search', 'Name, account')}
      create={{
        label: t('expenses.categories.new', 'New category'),
        // The name handed over by the list goes into the field for the page's language; every
        // locale other than de fills the English one.
        onSelect: (name) => setAdded(locale === 'de' ? { nameDe: name } : { nameEn: name }),
      }}
      subtitle={
        all.some(({ hidden }) => hidden) && (
          <ToggleSwitch
            label={t('expenses.categories.showHidden', 'Show hidden')}
            checked={showsHidden}
            onChange={() => setShowsHidden(!showsHidden)}
          />
        )
      }
      actions={[
        {
          label: t('expenses.categories.restore', 'Restore default categories'),
          icon: RotateCcw,
          onSelect: restore,
        },
      ]}
    >
      {edited && (
        <CategoryForm
          key={edited.id}
          category={edited}
          onNew={page.reveal}
          onClose={() => {
            // Both sources have to be cleared, or the form would stay open on the one that is
            // left.
            setAdded(null)
            page.close()
          }}
        />
      )}
    </ListPage>
  )
}
