import { useEffect, useMemo, useState } from 'react'
import { useIssuer } from '@/core/companies'
import { fillLetter, linkOfQuote, noteQuoteMailed, readQuotePdf } from '@/core/quotes'
import { projectNameOf } from '@/core/quotes/projectNameOf'
import { buildQuoteLetter } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { LetterDialog } from '@/shared/components/mail'
import { reportWarn } from '@/shared/services/logger'
import { generateId } from '@/shared/utils/generateId'

/** Sends a quote that has its number once more, with the same link and paper. */
export function MailQuoteDialog({ quote, onClose }: { quote: Quote; onClose: () => void }) {
  const { t } = useTranslation()
  const issuer = useIssuer(quote)
  const { id, quoteNumber, companyId, customerSnapshot } = quote
  const [file, setFile] = useState<File | null>()
  useEffect(() => {
    let isCurrent = true
    readQuotePdf(quote).then(
      (read) => isCurrent && setFile(read),
      (error: unknown) => {
        reportWarn({ message: 'The paper of a quote could not be read', error, source: 'MailQuoteDialog' })
        if (isCurrent) setFile(null)
      },
    )
    return () => {
      isCurrent = false
    }
  }, [quote])
  const files = useMemo(() => file && [file], [file])
  const [letter] = useState(() =>
    fillLetter(
      {
        to: customerSnapshot?.email ?? '',
        ...buildQuoteLetter(quote, issuer.contactPerson || issuer.name, projectNameOf(quote)),
      },
      quote,
    ),
  )
  return (
    <LetterDialog
      title={t('invoices.send.title', 'Send {number}', { number: quoteNumber })}
      about={{ type: 'quote', documentId: id, ...(companyId && { companyId }) }}
      letter={letter}
      link={linkOfQuote(quote)}
      files={files}
      onSentByHand={() => void noteQuoteMailed(id, { messageId: generateId(), recipients: [letter.to] })}
      onClose={onClose}
    />
  )
}
