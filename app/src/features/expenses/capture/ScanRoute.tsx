/*
 * Puts the document scanner on a page and passes what it yields to useTakeReceipts, which makes
 * drafts and moves on to the right page. A shot goes through takeShot, which cuts out the sheet
 * first; files that were picked go straight to take. A seed in the router state is used for the
 * drafts, and goes along to the form for entering by hand.
 */
import { PencilLine } from 'lucide-react'
import { useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useExpenseCategories } from '@/core/expenses'
import type { ExpenseSeed } from '@/data/billing'
import type { ScannerShot } from '@/data/scanner'
import { useTranslation } from '@/i18n'
import { Button, SeoHead } from '@/shared/components'
import { DocumentScanner } from '@/shared/components/scanner'
import { useTopLine } from '@/shared/contexts/topLine'
import { acceptedReceipts } from './useFailureText'
import { useTakeReceipts } from './useTakeReceipts'

/** Photographs a receipt. Its draft opens at once, and is filled in while somebody looks at it. */
export default function ScanRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  // Router state is null when the page is opened by its address, so prefill is undefined then.
  const { prefill } = (useLocation().state ?? {}) as { prefill?: ExpenseSeed }
  const { take, takeShot } = useTakeReceipts(prefill)
  const [isTaking, setIsTaking] = useState(false)
  useExpenseCategories()
  const title = t('accounting.scan.title', 'Scan receipt')
  useTopLine({ title, parent: '/accounting/expenses' })
  const handleShot = (shot: ScannerShot) => {
    setIsTaking(true)
    // The busy state spans cutting the sheet and keeping the file, and ends after a failure too.
    void takeShot(shot).finally(() => setIsTaking(false))
  }
  // Both ways out replace the history entry, so going back doesn't open the scanner again.
  return (
    <>
      <SeoHead title={title} />
      <DocumentScanner
        title={title}
        accept={acceptedReceipts}
        isBusy={isTaking}
        onShot={handleShot}
        onFiles={take}
        instead={
          <Button
            variant="quiet"
            icon={PencilLine}
            onClick={() =>
              void navigate('/accounting/expenses/manual', { replace: true, state: { prefill } })
            }
          >
            {t('expenses.list.manual', 'Enter by hand')}
          </Button>
        }
        onClose={() => void navigate('/accounting/expenses', { replace: true })}
      />
    </>
  )
}
