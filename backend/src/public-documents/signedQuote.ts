import { PDFDocument } from '@cantoo/pdf-lib'
import regular from '@expo-google-fonts/ubuntu/400Regular/Ubuntu_400Regular.ttf?inline'
import bold from '@expo-google-fonts/ubuntu/700Bold/Ubuntu_700Bold.ttf?inline'
// The plain entry takes no fonts from memory.
import generator from 'pdfmake/build/pdfmake'
import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces'
import type { PublicQuote } from '../../../common/sales/publicQuote'
import { applySelections, computeQuoteTotals, depositAmount } from '../../../common/sales/quotes'
import { quantityInWords } from '../../../common/sales/quoteWords'
import { isDrawable } from './countPixels'
import type { QuoteAnswerRow } from './visitedQuote'

const texts = {
  de: {
    title: 'Angebot angenommen',
    number: 'Angebot',
    by: 'Angenommen von',
    at: 'Angenommen am',
    chosen: 'Bestellt',
    net: 'Netto',
    tax: 'Umsatzsteuer',
    total: 'Gesamt',
    deposit: 'Davon vorab',
    signature: 'Unterschrift',
    content: 'SHA-256 des Angebots',
    terms: 'SHA-256 der AGB',
  },
  en: {
    title: 'Quote accepted',
    number: 'Quote',
    by: 'Accepted by',
    at: 'Accepted on',
    chosen: 'Ordered',
    net: 'Net',
    tax: 'VAT',
    total: 'Total',
    deposit: 'Of that in advance',
    signature: 'Signature',
    content: 'SHA-256 of the quote',
    terms: 'SHA-256 of the terms',
  },
}

const ultramarine = '#001589'
const grey = '#5a5f6b'
const family = { normal: 'regular', bold: 'bold', italics: 'regular', bolditalics: 'bold' }
const fontFile = (dataUrl: string) => dataUrl.slice(dataUrl.indexOf(',') + 1)

function describe(quote: PublicQuote, event: QuoteAnswerRow, signature: string | null): TDocumentDefinitions {
  const { language, currency, lineItems } = quote
  const words = texts[language === 'en' ? 'en' : 'de']
  const locale = language === 'en' ? 'en-GB' : 'de-DE'
  const money = (amount: number) => amount.toLocaleString(locale, { style: 'currency', currency })
  const ordered = applySelections(lineItems, event)
  const totals = computeQuoteTotals(quote, { lineItems: ordered })
  const deposit = depositAmount(quote.deposit, totals.total)
  const at = new Date(event.answered_at).toLocaleString(locale, {
    dateStyle: 'long',
    timeStyle: 'long',
    timeZone: 'Europe/Berlin',
  } as Intl.DateTimeFormatOptions)
  const fact = (label: string, value: string | null): Content[] =>
    value ? [{ columns: [{ width: 130, text: label, color: grey }, value], margin: [0, 2] }] : []
  const sum = (label: string, amount: number, more: object = {}): Content => ({
    columns: [
      { text: label, alignment: 'right' },
      { width: 110, text: money(amount), alignment: 'right', ...more },
    ],
    margin: [0, 2],
  })
  return {
    pageMargins: [50, 60, 50, 50],
    defaultStyle: { font: 'Ubuntu', fontSize: 10 },
    info: { title: `${words.title}: ${quote.quoteNumber}` },
    content: [
      { text: words.title, fontSize: 18, bold: true, color: ultramarine, margin: [0, 0, 0, 14] },
      ...fact(words.number, String(quote.quoteNumber)),
      ...fact(words.by, [event.signer_name, quote.customerSnapshot.name].filter(Boolean).join(', ')),
      ...fact(words.at, at),
      { text: words.chosen, bold: true, margin: [0, 18, 0, 4] },
      {
        ul: ordered
          .filter(({ description }) => description?.trim())
          .map((line) =>
            [
              line.description?.split('\n')[0],
              line.quantity && `(${quantityInWords(line, language === 'en' ? 'en' : 'de')})`,
            ]
              .filter(Boolean)
              .join(' '),
          ),
      },
      { text: '', margin: [0, 8] },
      ...(totals.taxAmount ? [sum(words.net, totals.subtotal), sum(words.tax, totals.taxAmount)] : []),
      sum(words.total, totals.total, { bold: true, fontSize: 13 }),
      ...(deposit ? [sum(words.deposit, deposit)] : []),
      ...(signature
        ? [
            { text: words.signature, color: grey, margin: [0, 16, 0, 4] } as Content,
            { image: signature, fit: [180, 80] } as Content,
          ]
        : []),
      { text: '', margin: [0, 10] },
      {
        fontSize: 7,
        color: grey,
        stack: [...fact(words.content, event.content_hash), ...fact(words.terms, event.terms_hash)],
      },
    ],
  }
}

/** The PDF as it was sent, and a page that says who accepted what, and when. */
export async function makeSignedQuote(
  sent: ArrayBuffer,
  quote: PublicQuote,
  event: QuoteAnswerRow,
): Promise<Uint8Array> {
  generator.addVirtualFileSystem({ regular: fontFile(regular), bold: fontFile(bold) })
  generator.addFonts({ Ubuntu: family })
  generator.setUrlAccessPolicy(() => false)
  const makePage = (signature: string | null) =>
    generator.createPdf(describe(quote, event, signature)).getBuffer()
  // Devices send the signature: one that is no picture, or a damaged one, must not leave the customer without a paper.
  const page = await makePage(event.signature && isDrawable(event.signature) ? event.signature : null).catch(
    () => makePage(null),
  )
  const [paper, added] = await Promise.all([PDFDocument.load(sent), PDFDocument.load(page)])
  for (const copied of await paper.copyPages(added, added.getPageIndices())) paper.addPage(copied)
  return paper.save()
}
