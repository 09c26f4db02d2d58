/*
 * Takes in any number of files and shows on the same page what became of them. Files go from the
 * uploader to take, which runs them through runReceipts; meanwhile RunningReceipts follows the
 * receiptRun store. Several files end up in the importedFiles store, from which useImportedFiles
 * makes the rows below, while a single new draft opens on its own page instead.
 */
import { useLocation } from 'react-router'
import { useAiIntegration } from '@/core/ai'
import { useExpenseCategories } from '@/core/expenses'
import type { ExpenseSeed } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { FileUploader, PageHeader, PullToRefresh, SeoHead } from '@/shared/components'
import { AiNotice } from '@/shared/components/ai/AiNotice'
import { useTopLine } from '@/shared/contexts/topLine'
import { ImportedFiles } from './ImportedFiles'
import { RunningReceipts } from './RunningReceipts'
import { acceptedReceipts } from './useFailureText'
import { useImportedFiles } from './useImportedFiles'
import { useTakeReceipts } from './useTakeReceipts'

/** Takes photos, PDFs and e-invoices, as many as there are. */
export default function UploadRoute() {
  const { t } = useTranslation()
  // The state is null without a navigation that set it; take then starts from an empty seed.
  const { prefill } = (useLocation().state ?? {}) as { prefill?: ExpenseSeed }
  const { take } = useTakeReceipts(prefill)
  const { readsReceipts } = useAiIntegration()
  useExpenseCategories()
  // The rows come from a store outside the page, so they are still here after somebody has left
  // and come back, until finishImport clears them.
  const rows = useImportedFiles()
  const title = t('accounting.upload.title', 'Upload receipt')
  useTopLine({ title, parent: '/accounting/expenses' })
  return (
    <div className="grid gap-3 p-4">
      <SeoHead title={title} />
      <PageHeader title={title} />
      <PullToRefresh t={t} ariaLabel={t('pullToRefresh.accounting', 'Pull to sync accounting')}>
        {readsReceipts && <AiNotice />}
        <FileUploader
          multiple
          accept={acceptedReceipts}
          label={t('expenses.capture.drop', 'Drop receipts here')}
          hint={t('expenses.capture.hint', 'Photos, PDFs and e-invoices. Each becomes a draft.')}
          onFiles={take}
        />
        <RunningReceipts />
        {rows.length > 0 && <ImportedFiles rows={rows} />}
      </PullToRefresh>
    </div>
  )
}
