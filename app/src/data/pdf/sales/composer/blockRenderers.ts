/*
 * Draws the blocks of a page template as pdfmake content. blockRenderers assigns each kind of
 * block a function that takes the block's settings and the shared context, and may return null
 * where there is nothing to show. Texts from the template go through written, which settles
 * language and variables, while tables, sums and payment details are built by the imported
 * helpers. renderFooter stands apart, because it returns a function that pdfmake calls for the
 * pages.
 */
import type { Content, DynamicContent } from 'pdfmake/interfaces'
import type { BlockKind, BlockOf, LineColumn, PageTheme } from '@/data/pdf-templates'
import { fillPlaceholders } from '@/i18n/lookup'
import { printableImage } from '@/shared/utils/printableImage'
import { rule } from '../../paper'
import type { Paper } from '../../pdfDocument'
import { pdfRuns } from '../../pdfText'
import type { ComposerPayload } from '../composerPayload'
import { buildMahnungClosing, demandsBlock } from '../demands'
import { lineTable } from '../lineTable'
import { type Particular, particularsOf, particularsTable } from '../particulars'
import { customerLines, sellerLines, sellerName } from '../parties'
import { paymentBlock } from '../paymentBlock'
import { skontoText, totalsBlock } from '../totals'
import { fillVariables, pickLocale, type TextVariables } from './resolveVariables'

/**
 * Shared by all blocks of a paper; the renderers only read it, so one block can't change what the
 * next one draws.
 */
export interface ComposeContext {
  payload: ComposerPayload
  paper: Paper
  vars: TextVariables
  theme: PageTheme
}

/**
 * Ties the settings to the kind, so that a renderer sees only the options of its own block.
 */
type Renderer<Kind extends BlockKind> = (block: BlockOf<Kind>, context: ComposeContext) => Content | null

/**
 * Trimmed last, after the variables are filled: a text made of nothing but empty variables becomes
 * an empty string, which callers test to leave the block out.
 */
const written = (text: Parameters<typeof pickLocale>[0], { paper, vars }: ComposeContext) =>
  fillVariables(pickLocale(text, paper.locale), vars).trim()

const paragraphs = (texts: readonly string[]): Content[] => texts.map((text) => ({ text: pdfRuns(text) }))

/**
 * Heights of a box 200 points wide into which the logo is scaled with its proportions kept. At
 * medium, a logo of 400 by 100 becomes 176 by 44, but one of 800 by 100 hits the width first and
 * becomes 200 by 25.
 */
const logoHeights = { small: 28, medium: 44, large: 64 }

const header: Renderer<'header'> = (block, context) => {
  const { payload, theme } = context
  const { docKind = '', invoiceNumber = '' } = payload.invoice ?? {}
  // Empty parts are dropped before joining, so a hidden number leaves no trailing space: 'Invoice'
  // and '17' give 'Invoice 17', or just 'Invoice'.
  const title = [docKind, block.showInvoiceNumber ? invoiceNumber : ''].filter(Boolean).join(' ')
  const right = written(block.rightColumnText, context)
  const logo = payload.branding?.logo
  // An image that doesn't pass the test is left out here, since pdfmake fails on a format it can't
  // read; the header then goes on without it.
  const hasLogo = !!logo && printableImage.test(logo)
  // Shown unless switched off: an unset option counts as yes here, while an unset
  // showInvoiceNumber counts as no.
  const name = block.showCompanyName === false ? '' : sellerName(payload.profile)
  return {
    stack: [
      {
        columns: [
          {
            width: '*',
            stack: [
              ...(hasLogo
                ? [{ image: logo, fit: [200, logoHeights[block.logoSize ?? 'medium']] } as Content]
                : []),
              { text: pdfRuns(name, {}, 24), fontSize: theme.titleSize, bold: true, color: theme.accent },
            ],
          },
          {
            width: '*',
            alignment: 'right',
            color: theme.secondary,
            stack: [
              ...(title ? [{ text: pdfRuns(title), fontSize: theme.baseFontSize, bold: true }] : []),
              ...(right ? [{ text: pdfRuns(right), fontSize: theme.small }] : []),
            ],
          },
        ],
        columnGap: 12,
      },
      rule(theme.accent, 0.75, [0, 6, 0, 0], theme.contentWidth),
    ],
    margin: [0, 0, 0, 14],
  }
}

