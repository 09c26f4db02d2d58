/*
 * Turns the lists of one collected shooting day into blocks of pdfmake content, mostly tables made
 * by sheetTable. Each builder takes the day and the paper and returns an array, which is empty
 * when there is nothing to print, so a caller can spread the results without leaving a bare
 * heading. The builders only read the day and share no state, so none depends on another having
 * run. Where a time may fall after midnight, the builder hands the whole day to timeWithDay, which
 * needs more than the time itself.
 */
import type { Content } from 'pdfmake/interfaces'
import type { CallSheetDay } from '@/data/call-sheets'
import { breakdownLabel, callLabel, crewName } from '@/data/call-sheets'
import type { PaperScene } from '@/data/call-sheets/callSheetDay'
import { callLink } from '@/shared/utils/phoneLinks'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { bold, ink, orDash, section, sectionHeader, sheetTable, small, timeWithDay } from './pieces'

/**
 * Sets the contacts side by side in columns of equal width. On a redacted sheet the mark replaces
 * the number and the link is dropped too, because a link would still carry the number inside the
 * PDF. The mark also stands where a contact has no phone, so the paper does not show who has one.
 */
export function buildKeyContactsSection({ keyContacts, isRedacted }: CallSheetDay, paper: Paper): Content[] {
  if (!keyContacts.length) return []
  const { t, colors } = paper
  return [
    section(paper, t('callSheet.pdf.keyContacts', 'Key contacts'), {
      columnGap: 10,
      columns: keyContacts.map(({ name, role, phone }) => ({
        width: '*',
        stack: [
          { text: pdfRuns(crewName(name, t), {}, 18), bold: true, fontSize: 10 },
          { text: pdfRuns(role, {}, 18), color: colors.muted },
          {
            text: isRedacted ? '[REDACTED]' : orDash(phone),
            fontSize: 10,
            color: ink.phone,
            margin: [0, 1, 0, 0],
            ...(phone && !isRedacted && { link: callLink(phone) }),
          },
        ],
      })),
    }),
  ]
}

/** A scene without a length still has its place in the schedule. */
const timeOf = ({ totalMins, span, estStart, estEnd }: PaperScene): string =>
  (estStart && (totalMins > 0 ? `${estStart} – ${estEnd}` : span && estStart)) || '—'

/**
 * The estimated time comes from timeOf. A scene of 30 minutes from 09:00 reads "09:00 – 09:30";
 * one without minutes shows only its start, provided it has a span; without a start there is a
 * dash.
 */
export function buildScenesSection({ scenes }: CallSheetDay, paper: Paper): Content[] {
  if (!scenes.length) return []
  const { t } = paper
  // The cells of each row follow the order of the titles, so a column has to be added or moved in
  // both lists. The scene number "unassigned" is a marker in the data and prints as a dash.
  // Minutes are rounded for the paper, so 12.5 reads "13 min", and a length of zero becomes a
  // dash.
  return [
    sheetTable(
      paper,
      t('callSheet.pdf.scenes', 'Scenes'),
      [
        { title: t('callSheet.pdf.sceneNumber', 'No.'), width: 'auto' },
        { title: t('callSheet.pdf.sceneHeading', 'Scene'), width: '*' },
        { title: t('callSheet.pdf.shots', 'Shots'), width: 'auto', align: 'center' },
        { title: t('callSheet.pdf.estTime', 'Est. time'), width: 'auto' },
        { title: t('callSheet.pdf.duration', 'Duration'), width: 'auto', align: 'center' },
        { title: t('callSheet.pdf.place', 'Location'), width: 'auto' },
        { title: t('callSheet.pdf.cast', 'Cast'), width: 82 },
      ],
      scenes.map((scene) => [
        bold(scene.sceneNumber === 'unassigned' ? '—' : orDash(scene.sceneNumber)),
        orDash(scene.heading),
        String(scene.shotCount),
        {
          text: timeOf(scene),
          noWrap: true,
        },
        scene.totalMins > 0 ? `${Math.round(scene.totalMins)} min` : '—',
        { text: pdfRuns(orDash(scene.location), {}, 16) },
        orDash(scene.castNames.join(', ')),
      ]),
    ),
  ]
}

/**
 * Pickup, make-up and set times each pass through timeWithDay first and orDash last. With a call
 * at 14:00 and a wrap at 01:30, an actor on set at 00:45 is thus marked with the following day,
 * while make-up at 23:15 is not.
 */
