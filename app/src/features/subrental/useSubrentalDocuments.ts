import { useState } from 'react'
import {
  collectSubrentalPaper,
  keepThumbnail,
  lenderOf,
  paperLanguageOf,
  prepareDocument,
  withPaperGroups,
} from '@/core/rental'
import type { Invoice } from '@/data/records/invoices'
import type { RentalDocumentKey, RentalTransaction } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { useAwayWords } from '@/shared/components/sales'
import { useUnprintableNames } from '@/shared/hooks/documents/useUnprintableNames'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import { underscored } from '@/shared/utils/io/fileName'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { IssueWay } from './detail/IssueQuestion'
import { type AskedForm, type AskedPaper, useSubrentalInvoice } from './useSubrentalInvoice'

/** Makes the documents of a sub-rental. What makes them loads with the first one. */
export function useSubrentalDocuments() {
  const { t, locale } = useTranslation()
  const away = useAwayWords()
  const tellUnprintable = useUnprintableNames()
  const [busy, setBusy] = useState<RentalDocumentKey | 'xml' | null>(null)

  /** The number is written first: a paper that fails is made again with the same one. */
  const makeQuote = async (id: string) => {
    const rental = prepareDocument(id, 'quote')
    if (!rental) return
    const { makeDocument } = await import('@/data/pdf')
    const data = await collectSubrentalPaper(rental, 'quote')
    const file = await makeDocument('subrental', data.contents.language ?? locale, data)
    const { status } = await saveFile(file, `Quote_${rental.quote_number}.pdf`)
    await keepThumbnail(rental, 'quote', file)
    if (status !== 'saved') return
    showToast({ type: 'success', message: t('subrentals.document.saved', 'PDF downloaded successfully.') })
    const { name = '', street, city } = data.invoice.customerSnapshot ?? {}
    tellUnprintable([name, street ?? '', city ?? ''])
  }
  const papers = useSubrentalInvoice(makeQuote)

  const run = async (key: RentalDocumentKey | 'xml', failed: string, work: () => Promise<void>) => {
    if (busy) return
    setBusy(key)
    try {
      await work()
    } catch (error) {
      reportError({ message: `Failed to make the document ${key}`, error, source: 'useSubrentalDocuments' })
      showToast({ type: 'error', message: failed })
    } finally {
      setBusy(null)
    }
  }

  const makePaper = async (rental: RentalTransaction, form: AskedForm) => {
    const { isAway } = lenderOf(rental)
    if (isAway) showToast({ type: 'warning', message: away[isAway] })
    else await papers.make(rental, form)
  }

  const makeGearList = async (rental: RentalTransaction) => {
    const [{ makeDocument }, { inPaperLanguage }, { collectGearList }] = await Promise.all([
      import('@/data/pdf'),
      import('@/data/pdf/paperTexts'),
      import('./documents/collectGearList'),
    ])
    const language = paperLanguageOf(rental)
    const printed = await withPaperGroups(rental, language)
    const list = await inPaperLanguage(language, (words) => collectGearList(printed, words))
    const file = await makeDocument('subrentalGearList', language, list)
    const { status } = await saveFile(file, `GearList_${underscored(rental.renter_name) || 'gearlist'}.pdf`)
    await keepThumbnail(rental, 'gearList', file)
    if (status === 'saved')
      showToast({ type: 'success', message: t('subrentals.document.saved', 'PDF downloaded successfully.') })
  }

  const makeCarnet = async (rental: RentalTransaction) => {
    const { exportSubrentalCarnet } = await import('./documents/exportSubrentalCarnet')
    const { file, skippedPhotos } = await exportSubrentalCarnet(rental, locale)
    const { status } = await saveFile(file, `${paperFileName({ name: rental.renter_name }, 'Carnet')}.zip`)
    await keepThumbnail(rental, 'carnet')
    if (status !== 'saved') return
    showToast(
      skippedPhotos
        ? {
            type: 'warning',
            message: t('subrentals.document.photosMissing', 'Some photos could not be read and are missing.'),
          }
        : {
            type: 'success',
            message: t('subrentals.document.carnetSaved', 'Carnet ZIP exported successfully'),
          },
    )
  }

  const failureOf = (form: AskedForm) =>
    ({
      quote: t('subrentals.document.quoteFailed', 'Failed to generate quote PDF'),
      invoice: t('subrentals.document.invoiceFailed', 'Failed to generate invoice PDF'),
      xml: t('subrentals.document.xmlFailed', 'Failed to export e-invoice XML'),
    })[form]

  const make = (rental: RentalTransaction, key: RentalDocumentKey): Promise<void> => {
    if (key === 'quote' || key === 'invoice') return run(key, failureOf(key), () => makePaper(rental, key))
    if (key === 'carnet') {
      return run(key, t('subrentals.document.carnetFailed', 'Failed to export carnet data'), () =>
        makeCarnet(rental),
      )
    }
    return run(key, t('subrentals.document.failed', 'PDF generation failed. Please try again.'), () =>
      makeGearList(rental),
    )
  }
  return {
    busy,
    make,
    exportXml: (rental: RentalTransaction) => run('xml', failureOf('xml'), () => makePaper(rental, 'xml')),
    askedPaper: papers.asked,
    answerPaper: (asked: AskedPaper, way: IssueWay) =>
      run(asked.form, failureOf(asked.form), () => papers.answer(asked, way)),
    forgetPaper: papers.forget,
    /** Takes back the invoice of a rental that won't happen, and saves what says so. */
    cancelInvoice: (rental: RentalTransaction) =>
      run('invoice', failureOf('invoice'), () => papers.cancelInvoice(rental)),
    /** An invoice or a cancellation once more, as it was issued. */
    makeIssued: (invoice: Invoice) =>
      run('invoice', failureOf('invoice'), async () => void (await papers.savePaper(invoice))),
  }
}

export type SubrentalDocuments = ReturnType<typeof useSubrentalDocuments>
