/*
 * Builds the call sheet sections for warnings, notes, documents, hazards, camera settings and
 * equipment. Each builder reads its own part of the day, first decides whether there is anything
 * to say, and returns an empty list if not, so that no title stands alone. What remains is shaped
 * into tables, facts or text blocks by the shared pieces. The builders are independent of each
 * other and change nothing in the day they are given.
 */
import type { Content } from 'pdfmake/interfaces'
import type { CallSheetDay } from '@/data/call-sheets'
import { hazardLabel, hazards } from '@/data/call-sheets'
import { describeFigures } from '@/data/devices'
import { categoryDisplayName } from '@/data/projects'
import { formatWeight } from '@/shared/utils/formatWeight'
import { numberFormat } from '@/shared/utils/numberFormat'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { bold, fact, ink, orDash, section, sectionHeader, sheetTable } from './pieces'

/** Amber, so that it is read first, also on a grey copy. */
export function buildWarnings({ notes }: CallSheetDay, paper: Paper): Content[] {
  // Trimmed before the test, so a text of spaces or line breaks raises no empty warning box.
  const text = notes.warnings?.trim()
  if (!text) return []
  const color = '#92400e'
  // Capitals follow the language of the paper: in Turkish, for instance, a small i becomes a
  // dotted capital.
  const title = paper.t('callSheet.pdf.warnings', 'Important warnings').toLocaleUpperCase(paper.locale)
  // A table with a single cell, because a fill color belongs to table cells. Its one row may not
  // be split, so title and text stay together in the box.
  return [
    {
      margin: [0, 4, 0, 0],
      layout: 'noBorders',
      table: {
        widths: ['*'],
        dontBreakRows: true,
        body: [
          [
            {
              fillColor: '#fef3c7',
              margin: [6, 3, 6, 4],
              stack: [
                { text: pdfRuns(title), bold: true, fontSize: 9.5, color },
                { text: pdfRuns(text), color, margin: [0, 2, 0, 0] },
              ],
            },
          ],
        ],
      },
    },
  ]
}

/** The texts of the sheet, each with its title. */
export function buildNotesSection({ notes }: CallSheetDay, paper: Paper): Content[] {
  const { t, colors } = paper
  // Title, text and title color, in the order of printing. Safety comes first and is the only one
  // in the alarm color.
  const parts: [string, string | undefined, string][] = [
    [t('callSheet.pdf.safetyHazards', 'Safety'), notes.safety, ink.alarm],
    [t('callSheet.pdf.directions', 'Directions'), notes.directions, colors.brand],
    [t('callSheet.pdf.generalNotes', 'Notes'), notes.general, colors.brand],
  ]
  // Blank texts yield nothing and vanish in the flattening. A text of up to 1499 characters is
  // kept on one page with its title; from 1500 on it may run over a page break, as a block that
  // long may not fit in what is left of a page.
  return parts.flatMap(([title, text, color]): Content[] =>
    text?.trim()
      ? [
          {
            unbreakable: text.length < 1500,
            stack: [sectionHeader(paper, title, color), { text: pdfRuns(text) }],
          },
        ]
      : [],
  )
}

export const buildDocumentsSection = ({ documents }: CallSheetDay, paper: Paper): Content[] =>
  documents.length
    ? [
        {
          unbreakable: true,
          stack: [
            sectionHeader(paper, paper.t('documents.title', 'Documents'), paper.colors.brand),
            { text: pdfRuns(documents.join(' · ')) },
          ],
        },
      ]
    : []

export function buildSpecialNotesSection({ specialNotes }: CallSheetDay, paper: Paper): Content[] {
  // Half a row is still kept: a department without notes prints its name and a dash, and notes
  // without a department print a dash before them. Only rows with neither are dropped.
  const filled = specialNotes.filter(({ department, notes }) => department || notes)
  if (!filled.length) return []
  const { t } = paper
  return [
    sheetTable(
      paper,
      t('callSheet.pdf.specialNotes', 'Special notes'),
      [
        { title: t('callSheet.pdf.specialNotesDept', 'Department'), width: 'auto' },
        { title: t('callSheet.pdf.notes', 'Notes'), width: '*' },
      ],
      filled.map(({ department, notes }) => [bold(orDash(department)), orDash(notes)]),
    ),
  ]
}

export function buildSafetyAssessmentSection({ safetyAssessment }: CallSheetDay, paper: Paper): Content[] {
  // Starts from the fixed list of hazards, so the rows keep its order whatever the order in the
  // assessment. A hazard without an entry counts as not present. As only present ones get through,
  // the status cell below can print YES without a test.
  const present = hazards.filter((hazard) => safetyAssessment[hazard]?.present)
  if (!present.length) return []
  const { t } = paper
  return [
    sheetTable(
      paper,
      t('callSheet.pdf.safetyAssessment', 'Safety assessment'),
      [
        { title: t('callSheet.pdf.hazard', 'Hazard'), width: 'auto' },
        { title: t('callSheet.pdf.status', 'Status'), width: 'auto' },
        { title: t('callSheet.pdf.mitigation', 'Mitigation'), width: '*' },
      ],
      present.map((hazard) => [
        bold(hazardLabel(hazard, t)),
        bold(t('callSheet.pdf.yes', 'YES'), { color: ink.alarm }),
        orDash(safetyAssessment[hazard]?.mitigation),
      ]),
      { color: ink.alarm },
    ),
  ]
}

