/*
 * Shows a field for each way to narrow the list and two for its order. It keeps no state of its
 * own: values come from the list model and each change goes straight back to it, so the list
 * behind and the count in the dialog follow at once. Most fields are built by `choice`, which ties
 * one key of the filter to a select; the two days and the order have their own setters. Texts are
 * translated here, while the values are the keys that the model compares.
 */
import { useMemo } from 'react'
import { TAX_TREATMENTS } from '@/data/invoices'
import type { Invoice, InvoiceStatus } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { type Option, Select } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { ListFilterDialog } from '@/shared/components/ListFilterDialog'
import { useInvoiceStatusName, useTaxTreatmentName } from '@/shared/components/sales'
import type { InvoiceListModel } from './useInvoiceListModel'

/**
 * Sets the order of the options in the select. A status missing here could not be chosen as a
 * filter.
 */
const statuses: readonly InvoiceStatus[] = [
  'draft',
  'pending',
  'finalized',
  'sent',
  'overdue',
  'partially_paid',
  'paid',
  'cancelled',
]

interface FilterDialogProps {
  /**
   * Shared with the route, which shows `visible` and reads the same sort to decide on its
   * grouping.
   */
  model: InvoiceListModel
  /**
   * Used for the tags alone. The route passes the invoices of all its views, so a tag stays on
   * offer even if the present filter hides each invoice that has it.
   */
  invoices: readonly Invoice[]
  onClose: () => void
}

/** All by which the list can be narrowed down, and its order. It applies at once. */
export function FilterDialog({ model, invoices, onClose }: FilterDialogProps) {
  const { t } = useTranslation()
  const statusName = useInvoiceStatusName()
  const treatmentName = useTaxTreatmentName()
  const { filter, setFilter, sort, setSort, visible } = model
  // Tags ['b', 'a'] and ['a'] become ['a', 'b']: joined, freed of doubles, then sorted. The plain
  // sort goes by character codes, which puts capitals before small letters. Invoices without tags
  // add nothing, and with no tags at all the field is left out.
  const tags = useMemo(
    () => [...new Set(invoices.flatMap((invoice) => invoice.tags ?? []))].sort(),
    [invoices],
  )
  // The empty value stands for no limit and comes first in each select made by `choice`.
  const any = { value: '', label: t('invoices.filter.any', 'All') }
  // Tags are people's own words, so they are shown as they are and not translated.
  const asOptions = (values: readonly string[]): Option[] => values.map((value) => ({ value, label: value }))
  // Search and year are shut out by the type, as the page has its own controls for them. The
  // handler passes just the changed key, so the other filters must survive a partial update in
  // `setFilter`.
  const choice = (
    key: Exclude<keyof typeof filter, 'search' | 'year'>,
    label: string,
    options: readonly Option[],
  ) => (
    <Select
      label={label}
      value={filter[key]}
      options={[any, ...options]}
      onChange={(value) => setFilter({ [key]: value })}
    />
  )
  return (
    <ListFilterDialog
      count={visible.length}
      onClear={() => {
        // Clearing covers the order too, which is set apart from the filters. It goes back to
        // 'createdAt', latest first, the column under which the route groups by month.
        model.clearFilters()
        setSort({ column: 'createdAt', direction: 'desc' })
      }}
      onClose={onClose}
    >
      <FieldGrid>
        {choice(
          'status',
          t('invoices.list.status', 'Status'),
          statuses.map((status) => ({ value: status, label: statusName(status) })),
        )}
        {choice('docType', t('invoices.filter.kind', 'Kind'), [
          { value: 'invoices', label: t('invoices.filter.invoices', 'Invoices') },
          { value: 'creditNotes', label: t('invoices.filter.creditNotes', 'Corrections') },
          { value: 'recurring', label: t('invoices.filter.recurring', 'From a schedule') },
        ])}
        {choice(
          'treatment',
          t('invoices.editor.taxTreatment.heading', 'Tax treatment'),
          TAX_TREATMENTS.map((treatment) => ({ value: treatment, label: treatmentName(treatment) })),
        )}
        <DayField
          label={t('invoices.filter.from', 'From')}
          value={filter.fromDate}
          onChange={(fromDate) => setFilter({ fromDate })}
        />
        <DayField
          label={t('invoices.filter.to', 'To')}
          value={filter.toDate}
          onChange={(toDate) => setFilter({ toDate })}
        />
        {choice('sourceKind', t('invoices.filter.source', 'Made from'), [
          { value: 'project', label: t('invoices.filter.project', 'Project') },
          { value: 'subrental', label: t('invoices.filter.subrental', 'Sub-rental') },
          { value: 'timesheet', label: t('invoices.filter.timesheet', 'Timesheet') },
          { value: 'standalone', label: t('invoices.filter.standalone', 'Nothing') },
        ])}
        {choice('mahnwesen', t('invoices.filter.dunning', 'Reminders'), [
          { value: 'inMahnwesen', label: t('invoices.filter.reminded', 'Reminded') },
          { value: 'none', label: t('invoices.filter.notReminded', 'Not reminded') },
        ])}
        {choice(
          'mahnungStage',
          t('invoices.filter.stage', 'Reminder'),
          ['1', '2', '3', '4'].map((stage) => ({ value: stage, label: `${stage}.` })),
        )}
        {tags.length > 0 && choice('tag', t('invoices.filter.tag', 'Tag'), asOptions(tags))}
        <Select
          label={t('invoices.filter.order', 'Order')}
          value={sort.column}
          options={[
            { value: 'createdAt', label: t('invoices.filter.byMonth', 'Month') },
            { value: 'invoiceNumber', label: t('invoices.list.number', 'Number') },
            { value: 'dueDate', label: t('invoices.list.due', 'Due') },
            { value: 'total', label: t('invoices.filter.total', 'Total') },
          ]}
          onChange={(column) => setSort({ column })}
        />
        <Select
          label={t('invoices.filter.direction', 'Direction')}
          value={sort.direction}
          options={[
            { value: 'desc', label: t('invoices.filter.descending', 'Latest or highest first') },
            { value: 'asc', label: t('invoices.filter.ascending', 'Earliest or lowest first') },
          ]}
          onChange={(direction) => setSort({ direction })}
        />
      </FieldGrid>
    </ListFilterDialog>
  )
}
