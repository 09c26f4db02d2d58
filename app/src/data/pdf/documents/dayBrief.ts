/*
 * Condenses a shoot day into a short paper: the call and the first place on top, then a list of
 * notes and warnings, then tables for the timeline, the places, the hotels and the contacts. All
 * four tables go through one local helper, which leaves out a table that has no rows. The weather
 * is kept apart from the brief and joined to each place by its id.
 */
import type { Content } from 'pdfmake/interfaces'
import type { BriefWarning } from '@/data/day-briefs'
import { warningText } from '@/data/day-briefs'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface DayBriefData {
  /**
   * Used as the title only if the brief has none of its own.
   */
  project: string
  brief: ShootDayBrief
  warnings: BriefWarning[]
  /** The weather of each place, by the id of the place. */
  weather: Record<string, string>
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    dayBrief: DayBriefData
  }
}

/** One page for the pocket: when, where, what to bring, whom to ring. */
const dayBrief: PdfDocument<DayBriefData> = {
  build: ({ project, brief, warnings, weather }, paper) => {
    const { t, locale } = paper
    const kind = t('callSheets.brief.one', 'Day brief')
    const { locations, timeline, hotels, contacts, customInfos } = brief
    // The order is by urgency: important notes, then warnings, then the other notes. A note
    // without text is dropped at the end, so it leaves no empty bullet, and if nothing remains the
    // whole list is left out.
    const important = [
      ...customInfos.filter((note) => note.important).map(({ text }) => text ?? ''),
      ...warnings.map((warning) => warningText(warning, t)),
      ...customInfos.filter((note) => !note.important).map(({ text }) => text ?? ''),
    ].filter(Boolean)
    // The first column is bold and 90 points wide, and the others share the rest equally.
    // Returning an array lets the caller spread the result, so an empty table takes its header
    // with it. A missing cell prints as empty text.
    const table = (
      titles: readonly string[],
      rows: readonly (readonly (string | undefined)[])[],
    ): Content[] =>
      rows.length
        ? [
            paperTable(
              paper,
              titles.map((title, index) => ({ title, width: index ? '*' : 90 })),
              rows.map((row) => row.map((cell, index) => ({ text: pdfRuns(cell ?? ''), bold: !index }))),
            ),
          ]
        : []
    // Both labels are shared by the tables of the places and the hotels.
    const parking = t('callSheets.brief.parking', 'Parking')
    const address = t('callSheets.brief.address', 'Address')
    // The day is given as both start and end, since the formatter takes a period. A dash marks a
    // call that is not set, and the first place goes by its name, then its address, then a dash. A
    // place with no entry in weather keeps its row with an empty cell.
    return paperDocument(paper, {
      kind,
      title: brief.title || project,
      subtitle: formatPeriodInWords(brief.date, brief.date, locale),
      content: [
        ...paperFacts(
          paper,
          [
            { label: t('callSheets.brief.crewCall', 'Call'), values: [brief.crewCall || '–'] },
            {
              label: t('callSheets.brief.firstPlace', 'First place'),
              values: [locations[0]?.name || locations[0]?.address || '–'],
            },
          ],
          16,
        ),
        ...(important.length
          ? [{ ul: important.map((text) => ({ text: pdfRuns(text) })), margin: [0, 0, 0, 10] } as Content]
          : []),
        ...table(
          [t('callSheets.brief.timeline', 'Timeline'), '', t('callSheets.brief.place', 'Place')],
          timeline.map(({ time, label, locationName }) => [time, label, locationName]),
        ),
        ...table(
          [
            t('callSheets.brief.locations', 'Places'),
            address,
            parking,
            t('callSheets.brief.weather', 'Weather'),
          ],
          locations.map((place) => [place.name, place.address, place.parking, weather[place.id]]),
        ),
        ...table(
          [
            t('callSheets.brief.hotels', 'Hotels'),
            address,
            parking,
            t('callSheets.brief.breakfastTitle', 'Breakfast'),
          ],
          hotels.map((hotel) => [hotel.name, hotel.address, hotel.parking, hotel.breakfastStart]),
        ),
        ...table(
          [
            t('callSheets.brief.contacts', 'Key contacts'),
            t('callSheets.brief.role', 'Role'),
            t('callSheets.brief.phone', 'Phone'),
          ],
          contacts.map(({ name, role, phone }) => [name, role, phone]),
        ),
      ],
    })
  },
}
export default dayBrief
