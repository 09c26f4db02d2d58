import { roundMoney } from '@common/money'
import { type GuV, type TransitionPart, transitionText } from '@/data/accounting/ledger'
import { paperTable } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { amountIn, currencyOf, type StatementFacts, statementPaper } from '../statements/statementPaper'

export interface GuVData extends StatementFacts {
  statement: GuV
  /** What the year has to tax of the change to the Bilanz. */
  transitionPart?: TransitionPart | null
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    guv: GuVData
  }
}

/** What a year has brought and cost. */
export const buildGuvPdfDefinition = ({ statement, transitionPart, ...facts }: GuVData, paper: Paper) => {
  const { t } = paper
  const money = amountIn(paper)
  return statementPaper(paper, t('accounting.guv.title', 'Gewinn- und Verlustrechnung'), facts, [
    paperTable(
      paper,
      [
        { title: t('accounting.guv.position', 'Position') },
        { title: currencyOf(facts), width: 90, align: 'right' },
      ],
      statement.lines.map(({ label, kind, amount }) => [
        label,
        money(kind === 'aufwand' ? 0 - amount : amount),
      ]),
      [
        [
          t('accounting.guv.jahresueberschuss', 'Jahresüberschuss/-fehlbetrag'),
          money(statement.jahresueberschuss),
        ],
        ...(transitionPart
          ? [
              [transitionText(transitionPart), money(transitionPart.amount)],
              ['Steuerlicher Gewinn', money(roundMoney(statement.jahresueberschuss + transitionPart.amount))],
            ]
          : []),
      ],
    ),
  ])
}

const guv: PdfDocument<GuVData> = { build: buildGuvPdfDefinition }
export default guv
