import type { Content } from 'pdfmake/interfaces'
import { paperDocument, paperPage } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { type ScratchSheetItem, sheetOf } from '../scratch-sheet/sheetOf'

export interface ScratchSheetsData {
  mode: 'blank' | 'filled' | 'compare'
  items: ScratchSheetItem[]
  /** The sub-rental or project that the gear goes to. */
  rental?: string
  /** Who has drawn the sheets, by user id. */
  userNames?: Record<string, string>
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    scratchSheets: ScratchSheetsData
  }
}

/** Condition sheets, each item on a page of its own: empty ones for paper, filled ones, or two compared. */
const scratchSheets: PdfDocument<ScratchSheetsData> = {
  build: (data, paper) => {
    const { t } = paper
    const kind = t('scratchSheet.paper.kind', 'Condition sheet')
    if (!data.items.length) {
      return {
        ...paperPage(paper, kind),
        content: [
          {
            text: t('scratchSheet.paper.none', 'No gear items selected for Condition Check-In.'),
            alignment: 'center',
            margin: [0, 100, 0, 0],
          },
        ],
      }
    }
    return paperDocument(paper, {
      kind,
      title: data.rental || t('scratchSheet.paper.title', 'Condition check-in'),
      content: data.items.map(
        (item, index): Content => ({
          stack: sheetOf(item, data, paper),
          ...(index < data.items.length - 1 && { pageBreak: 'after' }),
        }),
      ),
    })
  },
}
export default scratchSheets
