/*
 * Prints the balances of all accounts in `statement` as one table with a row of totals.
 * `buildSusaPdfDefinition` splits the data in two: the statement fills the table, and the
 * remaining facts go to `statementPaper`, which makes the paper around it. No sums are worked out
 * here; the totals are printed as they arrive.
 */
import type { SuSa } from '@/data/accounting/ledger'
import { paperTable } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { amountIn, type StatementFacts, statementPaper } from '../statements/statementPaper'

export interface SuSaData extends StatementFacts {
  statement: SuSa
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    susa: SuSaData
  }
}

/** Each account with all that was booked on it. */
export const buildSusaPdfDefinition = ({ statement, ...facts }: SuSaData, paper: Paper) => {
  const { t } = paper
  const money = amountIn(paper)
  // A balance of zero leaves its cell blank, so the side on which an account stands is seen at
  // once. The turnover columns and the totals don't use this and print their zeros.
  const saldo = (amount: number) => (amount ? money(amount) : '')
  const { rows, totals } = statement
  // Four equal widths keep the columns of figures aligned; the name takes the room that is left.
  const figure = { width: 70, align: 'right' } as const
  return statementPaper(paper, t('accounting.susa.title', 'Summen- und Saldenliste'), facts, [
    paperTable(
      paper,
      [
        { title: t('accounting.susa.konto', 'Konto'), width: 40 },
        { title: t('accounting.susa.bezeichnung', 'Bezeichnung') },
        { title: t('accounting.susa.soll', 'Soll'), ...figure },
        { title: t('accounting.susa.haben', 'Haben'), ...figure },
        { title: t('accounting.susa.sollSaldo', 'Soll-Saldo'), ...figure },
        { title: t('accounting.susa.habenSaldo', 'Haben-Saldo'), ...figure },
      ],
      rows.map((row) => [
        row.number,
        row.name,
        money(row.soll),
        money(row.haben),
        saldo(row.sollSaldo),
        saldo(row.habenSaldo),
      ]),
      [
        [
          '',
          t('accounting.susa.summe', 'Summe'),
          money(totals.soll),
          money(totals.haben),
          money(totals.sollSaldo),
          money(totals.habenSaldo),
        ],
      ],
    ),
  ])
}

const susa: PdfDocument<SuSaData> = { build: buildSusaPdfDefinition }
export default susa
