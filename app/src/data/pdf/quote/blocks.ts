/*
 * Builds the parts of a quote's paper that stand outside its table of lines, as pdfmake content.
 * Terms, withdrawal notice, signature and bank details come back as an empty array when the quote
 * has no use for them, so a caller can spread them without asking first; the privacy note is
 * always built. The footer is a function instead, which pdfmake calls for the pages. Headings and
 * paragraphs share two small helpers that split text into runs, and no state is kept between
 * calls.
 */
import type { Content, DynamicContent } from 'pdfmake/interfaces'
import { type LegalSeller, resolveConsumerQuoteLegal } from '@/data/quotes/legal'
import type { Quote } from '@/data/records/customerQuotes'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { BRAND_NAVY, SLATE_500, SLATE_600 } from '@/shared/utils/pdfColors'
import { printableImage } from '@/shared/utils/printableImage'
import { rule } from '../paper'
import { pdfRuns } from '../pdfText'
import type { QuoteSeller } from './quoteDocument'
import { quoteLanguage, quoteTexts } from './quoteTexts'

interface BlockOptions {
  /** The language; that of the quote when it is missing. */
  language?: string | undefined
  accentColor?: string | null | undefined
}

/**
 * Narrows the type for the lines that follow. It throws on null and on anything that isn't an
 * object, with the builder's name in the message, but doesn't look at the fields.
 */
function checkQuote(quote: unknown, builder: string): asserts quote is Quote {
  if (!quote || typeof quote !== 'object') throw new Error(`${builder}: quote is required`)
}

/**
 * A language that is passed in wins over the quote's own; quoteLanguage then settles which set of
 * texts is used, also when both are missing.
 */
const textsFor = (quote: Quote, language?: string) => quoteTexts[quoteLanguage(language ?? quote.language)]

const small = { fontSize: 8, color: SLATE_600, lineHeight: 1.15 }

/**
 * What is in `more` comes last and replaces the size or margin given here. An empty accent colour
 * falls back to navy just as a missing one does. The headline level doesn't change the look:
 * pdfmake hands it to a document's pageBreakBefore function, if there is one.
 */
const heading = (text: string, accentColor?: string | null, more: object = {}): Content => ({
  text: pdfRuns(text),
  bold: true,
  color: accentColor || BRAND_NAVY,
  fontSize: 10,
  margin: [0, 12, 0, 3],
  headlineLevel: 2,
  ...more,
})

const paragraph = (text: string, more: object = {}): Content => ({ text: pdfRuns(text), ...small, ...more })

/** The terms that come with the quote, and the hash by which anybody can tell that they are the same ones. */
export function buildQuoteAgbBlock(
  quote: Quote,
  { language, accentColor, agbText = '', agbLinkUrl = '' }: BlockOptions & AgbOptions = {},
): Content[] {
  checkQuote(quote, 'buildQuoteAgbBlock')
  // The attachment's id decides: without it neither the text nor the link is printed, even when
  // both are passed in.
  if (!quote.agbAttachmentId) return []
  const { agb } = textsFor(quote, language)
  // The address can come back as several runs, and each needs the link itself to be clickable over
  // the whole length.
  const link: Content = agbLinkUrl
    ? {
        text: [
          ...pdfRuns(`${agb.link}: `, { bold: true }),
          ...pdfRuns(agbLinkUrl).map((run) => ({ ...run, link: agbLinkUrl })),
        ],
        ...small,
      }
    : paragraph(agb.link, { bold: true })
  // Printed as stored on the quote, not worked out from agbText; without it the line is left out.
  const hash = quote.agbContentHashAtSent
  return [
    heading(agb.title, accentColor),
    paragraph(agb.leadIn),
    link,
    ...(agbText.trim()
      ? [
          paragraph(agb.inline, { italics: true }),
          ...agbText.split(/\n{2,}/).map((text) => paragraph(text, { fontSize: 7, margin: [0, 2, 0, 2] })),
        ]
      : []),
    paragraph(agb.noteTitle, { bold: true, margin: [0, 4, 0, 0] }),
    paragraph(agb.note, { italics: true }),
    ...(hash ? [paragraph(`${agb.hash}: ${hash}`, { fontSize: 6, color: SLATE_500 })] : []),
  ]
}

interface AgbOptions {
  agbText?: string | undefined
  agbLinkUrl?: string | undefined
}

export interface PrivacySeller {
  controllerName?: string | undefined
  controllerAddress?: string | undefined
  controllerEmail?: string | undefined
  companyName?: string | undefined
  address?: string | undefined
  email?: string | undefined
  datenschutzUrl?: string | undefined
}

/** Who processes the customer's data, and why. */
export function buildQuoteDsgvoNote(
  quote: Quote,
  seller: PrivacySeller = {},
  { language, accentColor }: BlockOptions = {},
): Content[] {
  checkQuote(quote, 'buildQuoteDsgvoNote')
  const { privacy, privacyTitle } = textsFor(quote, language)
  // Each field falls back on its own, and an empty string counts as missing. A seller with only a
  // controllerEmail is named by companyName, address and that e-mail. What is still empty is
  // filtered out below, so no stray commas appear.
  const controller = [
    seller.controllerName || seller.companyName,
    seller.controllerAddress || seller.address,
    seller.controllerEmail || seller.email,
  ]
  return [
    heading(privacyTitle, accentColor),
    paragraph(privacy(controller.filter(Boolean).join(', '), seller.datenschutzUrl ?? '')),
  ]
}

