import { useDeferredValue, useMemo, useState } from 'react'
import type { ParsedRentalQuote } from '@/data/records/project-sections/parsedRentalQuote'
import { readQuoteText } from '@/data/rental-quotes'
import { useTranslation } from '@/i18n'
import { Button, Dialog, TextArea } from '@/shared/components'
import { formatSum } from '@/shared/utils/readAmount'
import { Unread } from './Unread'

interface PasteQuoteDialogProps {
  onRead: (quote: ParsedRentalQuote) => void
  onClose: () => void
}

/** Takes a quote as it was copied out of a mail or a PDF, and shows at once what of it is understood. */
export default function PasteQuoteDialog({ onRead, onClose }: PasteQuoteDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const [text, setText] = useState('')
  const latest = useDeferredValue(text)
  const quote = useMemo(() => readQuoteText(latest), [latest])
  const { items, unread, subtotal, total } = quote
  const sum = subtotal ?? total
  return (
    <Dialog
      isOpen
      width={760}
      title={t('rentalQuote.paste', 'Paste quote')}
      onClose={onClose}
      summary={
        items.length > 0 &&
        [
          tPlural('rentalQuote.lines', items.length, { one: '{count} line', other: '{count} lines' }),
          sum !== null && formatSum(sum, locale),
        ]
          .filter(Boolean)
          .join(', ')
      }
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" disabled={!items.length} onClick={() => onRead(readQuoteText(text))}>
            {t('rentalQuote.compare', 'Compare')}
          </Button>
        </>
      }
    >
      <TextArea
        label={t('rentalQuote.text', 'Lines of the quote')}
        hint={t(
          'rentalQuote.textHint',
          'Copy them out of the mail or the PDF: one item a line, with its prices',
        )}
        rows={10}
        value={text}
        onChange={setText}
      />
      <Unread lines={unread} />
    </Dialog>
  )
}
