/*
 * Builds the paper of a quote from two halves: salesDefinition lays out the priced part from a
 * payload, and legalBlocks adds notes, signature, bank and tax details, terms and consumer texts
 * after it. Before either runs, build settles the creation date, because both halves get the same
 * paper object. The status then decides on a watermark, and a quote without a layout gets its own
 * footer.
 */
import { applySelections, computeQuoteTotals } from '@common/sales/quotes'
import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces'
import { bankCodeNameOf } from '@/data/companies'
import { followsEuropeanLaw, resolveConsumerQuoteLegal, resolveQuoteTaxTreatment } from '@/data/quotes/legal'
import { formatSum } from '@/shared/utils/readAmount'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import {
  buildQuoteAgbBlock,
  buildQuoteBankTaxBlock,
  buildQuoteDsgvoNote,
  buildQuoteFooter,
  buildQuoteSignatureBlock,
  buildQuoteWiderrufsblock,
} from '../quote/blocks'
import type { QuoteDocument } from '../quote/quoteDocument'
import { quotePayload } from '../quote/quotePayload'
import { quoteLanguage, quoteTexts } from '../quote/quoteTexts'
import { salesDefinition, watermark, watermarkColors } from '../sales'
import { sellerLines } from '../sales/parties'

declare module '../pdfDocument' {
  interface PdfDocuments {
    quote: QuoteDocument
  }
}

/**
 * A seller without a country code counts as German, and so gets the note on limitation.
 */
const isGerman = ({ countryCode = 'DE' }: QuoteDocument['seller']) => countryCode === 'DE'

/** What belongs to the prices: why there is no tax, and what a consumer has to read of them. */
function notes({ quote, layout, seller }: QuoteDocument): Content[] {
  const tax = resolveQuoteTaxTreatment(quote)
  const { additionalPriceDeclaration, longTermWarning } = resolveConsumerQuoteLegal(quote, null)
  const language = quoteLanguage(quote.language)
  // Picks the limitation text, so a quote that names no type of contract gets the one for
  // "mietvertrag".
  const { contractType = 'mietvertrag' } = quote
  // The order here is the order in print. The warning stands in only where the footnote is null or
  // undefined, so the two don't appear together.
  const texts = [
    // The standard look says it above the lines.
    layout && quote.bindingMode === 'freibleibend' ? quoteTexts[language].freibleibend : null,
    tax.viesFootnote ?? tax.viesWarning,
    additionalPriceDeclaration,
    longTermWarning.text?.[language],
    // It names German law. Elsewhere the law holds without being named.
    isGerman(seller) ? quoteTexts[language].limitation[contractType] : null,
  ]
  // A text that is null, undefined or empty yields no element, so notes that don't apply leave no
  // gap.
  return texts.flatMap((text, index): Content[] =>
    text ? [{ text: pdfRuns(text), fontSize: 8, margin: [0, index ? 2 : 8, 0, 0] }] : [],
  )
}

/** What the signature stands for, where the customer had a choice. */
function chosenOf({ quote }: QuoteDocument): string[] {
  const { lineItems = [], signatureEnvelope, currency = 'EUR' } = quote
  const { signature } = quoteTexts[quoteLanguage(quote.language)]
  // Only alternative or optional lines leave the customer something to pick. Without them, or
  // before selections are stored in the envelope, the signature block gets no extra lines.
  const hadChoice = lineItems.some(({ kind }) => kind === 'alternative' || kind === 'optional')
  if (!hadChoice || !signatureEnvelope?.selections) return []
  const lines = applySelections(lineItems, signatureEnvelope.selections)
  // Ids of the lines that were regular before the choice. If applySelections returns A and B as
  // regular and only A was so before, B is what the customer picked, and B alone is named.
  const regular = new Set(lineItems.filter(({ kind }) => kind === 'regular').map(({ id }) => id))
  // Only the first line of a description is taken, which keeps the list short beside the
  // signature.
  const names = lines
    .filter(({ id, kind }) => kind === 'regular' && !regular.has(id))
    .map(({ description = '' }) => description.split('\n')[0])
  // Worked out anew from the lines after the choice, so the sum matches what was picked and not
  // the quote as first offered.
  const { total } = computeQuoteTotals(quote, { lineItems: lines })
  return [
    `${signature.chosen}: ${names.join(', ') || '—'}`,
    `${signature.total}: ${formatSum(total, quote.language ?? 'de')} ${currency}`,
  ]
}

