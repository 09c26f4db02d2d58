import { CircleCheck, FileDown, FolderTree, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { deleteExpenses, editExpense, moveExpense, nextStepsOf } from '@/core/expenses'
import { inOneStep, offerUndo } from '@/core/records'
import { missingForFinal } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Button, FormDialog } from '@/shared/components'
import { ExpenseCategoryField } from '@/shared/components/ExpenseCategoryField'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { ProjectField } from '../ProjectField'

interface BulkActionsProps {
  selected: readonly Expense[]
  onExport: () => void
  onDone: () => void
}

/** What can be done with several expenses at once. */
export function BulkActions({ selected, onExport, onDone }: BulkActionsProps) {
  const { t, tPlural } = useTranslation()
  const [isSorting, setIsSorting] = useState(false)
  const ready = selected.filter(
    (expense) => nextStepsOf(expense)[0]?.status === 'final' && !missingForFinal(expense).length,
  )
  const finalize = () => {
    const changes = inOneStep(() => {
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
        <Button icon={CircleCheck} onClick={finalize}>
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
      {isSorting && <SortDialog selected={selected} onClose={() => setIsSorting(false)} />}
    </>
  )
}

interface SortDialogProps {
  selected: readonly Expense[]
  onClose: () => void
}

/** Says what several expenses were for. Fields that nobody fills stay as they are. */
function SortDialog({ selected, onClose }: SortDialogProps) {
  const { t } = useTranslation()
  const form = useDraft(
    { categoryId: null as string | null, linkedProjectId: null as string | null },
    {
      name: null,
      save: (chosen) =>
        void inOneStep(() => {
          for (const { id } of selected) {
            editExpense(id, {
              ...(chosen.categoryId && { categoryId: chosen.categoryId }),
              ...(chosen.linkedProjectId && { linkedProjectId: chosen.linkedProjectId }),
            })
          }
        }),
    },
  )
  const unchanged = t('expenses.bulk.unchanged', 'As it is')
  return (
    <FormDialog form={form} title={t('expenses.bulk.sort', 'Category and project')} onClose={onClose}>
      <ExpenseCategoryField placeholder={unchanged} {...form.field('categoryId')} />
      <ProjectField placeholder={unchanged} {...form.field('linkedProjectId')} />
    </FormDialog>
  )
}
