/*
 * Assembles the report of a shooting day from its session: people and place, episodes, a block for
 * each camera, sound and notes. The main function checks the session, prepares the texts and lets
 * paperDocument build the definition, then replaces its title and footer. A closure named tint is
 * shared by the sections, so the part named in marked gets a coloured background while the others
 * stay plain. Sections without data are mostly left out.
 */
import type { Column, Content, Margins, TDocumentDefinitions } from 'pdfmake/interfaces'
import { crewFields, crewLabel, type SdrInput } from '@/data/shooting-reports'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { BRAND_NAVY } from '@/shared/utils/pdfColors'
import { isRecord } from '@/shared/utils/plain'
import { paperCaption, paperDocument, paperFooter, rule } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { cameraBlock, soundBlock } from '../shooting-report/reportBlocks'
import { reportGrid } from '../shooting-report/reportGrid'

/** A part of the report that somebody can be writing. */
export type ReportPart = 'day' | 'crew' | 'sound' | 'notes' | `camera ${string}`

export interface ShootingDayReportData {
  session: SdrInput
  /** The preference of that name. */
  cameraColors?: unknown
  /** Tinted in the preview beside the form. */
  marked?: ReportPart | null
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    shootingDayReport: ShootingDayReportData
  }
}

/**
 * Number of characters kept of a session id, which is printed only when there is no project name.
 */
const shortId = 8
const longestUnit = 40
/** Longer notes may need more than what is left of a page. */
const longestTogether = 1500
const markedFill = '#e6e8f3'

/**
 * Keeps 39 characters and adds the ellipsis, so the result is at most 40 long; a text of exactly
 * 40 stays whole.
 */
const shorten = (text: string) => (text.length > longestUnit ? `${text.slice(0, longestUnit - 1)}…` : text)

/**
 * An episode may be a plain string, which passes unchanged, or a record. Number 0 is checked for
 * by itself because it is falsy: number 0 with the name "Pilot" gives "E0 · Pilot". Anything else
 * becomes an empty string, which the caller filters out.
 */
const episodeText = (episode: SdrInput['episodes'][number]): string => {
  if (typeof episode === 'string') return episode
  if (!isRecord(episode)) return ''
  const { number, name } = episode
  return [number || number === 0 ? `E${number}` : '', name].filter(Boolean).join(' · ')
}

/** Where the day was shot, as large as it is asked for, and beside it who was there. */
function peopleAndPlace(
  paper: Paper,
  { crew, location }: SdrInput,
  tint: (part: ReportPart) => object,
): Content[] {
  const { t, colors } = paper
  // The fields run in three columns when a location needs room beside them, and in six when they
  // have the row to themselves.
  const people = reportGrid(
    paper,
    crewFields.map((field) => [crewLabel(t, field), crew[field]]),
    { columns: location ? 3 : 6, fontSize: 9, bold: true },
  )
  if (!location && !people.length) return []
  // Splits at commas followed by white space: "Hall 4, North Gate, Harbour" gives "Hall 4" in
  // large type and "North Gate, Harbour" below it. A comma with no space after it doesn't split.
  const [place = '', ...address] = location.split(/,\s+/)
  // Built in any case, but placed in the columns only when there is a location. It is 165 points
  // wide beside the crew, and otherwise shares the free width.
  const where: Column = {
    width: people.length ? 165 : '*',
    stack: [
      paperCaption(paper, t('dailyReport.header.location', 'Location'), [0, 2, 0, 0]),
      { text: pdfRuns(place, {}, 20), fontSize: 12, bold: true },
      { text: pdfRuns(address.join(', ')), color: colors.details },
    ],
    ...tint('day'),
  }
  return [
    {
      columns: [...(location ? [where] : []), { width: '*', stack: people, ...tint('crew') }],
      columnGap: 10,
      margin: [0, 0, 0, 8],
    },
  ]
}

