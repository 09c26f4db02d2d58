import type { Content } from 'pdfmake/interfaces'
import { type Fact, paperDocument, paperFacts, paperTable } from '../paper'

import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

/** Worded by the page, in the units and the language that it shows. */
export interface DofSummaryData {
  kind: string
  camera: string
  setups: {
    title: string
    /** The answer. */
    facts: Fact[]
    details: Fact[]
    /** What is sharp at other distances; the first row names the columns. */
    chart: string[][]
  }[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    dofSummary: DofSummaryData
  }
}

/** What is sharp with one lens or two, and a chart to tape to the camera. */
const dofSummary: PdfDocument<DofSummaryData> = {
  build: ({ kind, camera, setups }, paper) =>
    paperDocument(paper, {
      kind,
      title: setups.map(({ title }) => title).join(' / '),
      subtitle: camera,
      content: setups.flatMap(({ title, facts, details, chart: [head = [], ...rows] }): Content[] => [
        ...(setups.length > 1
          ? [
              {
                text: title,
                bold: true,
                fontSize: 12,
                margin: [0, 4, 0, 8],
                headlineLevel: 1,
              } satisfies Content,
            ]
          : []),
        ...paperFacts(paper, facts, 16),
        ...paperFacts(paper, details),
        paperTable(
          paper,
          head.map((title, column) => ({ title, align: column ? 'right' : undefined })),
          rows.map((row) => row.map((cell) => ({ text: pdfRuns(cell) }))),
        ),
      ]),
    }),
}
export default dofSummary
