import type { Content as Node, TDocumentDefinitions } from 'pdfmake/interfaces'
import { fitText } from '../../../pdf/fitText'
import { loadAsianFonts } from '../../../pdf/fonts/asianFonts'
import { loadPdfGenerator } from '../../../pdf/pdfGenerator'
import { type AsianFamily, findAsianFamilies } from '../../../pdf/pdfText'
import { fitBands } from './fitBands'
import { bodySize, headerSize, margin, page } from './measures'
import { setBand } from './setBand'
import type { Sheet } from './sheet'

const titleColor = '#333333'

function setContents({ rows, notes, isUnreadable }: Sheet): Node[] {
  if (isUnreadable) return [{ text: 'Error: This sheet is damaged.', fontSize: headerSize, color: '#C00000' }]
  const contents = [
    ...fitBands(rows).map((band, index) => setBand(band, index > 0)),
    ...notes.map((text): Node => ({ text, fontSize: bodySize, margin: [0, 8, 0, 0] })),
  ]
  return contents.length ? contents : [{ text: '(Empty sheet)', fontSize: headerSize, color: '#808080' }]
}

/** Its name stands above each of its pages. */
function setSheet(sheet: Sheet, families: readonly AsianFamily[]): Node {
  let firstPage = 0
  return {
    section: setContents(sheet),
    header: (current) => {
      firstPage ||= current
      const text = current === firstPage ? sheet.name : `${sheet.name} (continued)`
      return fitText(
        { text, fontSize: 12, color: titleColor, margin: [margin, 31, margin, 0] },
        families,
      ) as Node
    },
  }
}

/** Each sheet begins on a page of its own. */
export async function setSheets(sheets: readonly Sheet[]): Promise<TDocumentDefinitions> {
  // What stands above a page is made with it, when it is too late to fetch a font.
  const needed = findAsianFamilies(sheets.map(({ name }) => name).join(''))
  const families = await loadAsianFonts(await loadPdfGenerator(), needed)
  return {
    pageSize: page,
    pageMargins: [margin, 55, margin, margin],
    defaultStyle: { font: 'Ubuntu' },
    content: sheets.length
      ? sheets.map((sheet) => setSheet(sheet, families))
      : [{ text: 'Empty workbook', fontSize: 12 }],
  }
}