/** The statutory texts: their first line is the heading, and short ones without a full stop head what follows. */
function statutoryText(text: string, accentColor: string | null | undefined, startsPage: boolean): Content[] {
  // Blank lines divide the parts, while single line breaks stay inside one. A part of 39
  // characters without a full stop is printed bold, one of 40 is not.
  const [title = '', ...parts] = text.split('\n\n')
  return [
    heading(title, accentColor, {
      fontSize: 13,
      margin: [0, startsPage ? 0 : 18, 0, 6],
      ...(startsPage && { pageBreak: 'before' }),
    }),
    ...parts.map((part) =>
      paragraph(part, {
        fontSize: 9,
        margin: [0, 0, 0, 6],
        bold: part.length < 40 && !part.includes('.'),
      }),
    ),
  ]
}

/** What the law wants a consumer to know of withdrawing, with the form for it, on a page of its own. */
export function buildQuoteWiderrufsblock(
  quote: Quote,
  seller: LegalSeller | null | undefined,
  { accentColor }: BlockOptions = {},
): Content[] {
  checkQuote(quote, 'buildQuoteWiderrufsblock')
  const legal = resolveConsumerQuoteLegal(quote, seller)
  if (!legal.requiresWiderrufsbelehrung) return []
  const { widerrufsbelehrung: notice, musterWiderrufsformular: form } = legal
  // The notice is due but one of its two texts is empty: a single small note takes their place, so
  // notice and form are printed together or not at all.
  if (!notice || !form)
    return [paragraph(textsFor(quote).sellerMissing, { italics: true, color: SLATE_500, fontSize: 7 })]
  return [...statutoryText(notice, accentColor, true), ...statutoryText(form, accentColor, false)]
}

/** Who has signed on the seller's screen. */
export function buildQuoteSignatureBlock(
  envelope: Quote['signatureEnvelope'],
  {
    locale,
    accentColor,
    chosen = [],
  }: { locale?: string | undefined; accentColor?: string | null; chosen?: readonly string[] } = {},
): Content[] {
  const image = envelope?.signatureImage ?? ''
  // Without the signed status and an image that can be printed there is no block at all, not even
  // the signer's name.
  if (envelope?.status !== 'signed' || !printableImage.test(image)) return []
  const language = quoteLanguage(locale)
  const { signature } = quoteTexts[language]
  // A missing or unreadable time gives an invalid date, which would be printed as "Invalid Date".
  // It becomes an empty string instead, and the label stands alone.
  const signedAt = new Date(envelope.signedAt ?? '')
  const date = Number.isNaN(signedAt.getTime())
    ? ''
    : signedAt.toLocaleString(language === 'en' ? 'en-GB' : 'de', {
        dateStyle: 'long',
        timeStyle: 'long', // names the clocks: elsewhere it may still be the day before
        timeZone: 'Europe/Berlin',
      })
  const block: Content = {
    unbreakable: true,
    stack: [
      heading(signature.title, accentColor),
      { image, width: 180 },
      rule(SLATE_500, 0.5, [0, 2, 0, 3], 180),
      paragraph(`${signature.by}: ${envelope.signerName ?? ''}`),
      paragraph(`${signature.date}: ${date}`),
      ...chosen.map((text) => paragraph(text)),
    ],
  }
  return [block]
}

interface BankTaxOptions {
  bankDetails?: string
  taxDetails?: string
  language?: string | undefined
  accentColor?: string | null | undefined
}

export function buildQuoteBankTaxBlock({
  bankDetails = '',
  taxDetails = '',
  language,
  accentColor,
}: BankTaxOptions): Content[] {
  const { bank } = quoteTexts[quoteLanguage(language)]
  // An empty side keeps its column, so that the other one stays in its own half.
  const side = (label: string, text: string) => ({
    width: '*',
    stack: text ? [paragraph(label, { bold: true, fontSize: 7 }), paragraph(text)] : [],
  })
  // Details of nothing but white space count as none; one filled side is enough for the block.
  if (!bankDetails.trim() && !taxDetails.trim()) return []
  const block: Content = {
    unbreakable: true,
    stack: [
      heading(bank.title, accentColor),
      { columns: [side(bank.bank, bankDetails.trim()), side(bank.tax, taxDetails.trim())], columnGap: 16 },
    ],
  }
  return [block]
}

/** The foot of every page: whose quote it is, until when it holds, and which page this is. */
export function buildQuoteFooter(quote: Quote, seller: QuoteSeller, language?: string): DynamicContent {
  const texts = textsFor(quote, language)
  const code = quoteLanguage(language ?? quote.language)
  const validUntil = formatPdfDate(quote.validUntil, code)
  // Texts and date are settled once above; only the page numbers change from call to call. The
  // outer columns share the free width equally, which keeps the date in the middle. Without a date
  // the middle column holds an empty text.
  return (page, pages) => ({
    margin: [40, 8, 40, 0],
    fontSize: 7,
    color: SLATE_500,
    stack: [
      ...(seller.legalNotice
        ? [
            {
              text: pdfRuns(seller.legalNotice),
              alignment: 'center',
              margin: [0, 0, 0, 4],
            } as Content,
          ]
        : []),
      {
        columns: [
          { width: '*', text: pdfRuns(seller.companyName ?? '') },
          {
            width: 'auto',
            alignment: 'center',
            text: validUntil && `${texts.validUntil}: ${validUntil}`,
          },
          {
            width: '*',
            alignment: 'right',
            text: code === 'en' ? `Page ${page} of ${pages}` : `Seite ${page} von ${pages}`,
          },
        ],
      },
    ],
  })
}
