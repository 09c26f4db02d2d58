/*
 * Turns groups of items into a paper with a heading for each group and a row for each item,
 * holding the box, the label with its notes, and the remark. The same items, flattened across the
 * groups, yield the tally that is set as the mark of the paper.
 */
import type { Content } from 'pdfmake/interfaces'
import { paperDocument } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface ChecklistData {
  project: string
  /** What is ticked off, such as "Prep checklist". */
  title: string
  groups: {
    name: string
    items: { label: string; notes?: string; isDone: boolean; remark?: string }[]
  }[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    checklist: ChecklistData
  }
}

/** A list to be ticked off by hand; what is done already has its tick. */
const checklist: PdfDocument<ChecklistData> = {
  build: ({ project, title, groups }, paper) => {
    const { colors } = paper
    const all = groups.flatMap(({ items }) => items)
    // Two groups of 3 and 2 items, with 1 and 2 of them done, give "3/5"; a list without items
    // gives "0/0".
    const done = all.filter(({ isDone }) => isDone).length
    // A group without items still prints its heading. An item is kept whole at a page break, and
    // its label takes the width that the box and the remark leave over.
    const content = groups.flatMap(({ name, items }): Content[] => [
      {
        text: pdfRuns(name),
        bold: true,
        fontSize: 11,
        color: colors.category,
        margin: [0, 6, 0, 4],
        headlineLevel: 1,
      },
      ...items.map(
        ({ label, notes, isDone, remark }): Content => ({
          columns: [
            { width: 14, text: pdfRuns(isDone ? '☑' : '☐', { fontSize: 11 }) },
            {
              width: '*',
              text: [
                ...pdfRuns(label, { bold: true }),
                ...pdfRuns(notes ? `  ${notes}` : '', { color: colors.muted, fontSize: 8 }),
              ],
            },
            { width: 90, text: pdfRuns(remark), alignment: 'right', color: colors.details },
          ],
          columnGap: 6,
          margin: [0, 0, 0, 5],
          unbreakable: true,
        }),
      ),
    ])
    return paperDocument(paper, { kind: title, title: project, mark: `${done}/${all.length}`, content })
  },
}
export default checklist