/** The day as camera and sound hand it over: who, where, each camera with its cards, sound, and what there is to say. */
export function buildShootingDayReportDocDefinition(
  { session, cameraColors, marked }: ShootingDayReportData,
  paper: Paper,
): TDocumentDefinitions {
  // Fails with a clear message before the session is taken apart; destructuring null would throw a
  // less telling error.
  if (!isRecord(session)) throw new Error('buildShootingDayReportDocDefinition: session is required')
  const { t, locale, colors } = paper
  const { projectName, client, id, shootDay, unit, timezone, episodes, cameras, notes } = session
  const kind = t('dailyReport.paper.title', 'Shooting day report')
  // Falls back to the date as stored when formatting yields nothing, so an odd value is still
  // shown.
  const date = formatPdfDate(session.date, locale) || session.date
  const dateText = date && timezone ? `${date} (${timezone})` : date
  // Returns an object to be spread into a block, empty when the part isn't marked. Camera parts
  // are matched by letter, as in "camera A", so the caller has to spell the part in just that way.
  const tint = (part: ReportPart) => (marked === part ? { background: markedFill } : {})
  // With the navy brand colour, headings take the normal text colour; another brand colour is used
  // as it is. The result stays a plain object because the sound section spreads it together with
  // its tint.
  const heading = (text: string) => ({
    text,
    bold: true,
    fontSize: 11,
    color: colors.brand === BRAND_NAVY ? colors.text : colors.brand,
    margin: [0, 0, 0, 4] as Margins,
  })
  const small = (text: string): Content => ({
    text,
    bold: true,
    color: colors.details,
    margin: [0, 0, 0, 2],
  })
  const shot = episodes.map(episodeText).filter(Boolean)
  // Only null means that there is no shoot day, so 0 would still get a mark. When this is empty,
  // the footer shows the date in its place.
  const mark = shootDay === null ? '' : t('dailyReport.paper.shootDay', 'Shoot day {day}', { day: shootDay })
  // The session id stands in the aside only when no project name identifies the report. The
  // heading for cameras goes to the first block alone; later ones receive false.
  const definition = paperDocument(paper, {
    kind,
    title: projectName || kind,
    subtitle: client,
    mark,
    aside: [
      [dateText, shorten(unit)].filter(Boolean).join(', '),
      projectName || !id ? '' : t('dailyReport.paper.session', 'Session {id}', { id: id.slice(0, shortId) }),
    ].filter(Boolean),
    content: [
      ...peopleAndPlace(paper, session, tint),
      ...(shot.length
        ? [
            small(t('dailyReport.episodes', 'Episodes')),
            { text: pdfRuns(shot.join(', ')), margin: [0, 0, 0, 8] } as Content,
          ]
        : []),
      ...cameras.map((camera, index) =>
        cameraBlock(paper, camera, {
          colors: cameraColors,
          title: tint(`camera ${camera.letter}`),
          heading: index === 0 && heading(t('dailyReport.paper.cameras', 'Cameras')),
        }),
      ),
      ...soundBlock(paper, session.sound, session.soundCards, {
        ...heading(t('dailyReport.sound', 'Sound')),
        ...tint('sound'),
      }),
      ...(notes
        ? [
            {
              stack: [
                rule(colors.text, 0.75, [0, 2, 0, 6]),
                heading(t('dailyReport.notes', 'Notes')),
                { text: pdfRuns(notes), lineHeight: 1.3, ...tint('notes') },
              ],
              unbreakable: notes.length <= longestTogether,
            },
          ]
        : []),
    ],
  })
  // Uses the date as stored, not the localised one, and skips parts that are empty.
  const title = [projectName || t('dailyReport.paper.untitled', 'Untitled'), session.date, kind]
  // The definition is spread first so that the title and footer here win, while other entries of
  // its info are kept.
  return {
    ...definition,
    info: { ...definition.info, title: title.filter(Boolean).join(' — ') },
    // The day that it is about, not that of its making.
    footer: paperFooter(paper, [projectName, kind, mark || date]),
  }
}

const shootingDayReport: PdfDocument<ShootingDayReportData> = { build: buildShootingDayReportDocDefinition }
export default shootingDayReport
