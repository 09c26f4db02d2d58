/*
 * Lays out an agreement: the parties side by side, the facts, the days, the numbered clauses, and
 * the lines to sign on. The clauses become table rows once and are then split, so that the last
 * one can be bound to the signatures in a block that does not break across pages. Parties and
 * signatures are matched by their position alone.
 */
import type { Column, Content } from 'pdfmake/interfaces'
import type { ClauseRun, ContractText, PartyText } from '@/data/contracts/clauses'
import { contractDays } from '../contract/contractDays'
import { lightHorizontalLines, paperCaption, paperDocument, rule } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface ContractSignatureText {
  name: string
  /** A data address; an empty line to sign on without one. */
  image?: string
  signedAt?: string
  /** The mark of the text that was signed. */
  mark?: string
}

/**
 * A signature at the wrong index would end up under another party's role, as nothing else ties the
 * two together.
 */
export interface ContractPaper extends ContractText {
  /** The signatures in the order of the parties. */
  signatures: readonly ContractSignatureText[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    contract: ContractPaper
  }
}

const missingColor = '#b54708'
/**
 * A style is set on a run only where it applies, so that otherwise the style of the surrounding
 * block holds, such as the bold of a party's name. A missing value stands out in italics and in
 * its own colour.
 */
const textOf = ({ text, bold, isMissing }: ClauseRun) =>
  pdfRuns(text, { ...(bold && { bold }), ...(isMissing && { italics: true, color: missingColor }) })

const party = (paper: Paper, { caption: title, name, address, term }: PartyText): Column => ({
  width: '*',
  stack: [
    paperCaption(paper, title),
    { text: textOf(name), bold: true, fontSize: 11 },
    address ? { text: pdfRuns(address) } : '',
    { text: pdfRuns(term), color: paper.colors.muted },
  ],
})

/**
 * Draws what stands below the line to sign on. The role stands in for a name that is still empty,
 * and signedAt is printed just as it was handed over.
 */
const signature = (
  paper: Paper,
  { role }: PartyText,
  { name, signedAt, mark }: ContractSignatureText,
): Column => ({
  width: '*',
  stack: [
    {
      canvas: [{ type: 'line', x1: 0, y1: 0, x2: 240, y2: 0, lineWidth: 0.75, lineColor: paper.colors.text }],
    },
    {
      columns: [
        { width: '*', text: pdfRuns(name || role), bold: true },
        { width: 'auto', text: signedAt ?? '', fontSize: 8 },
      ],
      margin: [0, 3, 20, 0],
    },
    mark ? { text: mark, fontSize: 6.5, color: paper.colors.muted } : '',
  ],
})

/** An agreement with somebody of the crew, to be signed. */
const contract: PdfDocument<ContractPaper> = {
  build: ({ kind, title, parties, facts, days, clauses, signatures }, paper) => {
    const { colors } = paper
    // The numbers are given before the rows are split, so the last clause keeps its own: of 9
    // clauses, the first table shows 1 to 8 and the block with the signatures shows 9.
    const rows = clauses.map(({ title: heading, text }, index): Content[] => [
      { text: String(index + 1), color: colors.muted },
      { text: pdfRuns(heading), bold: true, color: colors.brand },
      { stack: text.map((runs) => ({ text: runs.flatMap(textOf), margin: [0, 0, 0, 2] })), lineHeight: 1.1 },
    ])
    // Used for both parts of the clauses. The fixed widths of the first two columns keep the parts
    // aligned, so that they read as one table.
    const table = (body: Content[][]): Content => ({
      table: { widths: [14, 104, '*'], dontBreakRows: true, body },
      layout: { ...lightHorizontalLines, paddingTop: () => 4, paddingBottom: () => 2 },
    })
    const content: Content[] = [
      { columns: parties.map((one) => party(paper, one)), columnGap: 20 },
      rule(colors.faintLine, 0.5, [0, 8, 0, 8]),
      {
        columns: facts.map(({ label, value }, index): Column => {
          // The last fact is only as wide as its text and aligned to the right, which lets it end
          // at the margin while the others share the remaining width.
          const isLast = index === facts.length - 1
          return {
            width: isLast ? 'auto' : '*',
            alignment: isLast ? 'right' : 'left',
            stack: [paperCaption(paper, label), { text: textOf(value), bold: true, fontSize: 10 }],
          }
        }),
        columnGap: 12,
      },
      ...contractDays(paper, days),
      rule(colors.faintLine, 0.5, [0, 8, 0, 2]),
      table(rows.slice(0, -1)),
      {
        // Signatures never stand on a page without a word of what they are for.
        unbreakable: true,
        stack: [
          rule(colors.faintLine, 0.5, [0, 0, 0, 0]),
          table(rows.slice(-1)),
          rule(colors.brand, 1, [0, 6, 0, 8]),
          { columns: parties.map(({ role }) => paperCaption(paper, role)), columnGap: 20 },
          {
            // The lines to sign on stand at the same height, whoever has signed.
            columns: signatures.map(
              ({ image }): Content => (image ? { image, fit: [200, 44] } : { text: ' ', fontSize: 32 }),
            ),
            columnGap: 20,
          },
          {
            columns: parties.flatMap((one, index) => {
              // A party for which there is no signature at its index gets no column here.
              const signed = signatures[index]
              return signed ? [signature(paper, one, signed)] : []
            }),
            columnGap: 20,
          },
        ],
      } as Content,
    ]
    return paperDocument(paper, { kind, title, content })
  },
}
export default contract
