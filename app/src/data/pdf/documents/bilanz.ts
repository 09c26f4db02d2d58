/*
 * Prints a balance sheet as two tables of the same shape, Aktiva above Passiva, on the paper that
 * statements share. Groups, totals and the `balances` flag come ready from the statement and are
 * not worked out again here. If the flag is false, a red warning follows the tables.
 */
import type { Bilanz, BilanzGroup } from '@/data/accounting/ledger'
import { paperTable } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { amountIn, currencyOf, type StatementFacts, statementPaper } from '../statements/statementPaper'

export interface BilanzData extends StatementFacts {
  statement: Bilanz
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    bilanz: BilanzData
  }
}

/**
 * `sum` has to hold two cells, label and amount: an empty one is put before them to fill the three
 * columns. Each group gives a bold line with its letter, then its accounts in muted colour with
 * the letter cell left blank.
 */
function sideTable(paper: Paper, title: string, groups: readonly BilanzGroup[], sum: string[], unit: string) {
  const money = amountIn(paper)
  const { muted } = paper.colors
  return paperTable(
    paper,
    [{ title: '', width: 16 }, { title }, { title: unit, width: 90, align: 'right' }],
    groups.flatMap(({ letter, label, amount, rows }) => [
      [letter, label, money(amount)].map((text) => ({ text, bold: true })),
      ...rows.map((row) => [
        '',
        { text: `  ${row.number} ${row.name}`, color: muted },
        { text: money(row.amount), color: muted },
      ]),
    ]),
    [['', ...sum]],
  )
}

/** What a company has, and whose it is. */
export const buildBilanzPdfDefinition = ({ statement, ...facts }: BilanzData, paper: Paper) => {
  const { t } = paper
  const money = amountIn(paper)
  // Heads the amount column of both tables.
  const unit = currencyOf(facts)
  const { aktiva, passiva, aktivaTotal, passivaTotal, balances } = statement
  return statementPaper(paper, t('accounting.bilanz.title', 'Bilanz'), facts, [
    sideTable(
      paper,
      t('accounting.bilanz.aktiva', 'AKTIVA'),
      aktiva,
      [t('accounting.bilanz.summeAktiva', 'Summe Aktiva'), money(aktivaTotal)],
      unit,
    ),
    sideTable(
      paper,
      t('accounting.bilanz.passiva', 'PASSIVA'),
      passiva,
      [t('accounting.bilanz.summePassiva', 'Summe Passiva'), money(passivaTotal)],
      unit,
    ),
    balances
      ? ''
      : {
          text: t(
            'accounting.bilanz.unbalanced',
            'Warnung: Aktiva ≠ Passiva — Eröffnungsbilanz unvollständig.',
          ),
          color: '#b91c1c',
        },
  ])
}

/**
 * The builder is also exported by name, so it can be called directly with data and a paper.
 */
const bilanz: PdfDocument<BilanzData> = { build: buildBilanzPdfDefinition }
export default bilanz
