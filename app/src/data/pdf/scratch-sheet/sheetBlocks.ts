/*
 * Builds what stands below the drawing of a condition sheet: the list of marks, the signatures and
 * the footer. Each block has an answer for missing data: a sentence where there are no marks, room
 * to write where there is no signature, and no footer without a version. The numbers in the list
 * come from the order of the markers, as they do in drawSheet, so both must be given the same
 * array.
 */
import type { Column, Content } from 'pdfmake/interfaces'
import { areaLabel, purposeLabel, sheetStatusLabel } from '@/data/owned-gear'
import type { ScratchMarker, ScratchSheetVersion, ScratchSignatures } from '@/data/records/ownedGear'
import { formatDateTime } from '@/shared/utils/dates'
import { printableImage } from '@/shared/utils/printableImage'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

/** What each number of the drawing stands for. */
export function damageTable(markers: readonly ScratchMarker[], { t, colors }: Paper): Content {
  const { muted, line } = colors
  if (!markers.length) {
    return {
      text: t('scratchSheet.noMarks', 'No damage marked.'),
      italics: true,
      fontSize: 9,
      color: muted,
      margin: [0, 0, 0, 20],
    }
  }
  const head = (text: string) => ({ text, fontSize: 8, bold: true, color: muted })
  return {
    margin: [0, 0, 0, 16],
    fontSize: 9,
    layout: {
      // Lines are counted from the top edge: 0 and 1 enclose the header and are heavier, the
      // others part the rows.
      hLineWidth: (row) => (row < 2 ? 0.75 : 0.25),
      hLineColor: () => line,
      vLineWidth: () => 0,
      paddingTop: () => 4,
      paddingBottom: () => 4,
    },
    table: {
      headerRows: 1,
      dontBreakRows: true,
      widths: [20, 80, 80, '*'],
      body: [
        [
          { ...head('#'), alignment: 'center' },
          head(t('scratchSheet.paper.area', 'AREA')),
          head(t('scratchSheet.paper.coordinate', 'COORDINATE')),
          head(t('scratchSheet.paper.note', 'NOTE')),
        ],
        ...markers.map(({ x, y, part, note }, index) => [
          { text: `${index + 1}`, alignment: 'center' as const },
          { text: pdfRuns(areaLabel(t, part) || '—'), bold: true },
          { text: `x: ${Math.round(x)}, y: ${Math.round(y)}`, color: muted },
          { text: pdfRuns(note || '—', {}, 40) },
        ]),
      ],
    },
  }
}

/** Both signatures, or room to sign by hand. */
export function signatureRow(
  signatures: ScratchSignatures | null | undefined,
  { t, colors }: Paper,
): Content {
  // An image is printed only if its string passes the printableImage test; otherwise an empty text
  // with a margin of 30 leaves room above the line for a pen. The box of 200 by 60 is as wide as
  // that line.
  const column = (label: string, image: string | null | undefined): Column => ({
    width: '50%',
    stack: [
      { text: label, fontSize: 9, bold: true, color: colors.details },
      image && printableImage.test(image)
        ? { image, fit: [200, 60], margin: [0, 4, 0, 4] }
        : { text: '', margin: [0, 30, 0, 0] },
      {
        canvas: [{ type: 'line', x1: 0, y1: 0, x2: 200, y2: 0, lineWidth: 0.5, lineColor: colors.line }],
      },
    ],
  })
  // Keeps the captions, the signatures and their lines on the same page.
  return {
    unbreakable: true,
    stack: [
      {
        columns: [
          column(t('scratchSheet.paper.ac', '1st AC / TECH NAME & SIGNATURE'), signatures?.ac),
          column(t('scratchSheet.paper.manager', 'RENTAL MANAGER / REP SIGNATURE'), signatures?.manager),
        ],
      },
    ],
  }
}

/** What a sheet was drawn for, when and by whom. */
export function versionFooter(
  version: ScratchSheetVersion | undefined,
  userNames: Readonly<Record<string, string>>,
  { t, colors }: Paper,
): Content[] {
  // An empty list, so that the caller can spread the result without a check.
  if (!version) return []
  const { purpose, status, createdAt, createdBy } = version
  // Looks at own keys only, so that an id such as "constructor" does not find an inherited member.
  // Without a name the id itself is printed, and without an id a dash.
  const author = (Object.hasOwn(userNames, createdBy) && userNames[createdBy]) || createdBy || '—'
  const date = createdAt ? formatDateTime(createdAt) : '—'
  return [
    {
      columns: [
        { text: [purposeLabel(t, purpose), sheetStatusLabel(t, status)].join(' · ') },
        { text: pdfRuns([date, author].join(' · ')), alignment: 'right' },
      ],
      fontSize: 8,
      color: colors.muted,
      margin: [0, 12, 0, 0],
    },
  ]
}