const address: Renderer<'address'> = (block, { payload, paper, theme }) => {
  // Used for two places: joined by dots as the small line above the customer, and one below the
  // other as the operator's address.
  const sender = sellerLines(payload.profile, paper.locale)
  return {
    stack: [
      ...(block.showSenderLine !== false && sender.length
        ? [
            {
              text: pdfRuns(sender.join(' · ')),
              fontSize: theme.micro,
              color: theme.muted,
              margin: [0, 0, 0, 6],
            } as Content,
          ]
        : []),
      ...customerLines(payload, paper.locale).map((line) => ({
        text: pdfRuns(line),
        fontSize: theme.baseFontSize,
      })),
      ...(block.showOperatorAddress
        ? [
            {
              stack: paragraphs(sender),
              fontSize: theme.tiny,
              color: theme.muted,
              alignment: 'right',
              margin: [0, 8, 0, 0],
            } as Content,
          ]
        : []),
    ],
    margin: [0, 6, 0, 10],
  }
}

const documentMeta: Renderer<'documentMeta'> = (block, { payload, paper, theme }) => {
  const known = particularsOf(payload, paper)
  // The order of this list is the order of the printed rows.
  const wanted: [boolean | undefined, Particular][] = [
    [block.showDocumentNumber, known.number],
    [block.showDocumentDate, known.date],
    [block.showServiceDate, known.service],
    [block.showDueDate, known.due],
    [block.showCustomerNumber, known.customerNumber],
    [block.showCustomerReference, known.reference],
    [block.showCustomerVatId, known.vatId],
    [block.showContactPerson, known.contact],
    [block.showProjectName, known.project],
  ]
  // A row needs both its switch and a value, so a wanted but empty field leaves no label without
  // content.
  const rows = wanted.flatMap(([isWanted, row]) => (isWanted && row.value ? [row] : []))
  // What takes back or corrects an invoice has to name it.
  const corrected = payload.invoice?.subtitle
  if (!rows.length && !corrected) return { text: '', margin: [0, 0, 0, 0] }
  const table = rows.length ? [particularsTable(rows, theme)] : []
  // Takes up the remaining width and so pushes the table to its side. It is therefore kept even
  // when its text is empty.
  const rest = { width: '*', text: pdfRuns(corrected ?? ''), color: theme.secondary }
  return { columns: block.alignment === 'left' ? [...table, rest] : [rest, ...table], margin: [0, 0, 0, 12] }
}

/**
 * Gives null without a project, and also when none of the wanted fields has a value, so that no
 * empty margins are left behind.
 */
const projectMetadata: Renderer<'projectMetadata'> = (
  block,
  { payload: { project }, paper: { t }, theme },
) => {
  if (!project) return null
  // The name appears unless it is switched off, code and dates only when they are switched on.
  const known: [isWanted: boolean | undefined, label: string, value: string | undefined][] = [
    [block.showProjectName !== false, t('invoice.pdf.project', 'Project'), project.name],
    [block.showProjectCode, t('invoice.pdf.code', 'Code'), project.code],
    [block.showShootingDates, t('invoice.pdf.shootingDates', 'Dates'), project.shootingDates],
  ]
  const items = known.flatMap(([isWanted, label, value]) => (isWanted && value ? `${label}: ${value}` : []))
  if (!items.length) return null
  return { stack: paragraphs(items), fontSize: theme.small, color: theme.secondary, margin: [0, 4, 0, 8] }
}

const lineItemTable: Renderer<'lineItemTable'> = (block, context) => {
  // Only alternatives can be hidden, optional lines stay. The totals are in the payload already
  // and don't change with it.
  const lines = (context.payload.lineItems ?? []).filter(
    ({ isAlternative }) => !isAlternative || block.showAlternativePositions !== false,
  )
  // An empty list of columns counts like a missing one and gets this default.
  const columns: readonly LineColumn[] = block.columns?.length
    ? block.columns
    : ['position', 'description', 'quantity', 'unitPrice', 'lineNet']
  // Looks at the visible lines only, and a discount of 0 doesn't count. Without any discount the
  // column is dropped below even if the template asks for it.
  const hasDiscounts = lines.some(({ lineDiscount }) => lineDiscount?.value)
  return lineTable(context, lines, {
    columns: columns.filter((column) => column !== 'lineDiscount' || hasDiscounts),
    isFilled: true,
    hasStripes: !!block.zebraStripes,
    hasGroupSums: !!block.showSubtotalAfterEachGroup,
  })
}

/**
 * The size grows with the theme: a base of 10 gives 14.
 */
const totals: Renderer<'totals'> = (_, context) =>
  // A delivery note names no prices.
  context.payload.kind === 'deliveryNote'
    ? null
    : totalsBlock(context, { color: context.theme.accent, fontSize: context.theme.baseFontSize * 1.4 })

/**
 * With demands in the payload, mahnungLetterBody prints the payment details itself; drawing them
 * here too would show them twice.
 */