export function buildTechSpecsSection({ techSpecs }: CallSheetDay, paper: Paper): Content[] {
  if (!techSpecs) return []
  const { camera, sensorMode, codec, resolution, framerate } = techSpecs
  // Joined before the test below, because even an empty array is truthy, while joining no lenses
  // gives an empty string, which is not.
  const lenses = techSpecs.lenses.filter(Boolean).join(', ')
  // One known value prints the whole section, and the others then show a dash.
  if (!(camera || sensorMode || codec || resolution || framerate || lenses)) return []
  const { t } = paper
  // The frame rate may come with or without its unit. A trailing "fps" in any case is cut before
  // the unit is added, so "25" and "25 FPS" both print as "25 fps".
  return [
    sectionHeader(paper, t('callSheet.pdf.techSpecs', 'Technical specifications')),
    {
      columnGap: 10,
      columns: [
        {
          width: '*',
          stack: [
            fact(paper, t('callSheet.pdf.camera', 'Camera'), orDash(camera)),
            fact(paper, t('callSheet.pdf.sensorMode', 'Sensor mode'), orDash(sensorMode)),
          ],
        },
        {
          width: '*',
          stack: [
            fact(paper, t('callSheet.pdf.codec', 'Codec'), orDash(codec)),
            fact(paper, t('callSheet.pdf.resolution', 'Resolution'), orDash(resolution)),
            fact(
              paper,
              t('callSheet.pdf.framerate', 'Frame rate'),
              framerate ? `${framerate.replace(/\s*fps$/i, '')} fps` : '—',
            ),
          ],
        },
      ],
    },
    // A set of them needs the whole line.
    fact(paper, t('callSheet.pdf.lenses', 'Lenses'), orDash(lenses)),
  ]
}

/** A sum of which nothing is known is no zero, and one of which a part is known says so. */
export function buildEquipmentSummarySection({ equipment }: CallSheetDay, paper: Paper): Content[] {
  // The defaults cover both missing equipment and single missing fields, so the sums below can be
  // tested as numbers.
  const { totalWeight = 0, totalPower = 0, unweighedUnits = 0, totalUnits = 0, hasLamps } = equipment ?? {}
  const { unknownDraws = [] } = equipment ?? {}
  // With neither sum known nothing is printed, not even the count of unweighed items.
  if (!totalWeight && !totalPower) return []
  const { t } = paper
  // Only the text on missing draws is used here, so the list of estimated ones is passed empty.
  const { missing } = describeFigures(t, { unknownDraws, estimated: [] })
  // The negative top margin pulls the remark up to the figure it qualifies: a fact leaves 5 points
  // below its value, and 3 of them are taken back.
  const remark = (text: string): Content => ({
    text: pdfRuns(text),
    color: paper.colors.muted,
    margin: [0, -3, 0, 5],
  })
  // Each remark depends on its own sum, so none appears without the figure it explains. The weight
  // is multiplied by 1000 for formatWeight, 12.5 being passed as 12500. Power is rounded before
  // formatting: 149.6 prints as 150 W.
  return [
    sectionHeader(paper, t('callSheet.pdf.equipmentSummary', 'Equipment')),
    totalWeight
      ? fact(
          paper,
          t('callSheet.pdf.totalWeight', 'Total weight'),
          formatWeight(totalWeight * 1000, paper.locale),
        )
      : '',
    totalWeight && unweighedUnits
      ? remark(
          t('callSheet.pdf.unweighed', '{count} of {all} items not weighed', {
            count: numberFormat(paper.locale).format(unweighedUnits),
            all: numberFormat(paper.locale).format(totalUnits),
          }),
        )
      : '',
    totalPower
      ? fact(
          paper,
          t('callSheet.pdf.totalPower', 'Total power draw'),
          `${numberFormat(paper.locale).format(Math.round(totalPower))} W`,
        )
      : '',
    totalPower && hasLamps ? remark(t('callSheet.pdf.withoutLamps', 'Cameras only, without lamps')) : '',
    totalPower && missing ? remark(missing) : '',
  ]
}

/** A crane that comes for a day has to be unloaded, and sent back: somebody has to know of it. */
export function buildDayGearSection({ dayGear }: CallSheetDay, paper: Paper): Content[] {
  if (!dayGear.length) return []
  const { t } = paper
  // One line for each category, its name in bold and its items after it. The section is
  // unbreakable, so the list stays together with its title.
  return [
    section(
      paper,
      t('callSheet.pdf.dayGear', 'Gear for this day'),
      ...dayGear.map(({ category, items }) => ({
        text: [
          ...pdfRuns(`${categoryDisplayName(t, category)}: `, { bold: true }),
          ...pdfRuns(items.join(', ')),
        ],
      })),
    ),
  ]
}
