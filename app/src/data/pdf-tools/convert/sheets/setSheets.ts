/*
 * Builds the definition of the PDF from the sheets, and the step that draws their tables once it
 * is made. The tables are laid out beforehand, and the content only keeps their places. While the
 * pages are set, the header of each sheet's section notes in `places` which sheet and which table
 * page belong to a page number. The footer looks up its sheet there, and `finish` hands the noted
 * tables to `drawTables`, so both depend on the headers having run.
 */
import type { Content as Node } from 'pdfmake/interfaces'
import { fitText } from '../../../pdf/fitText'
import { loadAsianFonts } from '../../../pdf/fonts/asianFonts'
import { loadPdfGenerator } from '../../../pdf/pdfGenerator'
import { type AsianFamily, findAsianFamilies } from '../../../pdf/pdfText'
import type { Chart } from '../charts/chart'
import { setChart } from '../charts/setChart'
import type { Converted } from '../converter'
import { currentWriting } from './cellText'
import { fitBands } from './fitBands'
import { layTable, type TablePage } from './layTable'
import { bodySize, headerSize, margin, page, tableTop } from './measures'
import { setEdge } from './pageEdges'
import type { Sheet } from './sheet'
import { drawTables, keepPlace } from './tablePages'

const titleColor = '#333333'

/** Two of them fit beside each other. */
const chartSize = { width: 385, height: 230 }
/**
 * 2 × 385 + 10 = 780 points, within the 782 between the margins.
 */
const chartGap = 10

/** A worker has no dictionary. */
const words = {
  en: {
    damaged: 'Error: This sheet is damaged.',
    emptySheet: '(Empty sheet)',
    emptyWorkbook: 'Empty workbook',
    continued: '(continued)',
  },
  de: {
    damaged: 'Fehler: Dieses Blatt ist beschädigt.',
    emptySheet: '(Leeres Blatt)',
    emptyWorkbook: 'Leere Arbeitsmappe',
    continued: '(Fortsetzung)',
  },
}
/**
 * Asked anew at each call, as the locale can change between conversions. "de-AT" gives German, and
 * whatever isn't German gives English.
 */
const currentWords = () => words[currentWriting().locale.startsWith('de') ? 'de' : 'en']

/**
 * Sets charts in pairs: the even index takes its neighbour along, and the odd one adds nothing.
 * Three charts make two lines, the second with one chart.
 */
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

/**
 * A damaged sheet shows its message alone. Otherwise tables come first, then notes and charts;
 * `setSheet` counts on this order when it matches pages to tables.
 */
function setContents({ notes, charts, isUnreadable }: Sheet, tables: readonly TablePage[]): Node[] {
  if (isUnreadable) return [{ text: currentWords().damaged, fontSize: headerSize, color: '#C00000' }]
  const contents = [
    ...tables.map((table, index) => keepPlace(table, index > 0)),
    ...notes.map((text): Node => ({ text, fontSize: bodySize, margin: [0, 8, 0, 0] })),
    ...setCharts(charts),
  ]
  return contents.length
    ? contents
    : [{ text: currentWords().emptySheet, fontSize: headerSize, color: '#808080' }]
}

/** What stands on which page. */
interface Places {
  sheets: Map<number, Sheet>
  tables: Map<number, TablePage>
}

/** Sets a sheet, with its name above each of its pages. `places` learn which these are. */
function setSheet(sheet: Sheet, file: string, families: readonly AsianFamily[], places: Places): Node {
  let firstPage = 0
  const tables = fitBands(sheet.rows).flatMap(layTable)
  return {
    section: setContents(sheet, tables),
    header: (current, count) => {
      // Holds the number from the first call, so pages must come in rising order. If the sheet
      // begins on page 7, page 8 gets `tables[1]`; pages after the last table, with notes or
      // charts, find none.
      firstPage ||= current
      places.sheets.set(current, sheet)
      const table = tables[current - firstPage]
      if (table) places.tables.set(current, table)
      const text = current === firstPage ? sheet.name : `${sheet.name} ${currentWords().continued}`
      // Placed by `relativePosition`, the head takes no room, and the sheet's name stands at the
      // same height with or without it.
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
export async function setSheets(sheets: readonly Sheet[], file: string): Promise<Converted> {
  // What stands above a page is made with it, when it is too late to fetch a font.
  const around = sheets.map(({ name, edges }) => [name, edges.head, edges.foot].join(''))
  // Only names, heads and feet are searched here: their fonts must be there before the header and
  // footer functions run, as these can't wait for a download.
  const needed = findAsianFamilies(around.join(''))
  const places: Places = { sheets: new Map(), tables: new Map() }
  const families = await loadAsianFonts(await loadPdfGenerator(), needed)
  return {
    definition: {
      pageSize: page,
      pageMargins: [margin, tableTop, margin, margin],
      defaultStyle: { font: 'Ubuntu' },
      footer: (page, pages) => {
        const sheet = places.sheets.get(page)
        const foot = setEdge(sheet?.edges.foot, { page, pages, sheet: sheet?.name ?? '', file })
        return foot && (fitText({ ...foot, margin: [margin, 4, margin, 0] }, families) as Node)
      },
      content: sheets.length
        ? sheets.map((sheet) => setSheet(sheet, file, families, places))
        : [{ text: currentWords().emptyWorkbook, fontSize: 12 }],
    },
    finish: (pdf) => drawTables(pdf, places.tables),
  }
}
