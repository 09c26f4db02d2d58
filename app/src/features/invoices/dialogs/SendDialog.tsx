import { useEffect, useMemo, useState } from 'react'
import { useIssuer } from '@/core/companies'
import { invoiceLetter, markInvoiceSent, readInvoicePdf, readMailFile } from '@/core/invoices'
import { offerUndo } from '@/core/records'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Notice, ToggleSwitch } from '@/shared/components'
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

/** What the business lets go with every invoice, such as its terms. Undefined while it is read. */
function useStandingFiles(invoice: Invoice) {
  const { mailFiles } = useIssuer(invoice)
  const [read, setRead] = useState<readonly (File | null)[]>()
  useEffect(() => {
    let isCurrent = true
    void Promise.all(mailFiles.map(readMailFile)).then((all) => isCurrent && setRead(all))
    return () => {
      isCurrent = false
    }
  }, [mailFiles])
  const missing = mailFiles.filter((_, place) => read?.[place] === null).map(({ name }) => name)
  return { files: read?.filter((file) => file !== null), missing }
}

/** An invoice counts as sent once its mail has left, or when somebody says that it went another way. */
export function SendDialog({ invoice, onClose }: { invoice: Invoice; onClose: () => void }) {
  const { t } = useTranslation()
  const papers = useInvoiceFiles(invoice)
  const xml = useXmlFile(invoice)
  const standing = useStandingFiles(invoice)
  const files = useMemo(
    () =>
      papers &&
      standing.files && [...papers, ...(xml.file && xml.isWanted ? [xml.file] : []), ...standing.files],
    [papers, xml.file, xml.isWanted, standing.files],
  )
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
      {standing.missing.length > 0 && (
        <Notice tone="warning">
          {t('invoices.send.missingFiles', 'Not on this device, and not sent along: {names}', {
            names: standing.missing.join(', '),
          })}
        </Notice>
      )}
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
