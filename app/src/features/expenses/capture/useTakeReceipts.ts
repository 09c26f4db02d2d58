import { useNavigate } from 'react-router'
import type { ExpenseSeed } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { runReceipts } from './receiptRun'
import { useFailureText } from './useFailureText'

const page = '/accounting/expenses'

/** Makes drafts of files, and opens the first: the others follow as each is finished. */
export function useTakeReceipts(seed: ExpenseSeed = {}) {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  const failureText = useFailureText()

  const take = async (files: readonly File[]) => {
    const taken = await runReceipts(files, seed)
    const ids = taken.flatMap((receipt) => ('expenseId' in receipt ? receipt.expenseId : []))
    const problems = taken.flatMap((receipt) => {
      if ('failure' in receipt) return failureText(receipt.name, receipt.failure)
      if ('duplicateOf' in receipt)
        return t('expenses.capture.known', '{name} is here already.', { name: receipt.name })
      return []
    })
    if (problems.length)
      showToast({ type: ids.length ? 'warning' : 'error', message: problems.join('\n'), duration: 10_000 })
    const [first, ...queue] = ids
    if (!first) return
    const open = () => void navigate(`${page}/${first}`, { state: { queue, count: ids.length } })
    if (!queue.length) return open()
    showToast({
      type: 'success',
      message: tPlural('expenses.capture.taken', ids.length, {
        one: '{count} receipt is a draft now',
        other: '{count} receipts are drafts now',
      }),
      duration: 15_000,
      action: { label: t('expenses.capture.check', 'Check them'), onClick: open },
    })
  }
  return (files: readonly File[]) =>
    void take(files).catch((error: unknown) => {
      reportError({ message: 'Receipts were not taken in', error, source: 'useTakeReceipts' })
      showToast({
        type: 'error',
        message: t('expenses.capture.failed', 'The receipts were not kept. Try again.'),
      })
    })
}
