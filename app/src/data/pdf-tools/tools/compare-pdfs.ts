/*
 * Compares two PDFs by pairs of pages and returns a table with the page on each side and the share
 * that changed. openComparison supplies both findPairs and comparePair; run goes through the pairs
 * in the order given, collects one row for each and hands the rows to tableOutput.
 */
import { formatPercent } from '@/shared/utils/quantity'
import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure, tableOutput } from '../toolOutput'

export default pdfTool({
  slug: 'compare-pdfs',
  group: 'edit',
  order: 4,
  isDaily: true,
  name: (t) => t('pdfTools.compare-pdfs.name', 'Compare PDFs'),
  summary: (t) => t('pdfTools.compare-pdfs.summary', 'Shows what changed between two versions'),
  action: (t) => t('pdfTools.compare-pdfs.action', 'Compare'),
  resultWord: (t) => t('pdfTools.compare-pdfs.result', 'compared'),
  features: ['difference', 'changes', 'versions', 'diff', 'vergleichen', 'Unterschied', 'Änderungen'],
  accept: pdfFiles,
  minFiles: 2,
  maxFiles: 2,
  gives: 'other',
  options: {},
  /** Lists how much of each page changed, for chains. */
  async run([before, after], { name }, progress) {
    // Also assures the type checker that after is a file, as the list might hold only one.
    if (!after) throw new PdfToolFailure('FILE_TYPE_INVALID', 'There is nothing to compare with')
    const { openComparison } = await import('../compare/openComparison')
    const { findPairs, comparePair } = await openComparison([before, after])
    const rows: string[][] = []
    for (const pair of findPairs()) {
      // A result without diffPercent counts as wholly changed.
      const { diffPercent = 100 } = comparePair(pair)
      // A side that has no page in this pair shows a dash. The share is rounded to two decimals
      // before it is formatted, so 12.3456 goes in as 12.35.
      rows.push([
        String(pair.before ?? '–'),
        String(pair.after ?? '–'),
        formatPercent(Number(diffPercent.toFixed(2))),
      ])
      // Counts pairs, not percent: seven finished pairs report 7. The cap keeps long files from
      // reaching 100 before the table exists.
      progress(Math.min(99, rows.length))
    }
    return tableOutput(rows, name)
  },
})
