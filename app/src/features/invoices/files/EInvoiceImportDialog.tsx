import { groupBy } from '@common/groupBy'
import { useState } from 'react'
import { useCompanyScope, useIssuer } from '@/core/companies'
import { addSupplierInvoice } from '@/core/e-invoices'
import { addImported } from '@/core/invoices'
import { getLoaded } from '@/core/records'
import { actingUid } from '@/data/auth'
import { type EInvoiceDocument, type EInvoiceFault, isSameInvoice, readEInvoice } from '@/data/e-invoices'
import { detectEInvoiceDirection, invoiceOfEInvoice } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { FileUploader, FormDialog, Notice, Select, ToggleSwitch } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import { currencyUnit } from '@/shared/utils/readAmount'

type Direction = 'issued-by-us' | 'received' | 'skip'

interface Entry {
  id: string
  file: File
  document?: EInvoiceDocument
  fault?: EInvoiceFault | 'duplicate'
  direction: Direction
}

const isPdf = ({ file }: Entry): boolean => file.type === 'application/pdf'

const isTwin = ({ document: one }: Entry, { document: other }: Entry): boolean =>
  !!one?.invoiceNumber && one.invoiceNumber === other?.invoiceNumber && one.seller.name === other.seller.name

/** Programs export an invoice as XML and as PDF, and people drop both. The PDF is the one to keep. */
function withFile(entries: readonly Entry[], entry: Entry): Entry[] {
  const leftOut = { fault: 'duplicate', direction: 'skip' } as const
  const twin = entries.find((other) => other.fault !== 'duplicate' && isTwin(entry, other))
  if (!twin) return [...entries, entry]
  if (isPdf(twin) || !isPdf(entry)) return [...entries, { ...entry, ...leftOut }]
  return [
    ...entries.map((other) => (other === twin ? { ...twin, ...leftOut } : other)),
    { ...entry, direction: twin.direction },
  ]
}

