/*
 * Builds the blocks of a shooting report for a camera and for the sound. Both gather their parts
 * from cardTable, reportGrid and remark, which return an empty list when there is nothing to
 * print, so the parts can be spread without checks. The finished list goes to reportBlock along
 * with the number of cards, and that number decides whether the block may break across pages.
 */
import type { Content, Style } from 'pdfmake/interfaces'
import { cameraSettings } from '@/data/data-management'
import type { CameraTimecode, SoundReport } from '@/data/records/shootingDays'
import {
  formatGigabytes,
  type ReportCamera,
  type ReportCard,
  settingLabel,
  soundFields,
  soundLabel,
  timecodeLabel,
} from '@/data/shooting-reports'
import { cameraColor } from '@/shared/utils/cameraColors'
import { isRecord } from '@/shared/utils/plain'
import { cameraBadge, paperTable, rule } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { type ReportValue, reportGrid } from './reportGrid'

/** A block with more cards has to break: it would not fit on a page of its own. */
const mostCardsTogether = 15

/** Stays on one page, below a line of its own. */
const reportBlock = ({ colors }: Paper, content: Content[], cards: number): Content => ({
  stack: [rule(colors.text, 0.75, [0, 0, 0, 6]), ...content],
  unbreakable: cards <= mostCardsTogether,
  margin: [0, 2, 0, 6],
})

function cardTable(paper: Paper, cards: readonly ReportCard[]): Content[] {
  if (!cards.length) return []
  const { t } = paper
  // Only a size of null leaves its cell blank; a size of 0 is still formatted.
  const table = paperTable(
    paper,
    [
      { title: t('dailyReport.paper.reel', 'Reel'), width: 96 },
      { title: t('dailyReport.paper.source', 'Source') },
      { title: t('dailyReport.paper.size', 'Size'), width: 70, align: 'right' },
    ],
    cards.map(({ reel, sourcePath, sizeGb }) => [
      { text: pdfRuns(reel, {}, 16), bold: true },
      { text: pdfRuns(sourcePath) },
      sizeGb === null ? '' : formatGigabytes(sizeGb),
    ]),
  )
  // The margin comes after the spread, so it replaces one that paperTable may have set.
  return [{ ...table, margin: [0, 0, 0, 4] }]
}

const dropFrameText = ({ t }: Paper, dropFrame: boolean | null | undefined) => {
  // There are three cases: a plain test for truth would print NDF where nobody noted anything. The
  // null makes reportGrid leave the value out.
  if (typeof dropFrame !== 'boolean') return null
  if (dropFrame) return t('dailyReport.timecode.df', 'DF')
  return t('dailyReport.timecode.ndf', 'NDF')
}

function timecodeValues(paper: Paper, timecode: CameraTimecode | null): ReportValue[] {
  if (!isRecord(timecode)) return []
  const { tcStart, tcEnd, fps, dropFrame, syncMethod, syncSource }: CameraTimecode = timecode
  // Values may be empty here, since reportGrid drops them together with their captions. Method and
  // source share one cell, with a comma only when both are there.
  return [
    [timecodeLabel(paper.t, 'tcStart'), tcStart],
    [timecodeLabel(paper.t, 'tcEnd'), tcEnd],
    [timecodeLabel(paper.t, 'fps'), fps],
    [timecodeLabel(paper.t, 'dropFrame'), dropFrameText(paper, dropFrame)],
    [timecodeLabel(paper.t, 'syncMethod'), [syncMethod, syncSource].filter(Boolean).join(', ')],
  ]
}

/**
 * Caption and notes are runs of one text, so the notes begin on the caption's line and wrap below
 * it.
 */
const remark = ({ t, colors }: Paper, notes: string | undefined): Content[] =>
  notes
    ? [
        {
          text: [
            ...pdfRuns(`${t('dailyReport.notes', 'Notes')}: `, { bold: true, color: colors.details }),
            ...pdfRuns(notes),
          ],
          fontSize: 8,
          margin: [0, 3, 0, 0],
        },
      ]
    : []

interface BlockLook {
  /** The preference of cameras' colours. */
  colors: unknown
  /**
   * Spread after the default look of the title, so it can replace the bold type and the size of
   * 11.
   */
  title: Style
  /** The heading above the first of the cameras: by itself it could end a page. */
  heading?: Content | false
}

/**
 * The heading is put inside the block of the first camera, so that both stay on one page as long
 * as the block is kept whole.
 */
export function cameraBlock(
  paper: Paper,
  { letter, name, cards, metadata, timecode }: ReportCamera,
  { colors, title: titleStyle, heading }: BlockLook,
): Content {
  const { t } = paper
  const known = letter.toUpperCase()
  // Parts that are missing take their separator with them: "a" and "Body" give "A-CAM · Body", a
  // name alone stands by itself, and with neither the word for a camera is printed below.
  const title = [known && `${known}-CAM`, name].filter(Boolean).join(' · ')
  // The letter becomes a position counted from 0: C is 67 - 65 = 2. The colour is used just for
  // the badge, which needs a single letter from A to Z.
  const color = cameraColor(known.charCodeAt(0) - 65, colors).color
  return reportBlock(
    paper,
    [
      ...(heading ? [heading] : []),
      {
        columns: [
          ...(/^[A-Z]$/.test(known) ? [cameraBadge({ letter: known, color })] : []),
          {
            width: '*',
            text: pdfRuns(title || t('dailyReport.paper.camera', 'Camera')),
            bold: true,
            fontSize: 11,
            ...titleStyle,
          },
        ],
        margin: [0, 0, 0, 4],
      },
      ...cardTable(paper, cards),
      ...reportGrid(
        paper,
        cameraSettings.map((key) => [settingLabel(t, key), metadata[key]]),
      ),
      ...reportGrid(paper, timecodeValues(paper, timecode)),
      ...remark(paper, metadata.notes),
    ],
    cards.length,
  )
}

/** What the mixer noted, with the sound cards; nothing where there is neither. */
export function soundBlock(
  paper: Paper,
  sound: SoundReport | null,
  cards: readonly ReportCard[],
  title: Content,
): Content[] {
  const { t } = paper
  // Tracks with neither label nor routing are dropped before they are numbered and counted.
  const tracks = (sound?.tracks ?? []).filter(({ label, routing }) => label || routing)
  // Gathered without the title, so that its length tells whether there is anything to report.
  const content = [
    ...cardTable(paper, cards),
    ...reportGrid(paper, [
      ...soundFields.map((key): ReportValue => [soundLabel(t, key), sound?.[key]]),
      [timecodeLabel(t, 'dropFrame'), dropFrameText(paper, sound?.dropFrame)],
    ]),
    ...reportGrid(
      paper,
      tracks.map(({ label, routing }, index) => [
        t('dailyReport.paper.track', 'Track {number}', { number: index + 1 }),
        [label, routing].filter(Boolean).join(' → '),
      ]),
    ),
    ...remark(paper, sound?.notes),
  ]
  // Three tracks count as one card, as they take less room in the grid: 12 cards and 9 tracks make
  // 15 and stay together, while a tenth track goes over the limit and lets the block break.
  return content.length ? [reportBlock(paper, [title, ...content], cards.length + tracks.length / 3)] : []
}
