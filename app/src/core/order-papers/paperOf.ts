/*
 * Makes the PDF of an order confirmation or delivery note and saves it for the person.
 * collectOrderPaper joins the record with the current seller, project name, colour, logo and
 * layout, and download turns that into a file. The text and the file name follow the customer's
 * language as kept in the record, or else that of the app.
 */
import { makeDocument, type PdfDocuments } from '@/data/pdf'
import type { DeliveryNote } from '@/data/records/deliveryNotes'
import type { OrderConfirmation } from '@/data/records/orderConfirmations'
import { getLocale } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { saveFile } from '@/shared/utils/io/saveFile'
import { getIssuer } from '../companies'
import { sellerOf } from '../invoices/paperContents'
import { getLayoutTemplate } from '../pdf-templates'
import { findProject } from '../projects'

type OrderPaper = OrderConfirmation | DeliveryNote

const languageOf = ({ customerSnapshot }: OrderPaper) => customerSnapshot?.customerLanguage ?? getLocale()

/** What the paper is made from, as things are now. */
export function collectOrderPaper<T extends OrderPaper>(
  record: T,
  kind: 'orderConfirmation' | 'deliveryNote',
) {
  const issuer = getIssuer(record)
  const { accentColor, logo } = issuer
  return {
    record,
    seller: sellerOf(issuer, languageOf(record)),
    projectName: findProject(record.linkedProjectId ?? '')?.name,
    accentColor,
    layout: getLayoutTemplate({ companyId: record.companyId ?? null }, kind),
    ...(logo && { logo }),
  }
}

/**
 * "AB-2026-0001" becomes "ab-2026-0001.pdf"; a paper that has no number yet gets the fallback.
 */
const nameOf = (number: string | null | undefined, fallback: string) =>
  `${(number || fallback).replace(/\s+/g, '-').toLowerCase()}.pdf`

/** Answers whether the person has the file. */
async function download<Kind extends 'orderConfirmation' | 'deliveryNote'>(
  kind: Kind,
  record: OrderPaper,
  data: PdfDocuments[Kind],
  name: string,
): Promise<boolean> {
  try {
    const { status } = await saveFile(await makeDocument(kind, languageOf(record), data), name)
    // Any other status answers false without an error, while a failure is reported and thrown on
    // to the caller.
    return status === 'saved'
  } catch (error) {
    reportError({ message: `Failed to export ${kind} PDF`, error, source: 'orderPapers.download' })
    throw error
  }
}

/**
 * The fallback name is English for "en" and German for every other language.
 */
export const generateOrderConfirmationPdf = (record: OrderConfirmation): Promise<boolean> =>
  download(
    'orderConfirmation',
    record,
    collectOrderPaper(record, 'orderConfirmation'),
    nameOf(
      record.orderConfirmationNumber,
      languageOf(record) === 'en' ? 'order-confirmation' : 'auftragsbestaetigung',
    ),
  )

export const generateDeliveryNotePdf = (record: DeliveryNote): Promise<boolean> =>
  download(
    'deliveryNote',
    record,
    collectOrderPaper(record, 'deliveryNote'),
    nameOf(record.deliveryNoteNumber, languageOf(record) === 'en' ? 'delivery-note' : 'lieferschein'),
  )
