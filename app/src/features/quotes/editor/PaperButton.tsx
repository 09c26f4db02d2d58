import { Eye } from 'lucide-react'
import { useState } from 'react'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Dialog, IconButton } from '@/shared/components'
import { QuotePaper } from './QuotePaper'

/** Shows the paper where there is no room for it beside the form. */
export function PaperButton({ quote }: { quote: Quote }) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const label = t('invoices.editor.preview', 'Preview')
  return (
    <>
      <IconButton icon={Eye} label={label} onClick={() => setIsOpen(true)} />
      {isOpen && (
        <Dialog isOpen title={label} width={720} onClose={() => setIsOpen(false)}>
          <QuotePaper quote={quote} />
        </Dialog>
      )}
    </>
  )
}