export function buildCastSection(day: CallSheetDay, paper: Paper): Content[] {
  const { cast } = day
  if (!cast.length) return []
  const { t } = paper
  return [
    sheetTable(
      paper,
      t('callSheet.pdf.cast', 'Cast'),
      [
        { title: t('callSheet.pdf.castNumber', 'No.'), width: 14 },
        { title: t('callSheet.pdf.character', 'Character'), width: 78 },
        { title: t('callSheet.pdf.actor', 'Actor'), width: 80 },
        { title: t('callSheet.pdf.pickupShort', 'Pickup'), width: 34 },
        { title: t('callSheet.pdf.makeUp', 'Make-up'), width: 34 },
        { title: t('callSheet.pdf.onSet', 'On set'), width: 28 },
        { title: t('callSheet.pdf.notes', 'Notes'), width: '*' },
      ],
      cast.map(({ number, name, actor, pickupTime, makeUpTime, onSetTime, notes }) => [
        bold(number),
        orDash(name),
        orDash(actor),
        orDash(timeWithDay(pickupTime, day, paper)),
        orDash(timeWithDay(makeUpTime, day, paper)),
        bold(orDash(timeWithDay(onSetTime, day, paper))),
        small(paper, notes),
      ]),
    ),
  ]
}

export function buildDepartmentCallTimesSection(day: CallSheetDay, paper: Paper): Content[] {
  const { departmentCalls } = day
  if (!departmentCalls.length) return []
  const { t } = paper
  // callLabel gets the complete list besides the call itself, so a row's label must be made from
  // the unfiltered departmentCalls.
  return [
    sheetTable(
      paper,
      t('callSheet.pdf.departmentCallTimes', 'Department call times'),
      [
        { title: t('callSheet.pdf.deptRole', 'Department / Role'), width: '*' },
        { title: t('callSheet.pdf.pickup', 'Pickup'), width: 'auto' },
        { title: t('callSheet.pdf.callTime', 'Call time'), width: 'auto' },
      ],
      departmentCalls.map((call) => [
        orDash(callLabel(call, departmentCalls, t)),
        orDash(timeWithDay(call.pickupTime, day, paper)),
        bold(orDash(timeWithDay(call.callTime, day, paper))),
      ]),
    ),
  ]
}

export function buildBreakdownSection({ breakdown }: CallSheetDay, paper: Paper): Content[] {
  if (!breakdown.length) return []
  const { t } = paper
  // Scene numbers follow an element in brackets: a boat needed in scenes 4 and 7 reads "Boat (4,
  // 7)". An element without scenes prints its name alone, without empty brackets.
  return [
    sheetTable(
      paper,
      t('callSheet.pdf.breakdown', 'Breakdown / special requirements'),
      [
        { title: t('callSheet.pdf.breakdownCategory', 'Category'), width: 'auto' },
        { title: t('callSheet.pdf.breakdownElements', 'Elements'), width: '*' },
      ],
      breakdown.map(({ category, elements }) => [
        bold(breakdownLabel(category, t)),
        elements
          .map(({ name, scenes }) => (scenes.length ? `${name} (${scenes.join(', ')})` : name))
          .join(', '),
      ]),
    ),
  ]
}

export function buildEpisodesSection({ episodes }: CallSheetDay, paper: Paper): Content[] {
  // The number is compared with undefined and the empty string instead of being tested for truth,
  // so an episode 0 still prints as "E0". Number and name are joined by a dot only if both exist,
  // as in "E3 · Flood", and an episode with neither drops out.
  const names = episodes
    .map(({ number, name }) =>
      [number === undefined || number === '' ? '' : `E${number}`, name].filter(Boolean).join(' · '),
    )
    .filter(Boolean)
  // The check looks at the finished names, not at the episodes: a list of nothing but blank
  // episodes would otherwise leave a heading over an empty line.
  if (!names.length) return []
  return [
    sectionHeader(paper, paper.t('callSheet.pdf.episodes', 'Episodes'), undefined, [0, 12, 0, 4]),
    { text: pdfRuns(names.join(',  ')), fontSize: 10, color: paper.colors.muted, margin: [0, 0, 0, 8] },
  ]
}

export function buildExtrasSection(day: CallSheetDay, paper: Paper): Content[] {
  const { extras } = day
  if (!extras.length) return []
  const { t } = paper
  // A row in the list stands for at least one person, so a count of 0 or a missing one prints as
  // 1.
  return [
    sheetTable(
      paper,
      t('callSheet.pdf.extras', 'Extras / background'),
      [
        { title: t('callSheet.pdf.extrasDescription', 'Description'), width: '*' },
        { title: t('callSheet.pdf.extrasCount', 'Count'), width: 'auto', align: 'center' },
        { title: t('callSheet.pdf.callTime', 'Call time'), width: 'auto' },
        { title: t('callSheet.pdf.notes', 'Notes'), width: '*' },
      ],
      extras.map(({ description, count, callTime, notes }) => [
        orDash(description),
        String(count || 1),
        bold(orDash(timeWithDay(callTime, day, paper))),
        small(paper, notes),
      ]),
    ),
  ]
}
