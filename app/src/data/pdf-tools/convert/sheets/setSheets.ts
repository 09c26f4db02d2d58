import type { Content as Node, TDocumentDefinitions } from 'pdfmake/interfaces'
import { fitText } from '../../../pdf/fitText'
import { fitBands } from './fitBands'
import { headerSize, margin, page } from './measures'
import { setBand } from './setBand'
import type { Sheet } from './sheet'

const titleColor = '#333333'

/** Its name stands above each of its pages. */
function setSheet(sheet: Sheet): Node {
  let firstPage = 0
  const bands = fitBands(sheet.rows)
  const note = sheet.isUnreadable ? 'Error: This sheet is damaged.' : '(Empty sheet)'
  return {
    section: bands.length
      ? bands.map((band, index) => setBand(band, index > 0))
      : [{ text: note, fontSize: headerSize, color: sheet.isUnreadable ? '#C00000' : '#808080' }],
    header: (current) => {
      firstPage ||= current
      const text = current === firstPage ? sheet.name : `${sheet.name} (continued)`
      return fitText({ text, fontSize: 12, color: titleColor, margin: [margin, 31, margin, 0] }) as Node
    },
  }
}

/** Each sheet begins on a page of its own. */
export const setSheets = (sheets: readonly Sheet[]): TDocumentDefinitions => ({
  pageSize: page,
  pageMargins: [margin, 55, margin, margin],
  defaultStyle: { font: 'Ubuntu' },
  content: sheets.length ? sheets.map(setSheet) : [{ text: 'Empty workbook', fontSize: 12 }],
})