const payment: Renderer<'payment'> = (_, context) => {
  // Quotes and order confirmations ask for no money: nothing is to be paid before there is an invoice.
  const { kind, demands } = context.payload
  // A letter that asks for money says in its text how to pay.
  const stack = kind === 'invoice' || (kind === 'mahnung' && !demands) ? paymentBlock(context) : []
  return stack.length ? { stack } : null
}

const skontoNote: Renderer<'skontoNote'> = (block, context) => {
  // The template's wording comes first. Where it is blank once filled in, the text made from the
  // payload takes over, and if that is empty too the block is left out.
  const text = written(block.formatTemplate, context) || skontoText(context.payload, context.paper)
  return text
    ? { text: pdfRuns(text), fontSize: context.theme.small, italics: true, margin: [0, 4, 0, 4] }
    : null
}

/**
 * A text that is blank after filling gives null, so its margins open no gap on the page.
 */
const customText: Renderer<'customText'> = (block, context) => {
  const text = written(block.text, context)
  return text ? { text: pdfRuns(text), margin: [0, 6, 0, 6] } : null
}

/**
 * The order is that of a letter: greeting, what is demanded, how to pay, closing words, then the
 * closing that buildMahnungClosing adds. Without demands, the payment details are left to the
 * payment block.
 */
const mahnungLetterBody: Renderer<'mahnungLetterBody'> = (_, context) => {
  const { letter, demands } = context.payload
  // The default covers a payload without a letter, which then adds no paragraphs.
  const texts = (lines: readonly string[] = []): Content[] =>
    lines.map((text) => ({ text: pdfRuns(text), margin: [0, 0, 0, 8] }))
  const content = [
    ...texts(letter?.greeting),
    ...(demands ? [...demandsBlock(context, demands), ...paymentBlock(context)] : []),
    ...texts(letter?.closing),
    ...buildMahnungClosing(context),
  ]
  return content.length ? { stack: content, lineHeight: 1.2 } : null
}

/**
 * Kept unbreakable, so that a page break can't part the line from its label or its image.
 */
const signature: Renderer<'signature'> = (block, context) => {
  const { payload, theme } = context
  // Without a usable image, a blank in a large font holds the space above the line open for
  // signing by hand.
  const image = block.showOperatorSignaturePreview ? payload.signature : undefined
  return {
    unbreakable: true,
    stack: [
      image && printableImage.test(image) ? { image, fit: [160, 44] } : { text: ' ', fontSize: 32 },
      rule(theme.text, 0.5, [0, 0, 0, 3], 200),
      { text: pdfRuns(written(block.fieldLabel, context)), fontSize: theme.tiny, color: theme.muted },
    ],
    margin: [0, 16, 0, 8],
  } as Content
}

/** The watermark lies behind all pages, and the footer below them: both are no part of the text. */
export const blockRenderers: { [Kind in Exclude<BlockKind, 'footer' | 'watermark'>]: Renderer<Kind> } = {
  header,
  address,
  documentMeta,
  projectMetadata,
  lineItemTable,
  totals,
  payment,
  skontoNote,
  customText,
  mahnungLetterBody,
  signature,
}

/** A function that draws the foot of a page; null where there is nothing to say. */
export function renderFooter(block: BlockOf<'footer'>, context: ComposeContext): DynamicContent | null {
  const { payload, paper, theme } = context
  const text = written(block.text, context)
  const legal = block.showCompanyLegal ? (payload.profile?.legalNotice?.trim() ?? '') : ''
  // Page numbers alone are enough for a footer; the texts may then be empty.
  if (!text && !legal && !block.showPageNumbers) return null
  // Margins come as left, top, right, bottom. A footer spans the whole width of the page in
  // pdfmake, so the side margins are repeated to line it up with the text.
  const [left, , right] = theme.pageMargins
  // Looked up before the pages are drawn: then it would be too late to load a text.
  const pageText = paper.t('project.print.page', 'Page {page} of {pages}')
  // Runs for each page once the layout is known, as the number of pages isn't settled before.
  // Texts are worked out above and shared by all pages; only the page numbers are filled in here.
  return (page, pages) => ({
    margin: [left, 0, right, 0],
    stack: [
      rule(theme.accent, 0.5, [0, 4, 0, legal ? 4 : 6], theme.contentWidth),
      ...(legal
        ? [
            {
              text: pdfRuns(legal),
              fontSize: 7,
              alignment: 'center',
              color: theme.muted,
              lineHeight: 1.2,
              margin: [0, 0, 0, 4],
            } as Content,
          ]
        : []),
      {
        columns: [
          { width: '*', text: pdfRuns(text) },
          ...(block.showPageNumbers
            ? [{ width: 'auto', text: fillPlaceholders(pageText, { page, pages }) } as const]
            : []),
        ],
        fontSize: theme.tiny,
        color: theme.muted,
      },
    ],
  })
}
