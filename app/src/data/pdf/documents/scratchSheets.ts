import type { Content } from 'pdfmake/interfaces'
import type { SheetDiagram } from '@/data/owned-gear'
import type { ScratchSheetVersion } from '@/data/records/ownedGear'
import { paperDocument, paperFacts, paperPage } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { drawSheet } from '../scratch-sheet/drawSheet'
import { damageTable, signatureRow, versionFooter } from '../scratch-sheet/sheetBlocks'

export interface ScratchSheetItem {
  name: string
  serialNumber?: string | undefined
  assetTag?: string | null | undefined
  diagram: SheetDiagram
  mount: string
  /** What is printed; without one the sheet is empty, to be filled in by hand. */
  version?: ScratchSheetVersion | undefined
  /** The sheet that it is compared with. */
  baseline?: ScratchSheetVersion | undefined
}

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

function drawings(
  { diagram, mount, version, baseline }: ScratchSheetItem,
  mode: string,
  { t }: Paper,
): Content {
  if (mode !== 'compare')
    return { ...drawSheet({ diagram, mount, version, width: 400 }), alignment: 'center' }
  const column = (label: string, sheet: ScratchSheetVersion | undefined) => ({
    width: '*' as const,
    stack: [
      { text: label, bold: true, margin: [0, 0, 0, 4] as [number, number, number, number] },
      sheet
        ? drawSheet({ diagram, mount, version: sheet, width: 245 })
        : { text: t('scratchSheet.noVersion', 'No version available'), italics: true },
    ],
  })
  return {
    columns: [
      column(t('scratchSheet.compare.before', 'Before'), baseline),
      column(t('scratchSheet.compare.after', 'This sheet'), version),
    ],
    columnGap: 20,
  }
}

function sheetOf(item: ScratchSheetItem, data: ScratchSheetsData, paper: Paper): Content[] {
  const { t } = paper
  const version = data.mode === 'blank' ? undefined : item.version
  const fact = (label: string, value: string | null | undefined) => ({ label, values: [value || '–'] })
  return [
    { text: pdfRuns(item.name), fontSize: 14, bold: true, margin: [0, 0, 0, 6] },
    ...paperFacts(paper, [
      fact(t('scratchSheet.paper.serial', 'Serial number'), item.serialNumber),
      fact(t('scratchSheet.paper.barcode', 'Barcode'), item.assetTag),
    ]),
    drawings({ ...item, version }, data.mode, paper),
    { text: '', margin: [0, 0, 0, 14] },
    version
      ? damageTable(version.markers, paper)
      : {
          stack: [
            { text: t('scratchSheet.paper.notes', 'Notes'), bold: true },
            ...[1, 2, 3, 4].map(
              (): Content => ({
                canvas: [
                  {
                    type: 'line',
                    x1: 0,
                    y1: 22,
                    x2: 515,
                    y2: 22,
                    lineWidth: 0.5,
                    lineColor: paper.colors.line,
                  },
                ],
              }),
            ),
          ],
          margin: [0, 0, 0, 20],
        },
    signatureRow(version?.signatures, paper),
    ...versionFooter(version, data.userNames ?? {}, paper),
  ]
}

/** Condition sheets, each item on a page of its own: empty ones for paper, filled ones, or two compared. */
const scratchSheets: PdfDocument<ScratchSheetsData> = {
  build: (data, paper) => {
    const { t } = paper
    const kind = t('scratchSheet.paper.kind', 'Condition sheet')
    if (!data.items.length)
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
