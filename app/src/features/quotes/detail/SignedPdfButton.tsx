import { FileCheck2 } from 'lucide-react'
import { useState } from 'react'
import { readSignedPdf } from '@/core/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'

/** Saves what the customer accepted at the link. */
export function SignedPdfButton({ quote }: { quote: Quote }) {
  const { t } = useTranslation()
  const [isBusy, setIsBusy] = useState(false)
  const save = async () => {
    setIsBusy(true)
    try {
      const file = await readSignedPdf(quote)
      await exportFile(file, file.name)
    } catch (error) {
      reportWarn({ message: 'A signed PDF was not read', error, source: 'SignedPdfButton' })
      showToast({
        type: 'error',
        code: 'OFFLINE',
        message: t(
          'quotes.detail.signedPdfFailed',
          'The signed PDF is on the server, which cannot be reached now. Try again with a network.',
        ),
      })
    } finally {
      setIsBusy(false)
    }
  }
  return (
    <Button size="sm" icon={FileCheck2} busy={isBusy} onClick={() => void save()}>
      {t('quotes.detail.signedPdf', 'Signed PDF')}
    </Button>
  )
}
