/*
 * Offers finalizing, sorting, exporting and deleting for the selected expenses. Finalizing first
 * splits the selection: those that are ready go ahead, and if some of them lack a VAT rate,
 * TaxDialog asks for one rate for all of these before anything is written. SortDialog writes
 * category, project and company straight to the records. Finalizing and deleting hand their
 * changes to an undo offer and then report back through onDone.
 */
import { CircleCheck, FileDown, FolderTree, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { getIssuer, useIssuer } from '@/core/companies'
import {
  deleteExpenses,
  editExpense,
  fieldsOfCompany,
  moveExpense,
  nextStepsOf,
  useExpenseCategories,
} from '@/core/expenses'
import { inOneStep, offerUndo } from '@/core/records'
import { lacksVatRate, missingForFinal, taxedAt, usualTaxRate } from '@/data/billing'
import { vatChoicesOf } from '@/data/companies'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Button, FormDialog, Select } from '@/shared/components'
import { CompanyField } from '@/shared/components/CompanyField'
import { ExpenseCategoryField } from '@/shared/components/ExpenseCategoryField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { formatPercent } from '@/shared/utils/quantity'
import { ProjectField } from '../ProjectField'

interface BulkActionsProps {
  selected: readonly Expense[]
  onExport: () => void
  /**
   * Called after finalizing and deleting. Sorting does not call it, so the selection stays as it
   * is after that.
   */
  onDone: () => void
}

/** What can be done with several expenses at once. */
export function BulkActions({ selected, onExport, onDone }: BulkActionsProps) {
  const { t, tPlural } = useTranslation()
  const [isSorting, setIsSorting] = useState(false)
  const [isTaxing, setIsTaxing] = useState(false)
  const missing = (expense: Expense) => missingForFinal(expense, getIssuer(expense))
  // Ready means that final is the first next step and that nothing is missing, or nothing but the
  // VAT. Of four drafts where one lacks its VAT and one lacks its VAT and something else, three
  // are ready and one of these is untaxed. The fourth is left out and keeps its status.
  const ready = selected.filter(
    (expense) =>
      nextStepsOf(expense)[0]?.status === 'final' && missing(expense).every((what) => what === 'vat'),
  )
  const untaxed = ready.filter((expense) => missing(expense).length)
  // Called without a rate only when untaxed is empty, in which case the first loop does nothing.
  // Otherwise the rate comes from TaxDialog.
  const finalize = (taxRate?: number) => {
    // Rates go in before the move, so that each expense has its VAT by the time it becomes final.
    // Both loops share one step, which gives the undo a single set of changes to take back.
    const changes = inOneStep(() => {
      for (const expense of untaxed) editExpense(expense.id, taxedAt(expense, taxRate))
      for (const { id } of ready) moveExpense(id, 'final')
    })
    offerUndo(
      tPlural('expenses.bulk.finalized', ready.length, {
        one: '{count} expense finalized',
        other: '{count} expenses finalized',
      }),
      changes,
    )
    onDone()
  }
  const remove = () => {
    // The arguments are evaluated first, so the expenses are already deleted when the undo is
    // offered.
    offerUndo(
      tPlural('expenses.bulk.deleted', selected.length, {
        one: '{count} expense deleted',
        other: '{count} expenses deleted',
      }),
      deleteExpenses(selected.map(({ id }) => id)),
    )
    onDone()
  }
  return (
    <>
      {ready.length > 0 && (
        <Button icon={CircleCheck} onClick={() => (untaxed.length ? setIsTaxing(true) : finalize())}>
          {t('expenses.step.final', 'Finalize')}
        </Button>
      )}
      <Button icon={FolderTree} onClick={() => setIsSorting(true)}>
        {t('expenses.bulk.sort', 'Category and project')}
      </Button>
      <Button icon={FileDown} onClick={onExport}>
        {t('expenses.list.csv', 'Export CSV')}
      </Button>
      <Button icon={Trash2} variant="danger" onClick={remove}>
        {t('expenses.page.delete', 'Delete')}
      </Button>
      {isTaxing && (
        <TaxDialog count={untaxed.length} onChoose={finalize} onClose={() => setIsTaxing(false)} />
      )}
      {isSorting && <SortDialog selected={selected} onClose={() => setIsSorting(false)} />}
    </>
  )
}

