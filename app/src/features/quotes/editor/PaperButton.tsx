import { Eye } from 'lucide-react'
import { useState } from 'react'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Dialog, IconButton } from '@/shared/components'
import { PagePaperButton } from '@/shared/components/PageActions'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { usePageAction } from '@/shared/hooks/ui/usePageAction'
import { QuotePaper } from './QuotePaper'

/** Shows the paper where there is no room for it beside the form. Phones and tablets have the button in their dock. */
export function PaperButton({ quote }: { quote: Quote }) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const [isOpen, setIsOpen] = useState(false)
  const label = t('invoices.editor.preview', 'Preview')
  const open = () => setIsOpen(true)
  usePageAction('beside', { label, icon: Eye, run: open })
  return (
    <>
      {isWide && <IconButton icon={Eye} label={label} onClick={open} />}
      {isOpen && (
        <Dialog
          isOpen
          title={label}
          width={720}
          onClose={() => setIsOpen(false)}
          actions={<PagePaperButton />}
        >
          <QuotePaper quote={quote} />
        </Dialog>
      )}
    </>
  )
}
