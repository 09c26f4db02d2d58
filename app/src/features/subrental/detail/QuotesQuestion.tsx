import { useNavigate } from 'react-router'
import type { SubrentalCancellationCheck } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'

interface QuotesQuestionProps {
  quotes: SubrentalCancellationCheck['blockingQuotes']
  onClose: () => void
}

/** Why a sub-rental can't be cancelled now, with the way to each quote that is built on it. */
export function QuotesQuestion({ quotes, onClose }: QuotesQuestionProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <Dialog
      isOpen
      title={t('subrentals.quotes.title', 'Quotes are built on this rental')}
      onClose={onClose}
      actions={<Button onClick={onClose}>{t('ui.close', 'Close')}</Button>}
    >
      <p>{t('subrentals.quotes.text', 'Cancel them first: their customers count on this gear.')}</p>
      {quotes.map(({ id, quoteNumber }) => (
        <Button key={id} onClick={() => void navigate(`/accounting/quotes/${encodeURIComponent(id)}`)}>
          {quoteNumber?.trim() || t('subrentals.quotes.unnumbered', 'Quote without a number')}
        </Button>
      ))}
    </Dialog>
  )
}
