/*
 * Takes files or a scanner shot, has them kept as drafts through runReceipts, and decides what
 * somebody sees next. One new draft opens its page, one failure becomes a toast, and anything else
 * goes to the importedFiles store with a toast that sums it up. Both returned functions pass
 * through takeSafely, so an error on the way is logged and told.
 */
import { useNavigate } from 'react-router'
import { keepWholePhoto } from '@/core/expenses'
import type { ExpenseSeed } from '@/data/billing'
import { cutPaper, type ScannerShot } from '@/data/scanner'
import { useTranslation } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { addImportedFiles } from './importedFiles'
import { runReceipts } from './runReceipts'
import { useFailureText } from './useFailureText'

const page = '/accounting/expenses'

/** Makes drafts of files, and opens the first: the others follow as each is finished. */
export function useTakeReceipts(seed: ExpenseSeed = {}) {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  const failureText = useFailureText()

  const take = async (files: readonly File[], whole?: Blob) => {
    // This waits until the files are kept, not until they are read, and an earlier run comes
    // first.
    const taken = await runReceipts(files, seed)
    const [only] = taken
    if (taken.length === 1 && only && 'expenseId' in only) {
      // The whole photo is kept before the draft's page opens.
      if (whole) await keepWholePhoto(only.expenseId, whole)
      return void navigate(`${page}/${only.expenseId}`)
    }
    if (taken.length === 1 && only && 'failure' in only)
      return showToast({ type: 'error', message: failureText(only.name, only.failure), duration: 10_000 })
    // A single file that is here already also lands in this list, where it can still be ticked.
    addImportedFiles(taken)
    // Three files with one failure among them give a count of 2, and so a warning rather than a
    // success.
    const count = taken.filter((receipt) => 'expenseId' in receipt).length
    showToast({
      type: count === taken.length ? 'success' : 'warning',
      message: count
        ? tPlural('expenses.capture.taken', count, {
            one: '{count} receipt is a draft now',
            other: '{count} receipts are drafts now',
          })
        : t('expenses.capture.noNew', 'No new receipt was among them'),
      duration: 15_000,
      // The list and the page for files show them themselves.
      ...(!/\/expenses(\/upload)?$/.test(window.location.pathname) && {
        action: {
          label: t('expenses.capture.check', 'Check them'),
          onClick: () => void navigate(`${page}/upload`),
        },
      }),
    })
  }
  // The promise resolves after a failure in take as well, so callers can drop it or wait for it
  // without a catch.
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
      // If cutPaper hands back the very photo, nothing was cut away, and there is no second
      // picture to keep.
      await takeSafely([file], sheet === shot.photo ? undefined : shot.photo)
    },
  }
}
