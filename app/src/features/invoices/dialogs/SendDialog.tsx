import { useEffect, useMemo, useState } from 'react'
import { invoiceLetter, markInvoiceSent, readInvoicePdf } from '@/core/invoices'
import { offerUndo } from '@/core/records'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import { LetterDialog } from '@/shared/components/mail'
import { reportWarn } from '@/shared/services/logger'

/** The stored paper; undefined while it is read, null where it could not be. */
function useInvoiceFiles(invoice: Invoice): readonly File[] | null | undefined {
  const [file, setFile] = useState<File | null>()
  useEffect(() => {
    let isCurrent = true
    readInvoicePdf(invoice).then(
      (read) => isCurrent && setFile(read),
      (error: unknown) => {
        reportWarn({ message: 'The paper of an invoice could not be read', error, source: 'SendDialog' })
        if (isCurrent) setFile(null)
      },
    )
    return () => {
      isCurrent = false
    }
  }, [invoice])
  return useMemo(() => file && [file], [file])
}

/** Some customers' programs want the XML beside the PDF, which carries it too. */
function useXmlFile(invoice: Invoice) {
  const [file, setFile] = useState<File>()
  const [isWanted, setIsWanted] = useState(false)
  useEffect(() => {
    const read = async () => {
      const { readInvoiceXml } = await import('../files/exportFiles')
      const xml = await readInvoiceXml(invoice)
      setFile(xml ? new File([xml], `${invoice.invoiceNumber}.xml`, { type: 'application/xml' }) : undefined)
    }
    read().catch((error: unknown) =>
      reportWarn({ message: 'The XML of an invoice could not be made', error, source: 'SendDialog' }),
    )
  }, [invoice])
  return { file, isWanted, toggle: () => setIsWanted(!isWanted) }
}

/** An invoice counts as sent once its mail has left, or when somebody says that it went another way. */
export function SendDialog({ invoice, onClose }: { invoice: Invoice; onClose: () => void }) {
  const { t } = useTranslation()
  const papers = useInvoiceFiles(invoice)
  const xml = useXmlFile(invoice)
  const files = papers && xml.file && xml.isWanted ? [...papers, xml.file] : papers
  const { id, invoiceNumber, companyId, customerSnapshot } = invoice
  const markSent = () => {
    const message = t('invoices.send.marked', 'Marked as sent')
    offerUndo(message, markInvoiceSent(id, message))
  }
  return (
    <LetterDialog
      title={t('invoices.send.title', 'Send {number}', { number: invoiceNumber })}
      about={{ type: 'invoice', documentId: id, companyId }}
      letter={{ ...invoiceLetter(invoice), to: customerSnapshot?.email ?? '' }}
      files={files}
      onSentByHand={markSent}
      onClose={onClose}
    >
      {xml.file && (
        <ToggleSwitch
          label={t('invoices.send.xml', 'E-invoice (XML) as a file of its own, too')}
          checked={xml.isWanted}
          onChange={xml.toggle}
        />
      )}
    </LetterDialog>
  )
}
