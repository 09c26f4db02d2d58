import type { Content as Node, TDocumentDefinitions } from 'pdfmake/interfaces'
import { fitText } from '../../../pdf/fitText'
import { loadAsianFonts } from '../../../pdf/fonts/asianFonts'
import { loadPdfGenerator } from '../../../pdf/pdfGenerator'
import { type AsianFamily, findAsianFamilies } from '../../../pdf/pdfText'
import type { Chart } from '../charts/chart'
import { setChart } from '../charts/setChart'
import { fitBands } from './fitBands'
import { bodySize, headerSize, margin, page } from './measures'
import { setEdge } from './pageEdges'
import { setBand } from './setBand'
import type { Sheet } from './sheet'

const titleColor = '#333333'

/** Two of them fit beside each other. */
const chartSize = { width: 385, height: 230 }
const chartGap = 10

const setCharts = (charts: readonly Chart[]): Node[] =>
  charts.flatMap((_, index) => {
    if (index % 2) return []
    const pair = charts.slice(index, index + 2)
    return {
      columns: pair.map((chart) => ({
        width: chartSize.width,
        stack: [setChart(chart, chartSize.width, chartSize.height)],
      })),
      columnGap: chartGap,
      margin: [0, chartGap, 0, 0],
      unbreakable: true,
    }
  })

function setContents({ rows, notes, charts, isUnreadable }: Sheet): Node[] {
  if (isUnreadable) return [{ text: 'Error: This sheet is damaged.', fontSize: headerSize, color: '#C00000' }]
  const contents = [
    ...fitBands(rows).map((band, index) => setBand(band, index > 0)),
    ...notes.map((text): Node => ({ text, fontSize: bodySize, margin: [0, 8, 0, 0] })),
    ...setCharts(charts),
  ]
  return contents.length ? contents : [{ text: '(Empty sheet)', fontSize: headerSize, color: '#808080' }]
}

/** Its name stands above each of its pages. `sheetsOf` learns which these are. */
function setSheet(
  sheet: Sheet,
  file: string,
  families: readonly AsianFamily[],
  sheetsOf: Map<number, Sheet>,
): Node {
  let firstPage = 0
  return {
    section: setContents(sheet),
    header: (current, count) => {
      firstPage ||= current
      sheetsOf.set(current, sheet)
      const text = current === firstPage ? sheet.name : `${sheet.name} (continued)`
      const head = setEdge(sheet.edges.head, { page: current, pages: count, sheet: sheet.name, file })
      return fitText(
        [
          ...(head ? [{ ...head, relativePosition: { x: margin, y: 10 } }] : []),
          { text, fontSize: 12, color: titleColor, margin: [margin, 31, margin, 0] },
        ],
        families,
      ) as Node
    },
  }
}

/** Each sheet begins on a page of its own. */
export async function setSheets(sheets: readonly Sheet[], file: string): Promise<TDocumentDefinitions> {
  // What stands above a page is made with it, when it is too late to fetch a font.
  const around = sheets.map(({ name, edges }) => [name, edges.head, edges.foot].join(''))
  const needed = findAsianFamilies(around.join(''))
  const sheetsOf = new Map<number, Sheet>()
  const families = await loadAsianFonts(await loadPdfGenerator(), needed)
  return {
    pageSize: page,
    pageMargins: [margin, 55, margin, margin],
    defaultStyle: { font: 'Ubuntu' },
    footer: (page, pages) => {
      const sheet = sheetsOf.get(page)
      const foot = setEdge(sheet?.edges.foot, { page, pages, sheet: sheet?.name ?? '', file })
      return foot && (fitText({ ...foot, margin: [margin, 4, margin, 0] }, families) as Node)
    },
    content: sheets.length
      ? sheets.map((sheet) => setSheet(sheet, file, families, sheetsOf))
      : [{ text: 'Empty workbook', fontSize: 12 }],
  }
}
