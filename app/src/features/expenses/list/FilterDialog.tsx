/*
 * Edits the filter of the expenses list without a draft of its own: every change goes to onChange
 * as a whole new filter, and the new values come back as props. The list behind the dialog and the
 * count in it thus follow each choice at once. There is nothing to save or to discard, and
 * clearing simply passes an empty filter.
 */
import { useMemo } from 'react'
import { type ExpenseFilter, expenseStatusName } from '@/data/billing'
import type { Expense, ExpenseStatus } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Combobox, type Option, Select } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { ExpenseCategoryField } from '@/shared/components/ExpenseCategoryField'
import { ListFilterDialog } from '@/shared/components/ListFilterDialog'
import type { Project } from '@/types'
import { Fields } from '../Fields'

interface FilterDialogProps {
  filter: ExpenseFilter
  onChange: (filter: ExpenseFilter) => void
  /** All that could be shown, and how many of them are. */
  expenses: readonly Expense[]
  /**
   * Has to be counted after filtering, whereas expenses is the list before it.
   */
  count: number
  projects: readonly Project[]
  onClose: () => void
}

/**
 * The order here is the order in the dialog. Unlike a Record, the array does not make the type
 * check complain when a status is left out.
 */
const statuses: readonly ExpenseStatus[] = [
  'draft',
  'final',
  'partially_paid',
  'paid',
  'submitted',
  'approved',
  'reimbursed',
]

/** All by which the list can be narrowed down. It applies at once. */
export function FilterDialog({ filter, onChange, expenses, count, projects, onClose }: FilterDialogProps) {
  const { t, locale } = useTranslation()
  // Tags are collected from the unfiltered expenses, so choosing one does not remove the others
  // from the options. Duplicates fall away: ['b', 'a'] and ['a'] give ['a', 'b']. The sort is the
  // plain one of strings, which puts capitals before small letters.
  const tags = useMemo(
    () => [...new Set(expenses.flatMap((expense) => expense.tags ?? []))].sort(),
    [expenses],
  )
  const any: Option = { value: '', label: t('invoices.filter.any', 'All') }
  // The Select has no null, so 'All' is the value '' and is stored as such. Whoever reads the
  // filter must take '' as not set. The category and project fields below turn their null into
  // undefined instead.
  const choice = (key: 'status' | 'kind' | 'tag', label: string, options: readonly Option[]) => (
    <Select
      label={label}
      value={filter[key] ?? ''}
      options={[any, ...options]}
      onChange={(value) => onChange({ ...filter, [key]: value })}
    />
  )
  return (
    <ListFilterDialog count={count} onClear={() => onChange({})} onClose={onClose}>
      <Fields>
        {choice(
          'status',
          t('expenses.list.status', 'Status'),
          statuses.map((status) => ({ value: status, label: expenseStatusName(status, locale) })),
        )}
        {choice('kind', t('expenses.filter.kind', 'Kind'), [
          { value: 'receipt', label: t('expenses.filter.receipts', 'With a receipt') },
          { value: 'manual', label: t('expenses.filter.manual', 'Written by hand') },
          { value: 'travel', label: t('expenses.filter.travel', 'Trips') },
        ])}
        <ExpenseCategoryField
          placeholder={any.label}
          value={filter.categoryId}
          onChange={(categoryId) => onChange({ ...filter, categoryId: categoryId ?? undefined })}
        />
        <Combobox
          label={t('expenses.field.project', 'Project')}
          placeholder={any.label}
          value={filter.linkedProjectId ?? null}
          options={projects.map(({ id, name = '' }) => ({ value: id, label: name }))}
          onChange={(project) => onChange({ ...filter, linkedProjectId: project ?? undefined })}
        />
        <DayField
          label={t('invoices.filter.from', 'From')}
          value={filter.fromDate}
          onChange={(fromDate) => onChange({ ...filter, fromDate })}
        />
        <DayField
          label={t('invoices.filter.to', 'To')}
          value={filter.toDate}
          onChange={(toDate) => onChange({ ...filter, toDate })}
        />
        {tags.length > 0 &&
          choice(
            'tag',
            t('invoices.filter.tag', 'Tag'),
            tags.map((tag) => ({ value: tag, label: tag })),
          )}
      </Fields>
    </ListFilterDialog>
  )
}
