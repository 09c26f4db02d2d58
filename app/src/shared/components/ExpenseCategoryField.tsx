import { useMemo } from 'react'
import { useExpenseCategories } from '@/core/expenses'
import { getCategoryName } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { Combobox } from '@/shared/components'

interface ExpenseCategoryFieldProps {
  value: string | null | undefined
  onChange: (categoryId: string | null) => void
  error?: string | false | null | undefined
  /** Text of the field while no category is chosen. */
  placeholder?: string
}

/** What an expense was for, found by name or account. Hidden categories show only where one is chosen already. */
export function ExpenseCategoryField({
  value = null,
  onChange,
  error,
  placeholder,
}: ExpenseCategoryFieldProps) {
  const { t, locale } = useTranslation()
  const all = useExpenseCategories()
  const options = useMemo(
    () =>
      all
        .filter(({ hidden, id }) => !hidden || id === value)
        .map((category) => ({
          value: category.id,
          label: getCategoryName(category, locale),
          detail: category.code,
          keywords: `${category.code ?? ''} ${category.nameDe ?? ''} ${category.nameEn ?? ''}`,
        })),
    [all, value, locale],
  )
  return (
    <Combobox
      label={t('expenses.field.category', 'Category')}
      placeholder={placeholder ?? t('expenses.field.noCategory', 'None yet')}
      error={error}
      value={value}
      options={options}
      onChange={onChange}
    />
  )
}
