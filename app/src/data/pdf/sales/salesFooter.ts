/*
 * Builds the footer together with the height it needs, which the caller uses as bottom margin.
 * Both come from the same notices and columns, so whoever adds a line to the drawn stack must also
 * count it in the height. The texts are prepared once; only the page numbers are filled in per
 * page.
 */
import type { Column, DynamicContent } from 'pdfmake/interfaces'
import { fillPlaceholders } from '@/i18n/lookup'
import { rule } from '../paper'
import { pdfRuns } from '../pdfText'
import type { LineContext } from './lineTable'
import { buildImpressumFooter } from './smallBlocks'

const lineHeight = 9
/**
 * An estimate of where a notice wraps, as the height is needed before anything is measured: 250
 * characters count as three lines, and a blank line inside a notice still counts as one.
 */
const signsInLine = 110

/** The foot of every page: how to reach the seller, and what the tax office wants to know of them. */
export function salesFooter({ payload, paper, theme }: LineContext): {
  height: number
  footer: DynamicContent
} {
  const { t } = paper
  const { profile = {}, footerText = '', invoice } = payload
  const labelled = (label: string, value: string | undefined) => (value ? `${label} ${value}` : '')
  // Blank lines go first, then columns left without any, so the remaining ones share the width.
  const columns = [
    [profile.phone, profile.email],
    [
      labelled(t('invoice.pdf.taxNumber', 'Tax number'), profile.steuernummer),
      labelled(t('invoice.pdf.vatId', 'VAT ID'), profile.ustIdNr),
    ],
    [profile.handelsregisterNr || profile.vereinsregisterNr],
  ]
    .map((lines) => lines.filter((line) => !!line))
    .filter(({ length }) => length)
  // Looked up before the pages are drawn: then it would be too late to load a text.
  const pageText = t('project.print.page', 'Page {page} of {pages}')
  const notices = footerText.trim() ? [footerText] : []
  const noticeLines = [...notices, profile.legalNotice ?? '']
    .flatMap((text) => (text.trim() ? text.split('\n') : []))
    .reduce((sum, line) => sum + Math.max(1, Math.ceil(line.length / signsInLine)), 0)
  const [left, , right] = theme.pageMargins
  // The tallest column counts, with at least one line for the page number. Two lines there and one
  // short footer text, without a legal notice, give 34 + (2 + 1) * 9 = 61 points.
  return {
    height:
      (profile.legalNotice?.trim() ? 46 : 34) +
      (Math.max(1, ...columns.map(({ length }) => length)) + noticeLines) * lineHeight,
    footer: (page, pages) => ({
      margin: [left, 8, right, 0],
      fontSize: theme.tiny,
      color: theme.muted,
      stack: [
        rule(paper.colors.faintLine, 0.5, [0, 0, 0, 5], theme.contentWidth),
        ...notices.map((text) => ({ text: pdfRuns(text) })),
        {
          columns: [
            ...columns.map(
              (lines): Column => ({ width: '*', stack: lines.map((text) => ({ text: pdfRuns(text) })) }),
            ),
            {
              width: columns.length ? 'auto' : '*',
              alignment: 'right',
              stack: [
                { text: fillPlaceholders(pageText, { page, pages }) },
                // A loose sheet says where it belongs.
                page > 1 && invoice?.invoiceNumber ? { text: pdfRuns(invoice.invoiceNumber) } : '',
              ],
            },
          ],
          columnGap: 12,
        },
        ...(profile.legalNotice?.trim() ? [buildImpressumFooter(profile, { accentColor: theme.muted })] : []),
      ],
    }),
  }
}