/** Takes over invoices that somebody wrote elsewhere, so that all of a year stand in one list. */
export function EInvoiceImportDialog({ onClose }: { onClose: () => void }) {
  const { t, tPlural, locale } = useTranslation()
  const seller = useIssuer()
  const { name, ustIdNr, taxRate } = seller
  const { stampActive, scope, activeCompanyId } = useCompanyScope()
  const [entries, setEntries] = useState<readonly Entry[]>([])
  const [isSaving, setIsSaving] = useState(false)
  const [isPaid, setIsPaid] = useState(false)
  const own = { name, vatId: ustIdNr }

  const entryOf = (file: File, document: EInvoiceDocument): Entry => {
    const { suggested } = detectEInvoiceDirection({ ...document, own })
    // A supplier may have given the same number.
    const isKnown =
      suggested !== 'received' &&
      scope(getLoaded(invoices)).some(
        ({ invoiceNumber, deleted }) =>
          !deleted && !!invoiceNumber && invoiceNumber === document.invoiceNumber,
      )
    return {
      id: generateId(),
      file,
      document,
      ...(isKnown && { fault: 'duplicate' }),
      direction: isKnown ? 'skip' : (suggested ?? 'skip'),
    }
  }
  /** A file may hold several invoices, such as a PDF that was merged of a month. */
  const read = async (file: File): Promise<Entry[]> => {
    const answer = await readEInvoice(await file.arrayBuffer(), file.type)
    if ('fault' in answer) return [{ id: generateId(), file, fault: answer.fault, direction: 'skip' }]
    return [answer.document, ...answer.others].map((document) => entryOf(file, document))
  }
  const take = async (files: readonly File[]) => {
    for (const file of files) {
      const found = await read(file)
      setEntries((before) => found.reduce(withFile, before))
    }
  }
  const wanted = entries.filter(({ document, direction }) => document && direction !== 'skip')
  const issued = wanted.filter(({ direction }) => direction === 'issued-by-us')
  const received = wanted.filter(({ direction }) => direction === 'received')
  const save = async () => {
    if (!wanted.length) return false
    setIsSaving(true)
    for (const { document, file } of issued) {
      if (document) {
        await addImported(
          stampActive({
            ...invoiceOfEInvoice(document, {
              seller,
              taxRate,
              isPaid,
              description: t('invoices.eInvoice.allLines', 'As invoiced'),
              adjustment: t('invoices.eInvoice.adjustment', 'Discounts and surcharges'),
            }),
            ownerUid: actingUid(),
          }),
          file,
        )
      }
    }
    for (const [file, ofFile] of groupBy(received, ({ file }) => file)) {
      await addSupplierInvoice({
        expenseId: ofFile[0]?.id ?? generateId(),
        isWanted: (one) => ofFile.some(({ document }) => document && isSameInvoice(document, one)),
        uid: actingUid(),
        sourceChannel: 'upload',
        companyId: activeCompanyId,
        file: { name: file.name, mimeType: file.type, blob: file },
      })
    }
    showToast({
      type: 'success',
      message: tPlural('invoices.eInvoice.done', wanted.length, {
        one: '{count} invoice imported',
        other: '{count} invoices imported',
      }),
    })
    return true
  }
  const faults: Readonly<Record<NonNullable<Entry['fault']>, string>> = {
    duplicate: t('invoices.eInvoice.duplicate', 'Is in the list already'),
    'no-input': t('invoices.eInvoice.emptyFile', 'The file is empty'),
    'no-embedded-xml': t('invoices.eInvoice.noXml', 'This PDF holds no e-invoice'),
    'not-an-e-invoice': t('invoices.eInvoice.none', 'This is no e-invoice'),
    'parse-failed': t('invoices.eInvoice.damaged', 'The file can’t be read'),
  }
  return (
    <FormDialog
      form={{ isChanged: false, isSaving, submit: save }}
      title={t('accounting.invoices.eInvoiceImport.cta', 'Import e-invoice')}
      action={tPlural('invoices.eInvoice.action', wanted.length, {
        one: 'Import {count} invoice',
        other: 'Import {count} invoices',
      })}
      disabledReason={wanted.length ? undefined : t('invoices.eInvoice.choose', 'Choose the files.')}
      onClose={onClose}
    >
      <FileUploader
        multiple
        accept=".xml,.xsig,.pdf,application/pdf,text/xml,application/xml"
        label={t('invoices.eInvoice.drop', 'Drop XML or PDF files here')}
        onFiles={(files) => void take(files)}
      />
      {entries.map((entry) => {
        const { id, file, document, fault, direction } = entry
        return (
          <Select
            key={id}
            label={[document?.invoiceNumber ?? file.name, document?.buyer.name].filter(Boolean).join(' · ')}
            labelEnd={
              document && `${formatSum(document.grandTotal, locale)} ${currencyUnit(document.currency)}`
            }
            hint={fault && faults[fault]}
            disabled={!document}
            value={direction}
            options={[
              { value: 'issued-by-us', label: t('invoices.eInvoice.issued', 'We wrote it') },
              {
                value: 'received',
                label: t('invoices.eInvoice.received', 'We received it: to the expenses'),
              },
              { value: 'skip', label: t('invoices.eInvoice.skip', 'Leave it out') },
            ]}
            onChange={(next) =>
              setEntries((before) =>
                before.map((other) => (other.id === id ? { ...other, direction: next } : other)),
              )
            }
          />
        )
      })}
      {issued.some((entry) => !isPdf(entry)) && (
        <Notice>
          {t(
            'invoices.eInvoice.keepXml',
            'Keep the XML files of your own invoices: what stands in them is taken over, but not the files.',
          )}
        </Notice>
      )}
      {issued.length > 0 && (
        <ToggleSwitch
          label={t('invoices.eInvoice.paid', 'They have been paid')}
          checked={isPaid}
          onChange={() => setIsPaid(!isPaid)}
        />
      )}
    </FormDialog>
  )
}
