/*
 * Puts together the content of one condition sheet, from the name of the item down to the footer.
 * The mode is applied first, to choose the version, and the blocks after that follow from whether
 * there is one. With a version the marks are listed and signed; without one the same page becomes
 * a form with ruled lines for notes. Comparing changes just the drawings, which then stand side by
 * side.
 */
import type { Content } from 'pdfmake/interfaces'
import type { SheetDiagram } from '@/data/owned-gear'
import type { ScratchSheetVersion } from '@/data/records/ownedGear'
import { paperFacts } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { drawSheet } from './drawSheet'
import { damageTable, signatureRow, versionFooter } from './sheetBlocks'

/**
 * The baseline appears only in the drawings of a comparison; the list of marks, the signatures and
 * the footer are those of `version`.
 */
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

function drawings(
  { diagram, mount, version, baseline }: ScratchSheetItem,
  mode: string,
  { t }: Paper,
): Content {
  // A single drawing is made even without a version: it then shows the bare diagram, to be marked
  // by hand.
  if (mode !== 'compare')
    return { ...drawSheet({ diagram, mount, version, width: 400 }), alignment: 'center' }
  // Here a missing sheet is named in words, since an empty diagram would look like gear without
  // damage.
  const column = (label: string, sheet: ScratchSheetVersion | undefined) => ({
    width: '*' as const,
    stack: [
      { text: label, bold: true, margin: [0, 0, 0, 4] as [number, number, number, number] },
      sheet
        ? drawSheet({ diagram, mount, version: sheet, width: 245 })
        : { text: t('scratchSheet.noVersion', 'No version available'), italics: true },
    ],
  })
  // Two drawings of 245 and the gap of 20 make 510, just less than the 515 of the ruled lines
  // below.
  return {
    columns: [
      column(t('scratchSheet.compare.before', 'Before'), baseline),
      column(t('scratchSheet.compare.after', 'This sheet'), version),
    ],
    columnGap: 20,
  }
}

interface SheetOptions {
  mode: 'blank' | 'filled' | 'compare'
  /** Who has drawn the sheets, by user id. */
  userNames?: Record<string, string>
}

/** A condition sheet, which fills a page. */
export function sheetOf(item: ScratchSheetItem, data: SheetOptions, paper: Paper): Content[] {
  const { t } = paper
  // What follows has to use this version and not `item.version`, or a blank form would show marks
  // and signatures already recorded. An item that has no version gets the ruled lines in the other
  // modes too.
  const version = data.mode === 'blank' ? undefined : item.version
  // An empty string gets the dash as well as a missing value.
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
