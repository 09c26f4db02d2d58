import type { Content, ContentSection, DynamicContent } from 'pdfmake/interfaces'
import type { CallSheetDay, ComingDay } from '@/data/call-sheets'
import { buildCrewSection, crewLevel } from '../call-sheet/crewSection'
import {
  buildBreakdownSection,
  buildCastSection,
  buildDepartmentCallTimesSection,
  buildEpisodesSection,
  buildExtrasSection,
  buildKeyContactsSection,
  buildScenesSection,
} from '../call-sheet/daySections'
import {
  buildCallSheetHeader,
  buildPlaceSection,
  buildProductionInfoBlock,
  callLine,
  dayCountOf,
  longDate,
  preliminaryText,
  titleOf,
} from '../call-sheet/headSections'
import {
  buildDietarySection,
  buildDriveScheduleSection,
  buildHotelCateringSection,
  buildLocationNotesSection,
  buildLogisticsSection,
} from '../call-sheet/logisticsSections'
import { buildNextDaysSection } from '../call-sheet/nextDaysSection'
import {
  buildDayGearSection,
  buildDocumentsSection,
  buildEquipmentSummarySection,
  buildNotesSection,
  buildSafetyAssessmentSection,
  buildSpecialNotesSection,
  buildTechSpecsSection,
  buildWarnings,
} from '../call-sheet/noteSections'
import { sideBySide } from '../call-sheet/pieces'
import { paperFooter, paperPage, rule } from '../paper'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface CallSheetData {
  /** The days of the sheet; each begins its own page. */
  days: CallSheetDay[]
  hasWeather: boolean
  /** The shooting days after these, as they are planned by now. */
  nextDays?: readonly ComingDay[]
  /** How many sketches stand nowhere on the paper, since this device lacks their pictures. */
  missing?: number
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    callSheet: CallSheetData
  }
}

/** How far down a later page a long list of the crew still begins on it; else it has the next one. */
const crewAtMost = 0.4

const margins: [number, number, number, number] = [40, 52, 40, 48]

/** Page one answers when, where, which hospital and whom to ring. The crew comes last: no short block is left behind. */
const contentOf = (day: CallSheetDay, paper: Paper, includeWeather: boolean): Content[] => [
  ...buildCallSheetHeader(day, paper),
  ...buildPlaceSection(day, paper),
  buildProductionInfoBlock(day, paper, { includeWeather }),
  ...buildWarnings(day, paper),
  ...buildLogisticsSection(day, paper),
  ...buildKeyContactsSection(day, paper),
  ...buildScenesSection(day, paper),
  ...buildCastSection(day, paper),
  ...sideBySide([
    { width: 200, stack: buildDepartmentCallTimesSection(day, paper) },
    {
      width: '*',
      stack: [
        ...buildBreakdownSection(day, paper),
        ...buildEpisodesSection(day, paper),
        ...buildExtrasSection(day, paper),
      ],
    },
  ]),
  ...buildSafetyAssessmentSection(day, paper),
  ...buildNotesSection(day, paper),
  ...buildSpecialNotesSection(day, paper),
  ...buildLocationNotesSection(day, paper),
  ...buildDocumentsSection(day, paper),
  ...buildDriveScheduleSection(day, paper),
  {
    unbreakable: true,
    stack: sideBySide([
      { width: 210, stack: buildTechSpecsSection(day, paper) },
      {
        width: '*',
        stack: [...buildHotelCateringSection(day, paper), ...buildDietarySection(day, paper)],
      },
      { width: 90, stack: buildEquipmentSummarySection(day, paper) },
    ]),
  },
  ...buildDayGearSection(day, paper),
  ...buildCrewSection(day, paper),
]

/** The head of every page of a day but its first: a page that got lost still says whose it is and when to come. */
function runningHead(day: CallSheetDay, paper: Paper): DynamicContent {
  const { colors } = paper
  const rest = [titleOf(day, paper), preliminaryText(day, paper), dayCountOf(day, paper)]
    .filter(Boolean)
    .join(' · ')
  const call = callLine(day, paper)
  let firstPage = Number.POSITIVE_INFINITY
  return (page) => {
    firstPage = Math.min(firstPage, page)
    if (page === firstPage) return null
    return {
      margin: [40, 26, 40, 0],
      fontSize: 8,
      color: colors.muted,
      stack: [
        {
          columns: [
            {
              width: '*',
              text: [...pdfRuns(day.project.name, { bold: true, color: colors.text }), ` · ${rest}`],
            },
            { width: 'auto', text: call, bold: true, color: colors.text },
          ],
        },
        rule(colors.faintLine, 0.5, [0, 4, 0, 0]),
      ],
    }
  }
}

const callSheet: PdfDocument<CallSheetData> = {
  build: ({ days, hasWeather, nextDays = [] }, paper) => {
    const [first, ...others] = days
    if (!first) throw new Error('A call sheet needs a day')
    const title = titleOf(first, paper)
    const date = days.length > 1 ? '' : longDate(first.date, paper.locale)
    return {
      ...paperPage(paper, `${first.project.name} – ${title}`),
      pageMargins: margins,
      header: runningHead(first, paper),
      footer: paperFooter(paper, [first.project.name, title, date]),
      pageBreakBefore: ({ headlineLevel, startPosition }) =>
        headlineLevel === crewLevel &&
        (startPosition.pageNumber === 1 || startPosition.verticalRatio > crewAtMost),
      content: [
        ...contentOf(first, paper, hasWeather),
        ...(others.length ? [] : buildNextDaysSection(nextDays, paper)),
        ...others.map(
          (day): ContentSection => ({
            section: [
              ...contentOf(day, paper, hasWeather),
              ...(day === others.at(-1) ? buildNextDaysSection(nextDays, paper) : []),
            ],
            header: runningHead(day, paper),
          }),
        ),
      ],
    }
  },
}
export default callSheet
