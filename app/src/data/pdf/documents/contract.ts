import type { Content } from 'pdfmake/interfaces'
import type { Clause } from '@/data/contracts/clauses'
import { paperDocument } from '../paper'
import type { PdfDocument } from '../pdfDocument'

export interface ContractPaper {
  /** "Contract", in its own language. */
  kind: string
  title: string
  parties: string
  clauses: readonly Clause[]
  signatures: readonly {
    role: string
    name: string
    /** A data address; an empty line to sign on without one. */
    image?: string
    signedAt?: string
    mark?: string
  }[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    contract: ContractPaper
  }
}

const margin = (...sides: [number, number, number, number]) => sides

/** An agreement with somebody of the crew, to be signed. */
const contract: PdfDocument<ContractPaper> = {
  build: ({ kind, title, parties, clauses, signatures }, paper) => {
    const content: Content[] = clauses.map(({ title: heading, text }, index) => ({
      stack: [
        { text: `${index + 1}. ${heading}`, bold: true, fontSize: 10, margin: margin(0, 0, 0, 3) },
        ...text.map((runs) => ({
          text: runs.map((run) => ({
            text: run.text,
            bold: run.bold,
            ...(run.isMissing && { italics: true, color: '#b54708' }),
          })),
          margin: margin(0, 0, 0, 4),
        })),
      ],
      fontSize: 9,
      lineHeight: 1.2,
      margin: margin(0, 0, 0, 8),
    }))
    // Both lines stand at the same height, whoever has signed.
    const side = (stack: Content[]) => ({ width: '*', stack })
    content.push({
      stack: [
        {
          columns: signatures.map(({ image }) =>
            side([image ? { image, fit: [200, 50] } : { text: ' ', fontSize: 30 }]),
          ),
          columnGap: 30,
        },
        {
          columns: signatures.map(({ role, name, signedAt, mark }) =>
            side([
              { canvas: [{ type: 'line', x1: 0, y1: 0, x2: 230, y2: 0, lineWidth: 0.75 }] },
              { text: name || role, bold: true, margin: margin(0, 3, 0, 0) },
              { text: [role, signedAt, mark].filter(Boolean).join(' · '), fontSize: 6.5, color: '#667085' },
            ]),
          ),
          columnGap: 30,
        },
      ],
      fontSize: 9,
      margin: margin(0, 20, 0, 0),
      unbreakable: true,
    } as Content)
    return paperDocument(paper, {
      kind,
      title,
      subtitle: parties,
      content,
    })
  },
}
export default contract
