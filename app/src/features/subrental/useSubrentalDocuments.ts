import { useState } from 'react'
import { useNavigate } from 'react-router'
import { getIssuer } from '@/core/companies'
import {
  collectSubrentalPaper,
  keepThumbnail,
  type NumberedDocument,
  paperLanguageOf,
  prepareDocument,
  withPaperGroups,
} from '@/core/rental'
import { missingOfIssuer } from '@/data/companies'
import type { RentalDocumentKey, RentalTransaction } from '@/data/records/rentalTransactions'
import { useTranslation } from '@/i18n'
import { useAwayWords } from '@/shared/components/sales'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { saveFile } from '@/shared/utils/io/saveFile'

/** Makes the documents of a sub-rental. What makes them loads with the first one. */
export function useSubrentalDocuments() {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const away = useAwayWords()
  const [busy, setBusy] = useState<RentalDocumentKey | 'xml' | null>(null)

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

  /** The number is written first: a paper that fails is made again with the same one. */
  const makePaper = async (id: string, document: NumberedDocument) => {
    const { isAway } = getIssuer()
    if (isAway) {
      showToast({ type: 'warning', message: away[isAway] })
      return
    }
    const rental = prepareDocument(id, document)
    if (!rental) return
    const { makeDocument } = await import('@/data/pdf')
    const data = await collectSubrentalPaper(rental, document)
    const file = await makeDocument('subrental', data.contents.language ?? locale, data)
    const start = document === 'quote' ? 'Quote' : 'Invoice'
    const { status } = await saveFile(file, `${start}_${rental[`${document}_number`]}.pdf`)
    await keepThumbnail(rental, document, file)
    if (document === 'invoice' && missingOfIssuer(getIssuer()).length) {
      showToast({
        type: 'warning',
        message: t('subrentals.invoice.noSeller', 'The invoice lacks your name, address or tax number.'),
        action: {
          label: t('subrentals.invoice.enterSeller', 'Enter them'),
          onClick: () => void navigate('/settings/accounting/issuer'),
        },
      })
    } else if (status === 'saved')
      showToast({ type: 'success', message: t('subrentals.document.saved', 'PDF downloaded successfully.') })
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
    const renter = rental.renter_name?.trim().replace(/\s+/g, '_') || 'gearlist'
    const { status } = await saveFile(file, `GearList_${renter}.pdf`)
    await keepThumbnail(rental, 'gearList', file)
    if (status === 'saved')
      showToast({ type: 'success', message: t('subrentals.document.saved', 'PDF downloaded successfully.') })
  }

  const makeCarnet = async (rental: RentalTransaction) => {
    const { exportSubrentalCarnet } = await import('./documents/exportSubrentalCarnet')
    const { file, skippedPhotos } = await exportSubrentalCarnet(rental, locale)
    const { status } = await saveFile(file, `Carnet_${rental.renter_name?.trim() || 'SubRental'}.zip`)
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

  const exportXml = async (id: string) => {
    const rental = prepareDocument(id, 'invoice')
    if (!rental) return
    const source = await collectSubrentalPaper(rental, 'invoice')
    const { writeEInvoice } = await import('./documents/writeEInvoice')
    const xml = writeEInvoice(source)
    if (xml) await exportFile(xml, `Invoice_${rental.invoice_number}.xml`)
    else {
      showToast({
        type: 'warning',
        message: t(
          'subrentals.document.taxNumber',
          'Programs ask for tax numbers: enter yours under Business details in the settings, and that of a buyer abroad with the renter.',
        ),
      })
    }
  }

  const make = (rental: RentalTransaction, key: RentalDocumentKey): Promise<void> => {
    const { id } = rental
    if (key === 'quote') {
      return run(key, t('subrentals.document.quoteFailed', 'Failed to generate quote PDF'), () =>
        makePaper(id, key),
      )
    }
    if (key === 'invoice') {
      return run(key, t('subrentals.document.invoiceFailed', 'Failed to generate invoice PDF'), () =>
        makePaper(id, key),
      )
    }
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
    exportXml: (id: string) =>
      run('xml', t('subrentals.document.xmlFailed', 'Failed to export e-invoice XML'), () => exportXml(id)),
  }
}

export type SubrentalDocuments = ReturnType<typeof useSubrentalDocuments>
