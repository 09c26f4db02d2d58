import { useNavigate } from 'react-router'
import { keepWholePhoto } from '@/core/expenses'
import type { ExpenseSeed } from '@/data/billing'
import { cutPaper, type ScannerShot } from '@/data/scanner'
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

  const take = async (files: readonly File[], whole?: Blob) => {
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
    if (whole) await keepWholePhoto(first, whole)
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
  const takeSafely = (...given: Parameters<typeof take>) =>
    take(...given).catch((error: unknown) => {
      reportError({ message: 'Receipts were not taken in', error, source: 'useTakeReceipts' })
      showToast({
        type: 'error',
        message: t('expenses.capture.failed', 'The receipts were not kept. Try again.'),
      })
    })
  return {
    take: (files: readonly File[]) => void takeSafely(files),
    /** The sheet alone becomes the receipt; the photo around it stays for as long as somebody may need it. */
    async takeShot(shot: ScannerShot): Promise<void> {
      const sheet = await cutPaper(shot)
      const file = new File([sheet], 'scan.jpg', { type: sheet.type })
      await takeSafely([file], sheet === shot.photo ? undefined : shot.photo)
    },
  }
}