interface TaxDialogProps {
  /** How many of the expenses have no VAT rate yet. */
  count: number
  onChoose: (taxRate: number) => void
  onClose: () => void
}

/** Asks for the VAT of those that have none, before they become final without it. */
function TaxDialog({ count, onChoose, onClose }: TaxDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  // The rate is held as text because the options of the Select are strings: 19 becomes '19' there
  // and a number again on saving. Null means that nothing was chosen yet, which keeps it apart
  // from a chosen rate of 0.
  const form = useDraft(
    { taxRate: null as string | null },
    {
      name: null,
      check: ({ taxRate }) => ({
        taxRate: taxRate === null && t('expenses.recurring.needsRate', 'Choose the VAT rate.'),
      }),
      save: (chosen) => onChoose(Number(chosen.taxRate)),
    },
  )
  return (
    <FormDialog
      form={form}
      title={tPlural('expenses.bulk.noVat', count, {
        one: '{count} expense has no VAT rate yet',
        other: '{count} expenses have no VAT rate yet',
      })}
      action={t('expenses.step.final', 'Finalize')}
      onClose={onClose}
    >
      <Select
        label={t('expenses.vat.label', 'VAT')}
        placeholder={t('expenses.vat.choose', 'Choose')}
        options={vatChoicesOf(useIssuer().countryCode).map((rate) => ({
          value: String(rate),
          label: formatPercent(rate, locale),
        }))}
        {...form.field('taxRate')}
      />
    </FormDialog>
  )
}

interface SortDialogProps {
  selected: readonly Expense[]
  onClose: () => void
}

/** Says what several expenses were for. Fields that nobody fills stay as they are. */
function SortDialog({ selected, onClose }: SortDialogProps) {
  const { t } = useTranslation()
  const categories = useExpenseCategories()
  const form = useDraft(
    {
      categoryId: null as string | null,
      linkedProjectId: null as string | null,
      companyId: null as string | null,
    },
    {
      name: null,
      // All expenses are edited in one step. A field left at null adds nothing to the edit,
      // because spreading null or false yields no keys.
      save: (chosen) =>
        void inOneStep(() => {
          const category = categories.find(({ id }) => id === chosen.categoryId)
          for (const expense of selected) {
            // Only a draft without a VAT rate takes the usual rate of the new category. A rate
            // that is already there, or an expense past its draft, is not touched by the choice of
            // a category.
            const isTaxOpen = (expense.status ?? 'draft') === 'draft' && lacksVatRate(expense)
            // The covered weeks belong to the project, so they are cleared when it changes.
            // Choosing the project that an expense already has keeps them.
            editExpense(expense.id, {
              ...(category &&
                isTaxOpen &&
                taxedAt(expense, usualTaxRate(expense, category, getIssuer(expense).countryCode))),
              ...(chosen.categoryId && { categoryId: chosen.categoryId }),
              ...(chosen.companyId && fieldsOfCompany(expense, chosen.companyId)),
              ...(chosen.linkedProjectId && {
                linkedProjectId: chosen.linkedProjectId,
                ...(chosen.linkedProjectId !== expense.linkedProjectId && { coveredWeeks: undefined }),
              }),
            })
          }
        }),
    },
  )
  const unchanged = t('expenses.bulk.unchanged', 'As it is')
  // What is closed stays in its books.
  const areDrafts = selected.every(({ status = 'draft' }) => status === 'draft')
  return (
    <FormDialog form={form} title={t('expenses.bulk.sort', 'Category and project')} onClose={onClose}>
      <ExpenseCategoryField placeholder={unchanged} {...form.field('categoryId')} />
      <ProjectField placeholder={unchanged} {...form.field('linkedProjectId')} />
      {areDrafts && (
        <CompanyField
          placeholder={unchanged}
          document={form.values}
          onChange={(companyId) => form.set({ companyId })}
        />
      )}
    </FormDialog>
  )
}