/**
 * The order of the spreads is the order on the paper. Each builder returns an array, so a block
 * that doesn't apply can add nothing; the privacy note is left out here unless followsEuropeanLaw
 * holds.
 */
const legalBlocks = (source: QuoteDocument, paper: Paper): Content[] => {
  const { quote, seller, agbText, agbLinkUrl } = source
  const { companyName: name = '', email = '', phone, countryCode, privacyUrl: datenschutzUrl } = seller
  const language = quoteLanguage(quote.language)
  // The first of the seller's lines is cut off and the rest joined with commas, since the blocks
  // take the name separately.
  const address = sellerLines(seller, language).slice(1).join(', ')
  const accentColor = source.accentColor ?? paper.colors.brand
  const { iban, bic, accountNumber, bankCode, steuernummer, ustIdNr } = seller
  // Gives an empty string when the value is missing, and the helper below filters those out. An
  // IBAN that isn't set therefore leaves no bare label and no empty line.
  const labelled = (label: string, value: string | undefined) => (value ? `${label} ${value}` : '')
  const lines = (...texts: string[]) => texts.filter(Boolean).join('\n')
  return [
    ...notes(source),
    ...buildQuoteSignatureBlock(quote.signatureEnvelope, {
      locale: language,
      accentColor,
      chosen: chosenOf(source),
    }),
    ...buildQuoteBankTaxBlock({
      bankDetails: lines(
        seller.accountHolder ?? '',
        labelled(paper.t('invoice.pdf.accountNumber', 'Account number'), accountNumber),
        labelled(bankCodeNameOf(countryCode) ?? '', bankCode),
        labelled('IBAN', iban),
        labelled('BIC', bic),
      ),
      taxDetails: lines(
        labelled(paper.t('invoice.pdf.taxNumber', 'Tax number'), steuernummer),
        labelled(paper.t('invoice.pdf.vatId', 'VAT ID'), ustIdNr),
      ),
      language,
      accentColor,
    }),
    ...buildQuoteAgbBlock(quote, { language, accentColor, agbText, agbLinkUrl }),
    ...(followsEuropeanLaw(quote, countryCode)
      ? buildQuoteDsgvoNote(quote, { companyName: name, address, email, datenschutzUrl }, { accentColor })
      : []),
    ...buildQuoteWiderrufsblock(quote, { name, address, email, phone, countryCode }, { accentColor }),
  ]
}

/** Drafts and those that wait for their number say so across the page. */
function markOf({ status = 'draft' }: QuoteDocument['quote'], { t }: Paper) {
  // A quote without a status is treated as a draft. Other statuses than these two get no mark, and
  // build then adds no background.
  if (status === 'draft') return watermark(t('invoice.pdf.draftMark', 'DRAFT'), watermarkColors.draft)
  if (status === 'pending') return watermark(t('invoice.pdf.pendingMark', 'PENDING'), watermarkColors.pending)
  return undefined
}

/** An offer to a customer, with everything that the law wants to stand in it. */
const quote: PdfDocument<QuoteDocument> = {
  build(source, made): TDocumentDefinitions {
    const { quote: record, seller, layout } = source
    // A sent quote is the same file whenever it is made.
    const paper = { ...made, createdAt: record.sentAt ?? made.createdAt }
    // From here on the adjusted paper has to be used and not the one passed in, or the date would
    // change with each making of a sent quote.
    const definition = salesDefinition(quotePayload(source, paper), paper, layout)
    const background = markOf(record, paper)
    // Later keys win, so the footer and background replace those of the definition. With a layout
    // set, the definition keeps its own footer. Flattening by one level accepts its content both
    // as a single node and as a list.
    return {
      ...definition,
      ...(!layout && { footer: buildQuoteFooter(record, seller) }),
      ...(background && { background }),
      content: [definition.content, legalBlocks(source, paper)].flat() as Content[],
    }
  },
}
export default quote
