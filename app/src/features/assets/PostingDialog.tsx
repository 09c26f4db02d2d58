/*
 * Plans the yearly AfA expenses and lets somebody post, replace or remove them. useAfaPlan
 * compares what each asset loses in the year with the expenses already there; AssetsRoute calls it
 * and hands the result to PostingDialog as `posting`. Posting and removing both go through
 * `write`, which swaps one set of expenses for another, offers an undo and closes the dialog.
 */
import { useMemo } from 'react'
import { planAfa, postAfa, writeAfa } from '@/core/assets'
import { useExpenseCategories } from '@/core/expenses'
import { useLoaded } from '@/core/records'
import { type AssetBooks, collectAfaPostingRows } from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice, Table } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { showToast } from '@/shared/services/showToast'

/** What a year takes of each asset, and whether the books hold it already. */
export function useAfaPlan({ ownedGear, fixedAssets }: AssetBooks, year: number) {
  const all = useLoaded(expenses)
  const categories = useExpenseCategories()
  // Assets that lose nothing in this year are dropped here, so they reach neither the plan nor the
  // table.
  const rows = useMemo(
    () => collectAfaPostingRows(ownedGear, fixedAssets, year).filter(({ amount }) => amount > 0),
    [ownedGear, fixedAssets, year],
  )
  const plan = useMemo(
    () => planAfa(year, rows, { expenses: all, categories }),
    [year, rows, all, categories],
  )
  // Adds up all rows, including those that are already posted or lack a category. It can therefore
  // be more than what the next posting adds.
  const total = rows.reduce((sum, { amount }) => sum + amount, 0)
  // Expenses that have to go count as well. If an asset no longer loses anything in the year but
  // its old expense is still there, the year is due although nothing new is added.
  const isDue = plan.gone.length + plan.due.length > 0
  return { ...plan, year, rows, total, ownedGear, categories, isDue }
}

interface PostingDialogProps {
  posting: ReturnType<typeof useAfaPlan>
  onClose: () => void
}

/** Shows what is about to be posted, asset by asset. */
export function PostingDialog({ posting, onClose }: PostingDialogProps) {
  const { t, locale } = useTranslation()
  const { year, rows, total, missing, isDue, posted, ownedGear } = posting
  const money = (amount: number) => formatSum(amount, locale)
  // `gone` holds the expenses to take away and `next` those that replace them.
  const write = (change: Parameters<typeof postAfa>[0], message: string) => {
    postAfa(change, ownedGear)
    showToast({
      type: 'success',
      message,
      topic: 'undo-step',
      action: {
        label: t('actions.undo', 'Undo'),
        // Undo is the same change with its sides swapped: if A gave way to B, then B gives way to
        // A.
        onClick: () => postAfa({ gone: change.next, next: change.gone }),
      },
    })
    onClose()
  }
  // Takes away everything posted for the year and puts nothing in its place, whereas `post` takes
  // away only what the plan lists as `gone`.
  const remove = () =>
    write({ gone: posted, next: [] }, t('assets.posting.removed', 'AfA {year} removed', { year }))
  const post = () => {
    // Makes expenses from the due part of the plan only; what the books hold already is not
    // written again.
    const next = writeAfa(year, posting.due, posting.categories)
    write({ gone: posting.gone, next }, t('assets.posting.done', 'AfA {year} posted', { year }))
  }
  return (
    <Dialog
      isOpen
      title={t('assets.posting.title', 'Post AfA {year}', { year })}
      description={t(
        'assets.posting.text',
        'Each line becomes an expense of 31 December. What was posted for this year before gives way.',
      )}
      onClose={onClose}
      onSubmit={post}
      actions={
        <>
          {posted.length > 0 && (
            <Button data-careful variant="quiet" onClick={remove}>
              {t('assets.posting.remove', 'Remove AfA')}
            </Button>
          )}
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button
            type="submit"
            variant="primary"
            disabledReason={
              isDue ? undefined : t('assets.posting.nothing', 'The books hold all of this already.')
            }
          >
            {t('assets.posting.action', 'Post AfA')}
          </Button>
        </>
      }
    >
      {missing.map(({ euerLine, code }) => (
        <Notice key={euerLine} tone="warning">
          {t(
            'assets.posting.missing',
            'No category stands in line {line} of the tax form. Restore the one with the code {code}; until then these assets are left out.',
            { line: euerLine, code },
          )}
        </Notice>
      ))}
      <Table
        label={t('assets.afaOf', 'AfA {year}', { year })}
        columns={[
          {
            id: 'name',
            label: t('assets.column.name', 'Asset'),
            render: ({ name }) => <span className="wrap-anywhere">{name}</span>,
          },
          {
            id: 'line',
            label: t('assets.posting.line', 'Line'),
            isExtra: true,
            isNumber: true,
            render: ({ euerLine }) => euerLine,
          },
          { id: 'amount', label: '€', isNumber: true, render: ({ amount }) => money(amount) },
        ]}
        rows={rows}
        footer={[t('assets.total', 'Total'), '', money(total)]}
      />
    </Dialog>
  )
}
