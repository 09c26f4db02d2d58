/*
 * Turns one call sheet day into pdfmake content for location, hotel and catering, diets and
 * drives. Each exported builder takes the day and the paper, picks its own fields and returns a
 * list of nodes that the caller can spread into a document. An empty list means that the section
 * is not printed; only the logistics builder returns a node in every case. Wording comes from the
 * paper's translator with an English fallback, and shared looks come from the pieces module. The
 * builders share no state, so the order in which they are called matters only for the order on the
 * page.
 */
import type { Content } from 'pdfmake/interfaces'
import type { CallSheetDay } from '@/data/call-sheets'
import { dietaryLabel } from '@/data/dietary'
import { GREY_44 } from '@/shared/utils/pdfColors'
import { paperCaption } from '../paper'
import type { Paper } from '../pdfDocument'
import { pdfRuns } from '../pdfText'
import { bold, ink, orDash, section, sectionHeader, sheetTable, small, timeWithDay } from './pieces'

/**
 * One of four columns, each a quarter of the row wide. A value that is missing or holds only
 * spaces prints as TBA, so the column never looks empty. The color key is spread in only when a
 * color is given, so the other columns keep the document's own color.
 */
const oneFourth = (paper: Paper, label: string, value: string | undefined, color?: string) => ({
  width: '25%',
  stack: [
    paperCaption(paper, label),
    {
      text: pdfRuns(value?.trim() || paper.t('callSheet.pdf.tba', 'TBA'), {}, 20),
      bold: true,
      ...(color && { color }),
    },
  ],
})

/** Always printed: an open question about the hospital has to show. */
export function buildLogisticsSection({ logistics, locationDetails }: CallSheetDay, paper: Paper): Content[] {
  const { t } = paper
  const { basecamp, parking, hospital, policeStation } = logistics
  // Pairs of label and text, printed in this order. The filter drops a pair whose text is missing
  // or blank, so no label stands without an answer here, unlike in the four columns above, where
  // the gap itself is the message.
  const details = [
    [t('callSheet.pdf.parkingDirections', 'Parking directions'), locationDetails?.parkingDirections],
    [t('callSheet.pdf.hmuBase', 'Hair/make-up/costume base'), locationDetails?.hmuBase],
    [t('callSheet.pdf.powerNotes', 'Power supply'), locationDetails?.powerNotes],
    [t('callSheet.pdf.logisticsNotes', 'Logistics notes'), locationDetails?.logisticsNotes],
    [t('callSheet.pdf.accessNotes', 'Way in'), locationDetails?.accessNotes],
    [t('callSheet.pdf.locationContact', 'Contact there'), locationDetails?.contact],
  ].filter(([, value]) => value?.trim())
  // The sketch is optional. It is scaled to fit a box of 500 by 300 points with its proportions
  // kept, and it belongs to the same unbreakable section as the columns, so it counts towards the
  // height that has to fit on one page.
  const sketch = locationDetails?.sketchDataUrl
  return [
    section(
      paper,
      t('callSheet.pdf.locationLogistics', 'Location and logistics'),
      {
        columnGap: 10,
        columns: [
          oneFourth(paper, t('callSheet.pdf.basecamp', 'Basecamp'), basecamp),
          oneFourth(paper, t('callSheet.pdf.parking', 'Parking'), parking),
          oneFourth(paper, t('callSheet.pdf.nearestHospital', 'Nearest hospital'), hospital, ink.alarm),
          oneFourth(paper, t('callSheet.pdf.policeStation', 'Police'), policeStation),
        ],
      },
      ...(details.length
        ? [
            {
              margin: [0, 5, 0, 0],
              stack: details.map(([label = '', value]) => ({
                text: [{ text: `${label}: `, color: paper.colors.muted }, ...pdfRuns(value)],
                fontSize: 8,
              })),
            } as Content,
          ]
        : []),
      ...(sketch
        ? [{ image: sketch, fit: [500, 300], alignment: 'center', margin: [0, 8, 0, 4] } as Content]
        : []),
    ),
  ]
}

export function buildLocationNotesSection({ locationNotes }: CallSheetDay, paper: Paper): Content[] {
  const { t } = paper
  // The keys do double duty: they name the fields read from each note, and their order is the
  // order of printing. A new field needs its label here and nothing else. Keep notes last, because
  // it is the one field printed without a line break after it.
  const labels = {
    extras: t('callSheet.pdf.locationNotesExtras', 'Extras'),
    police: t('callSheet.pdf.locationNotesPolice', 'Police'),
    toilets: t('callSheet.pdf.locationNotesToilets', 'Toilets'),
    power: t('callSheet.pdf.locationNotesPower', 'Power'),
    hospital: t('callSheet.pdf.locationNotesHospital', 'Hospital'),
    parking: t('callSheet.pdf.locationNotesParking', 'Parking'),
    catering: t('callSheet.pdf.locationNotesCatering', 'Catering'),
    notes: t('callSheet.pdf.notes', 'Notes'),
  }
  // Object.keys is typed as plain strings, so the cast gives back the exact keys that index both
  // the labels and a note.
  const fields = Object.keys(labels) as (keyof typeof labels)[]
  // A name or a single filled field is enough to keep a note. One with only parking "Yard 2"
  // prints under "(Unnamed Location)" as "Parking: Yard 2"; one with neither name nor field is
  // dropped, and if none remain the title goes too.
  const filled = locationNotes.filter((note) => note.locationName || fields.some((field) => note[field]))
  if (!filled.length) return []
  return [
    sectionHeader(paper, t('callSheet.pdf.locationNotesTitle', 'Location notes')),
    ...filled.map(
      (note): Content => ({
        unbreakable: true,
        stack: [
          {
            text: pdfRuns(note.locationName || t('callSheet.pdf.unnamedLocation', '(Unnamed Location)')),
            bold: true,
            fontSize: 11,
            color: '#1e40af',
            margin: [0, 4, 0, 3],
          },
          {
            margin: [0, 0, 0, 6],
            text: fields
              .filter((field) => note[field])
              .flatMap((field) => [
                { text: `${labels[field]}: `, bold: true },
                ...pdfRuns(`${note[field]}${field === 'notes' ? '' : '\n'}`),
              ]),
          },
        ],
      }),
    ),
  ]
}

/** A phone alone is no hotel. */
export function buildHotelCateringSection({ hotel, catering }: CallSheetDay, paper: Paper): Content[] {
  const { t } = paper
  const { name, address, phone, departmentRooms } = hotel
  const { lunchLocation, budget, notes } = catering
  const content: Content[] = []
  // The node is already built when this is called, so a missing phone does produce a node reading
  // "Tel.: undefined". It is the test on the raw text that keeps it off the page, so pass the bare
  // value as the first argument, not the composed one.
  const add = (text: string | undefined, node: Content) => {
    if (text?.trim()) content.push(node)
  }
  // The phone is left out of this condition on purpose of the rule above: with a name, an address
  // or rooms it is printed, by itself it opens no section.
  if (name || address || departmentRooms) {
    content.push(sectionHeader(paper, t('callSheet.pdf.teamHotel', 'Team hotel')))
    add(name, bold(name))
    add(address, { text: pdfRuns(address) })
    add(phone, { text: pdfRuns(`${t('callSheet.pdf.phone', 'Tel.')}: ${phone}`) })
    add(departmentRooms, small(paper, departmentRooms))
  }
  if (lunchLocation || budget || notes) {
    content.push(sectionHeader(paper, t('callSheet.pdf.catering', 'Catering / lunch')))
    // Empty parts are removed before joining, so the dash appears only between two values:
    // "Canteen" and "12 per head" give "Canteen — 12 per head", while "Canteen" alone stays as it
    // is. With notes only, the line is empty and add skips it.
    const line = [lunchLocation, budget].filter(Boolean).join(' — ')
    add(line, { text: pdfRuns(line) })
    add(notes, small(paper, notes))
  }
  return content
}

/** Diets are counted without names; whoever cooks has to know who has an allergy. */
export function buildDietarySection({ dietary, foodToAskFor }: CallSheetDay, paper: Paper): Content[] {
  const { t } = paper
  // Without dietary data the whole section is skipped, including the names still to ask.
  if (!dietary) return []
  // One entry in any of the four lists is enough. With only names still to ask, the section prints
  // its title and that one line.
  if (![dietary.diets, dietary.allergies, dietary.notes, foodToAskFor].some(({ length }) => length)) return []
  // Each diet becomes its label and a number, such as "Vegan: 3"; they later share one line,
  // parted by dots.
  const diets = dietary.diets.map(({ key, count }) => `${dietaryLabel(key, 'diet', t)}: ${count}`)
  return [
    sectionHeader(paper, t('callSheet.pdf.dietary', 'Dietary requirements')),
    diets.length ? { text: pdfRuns(diets.join('   ·   ')) } : '',
    ...(dietary.allergies.length
      ? [
          {
            text: t('callSheet.pdf.allergies', 'Allergies / intolerances'),
            bold: true,
            margin: [0, 4, 0, 2],
          } as Content,
          ...dietary.allergies.map(
            ({ key, count, names }): Content => ({
              text: pdfRuns(
                `${dietaryLabel(key, 'allergy', t)} (${count})${names.length ? ` — ${names.join(', ')}` : ''}`,
              ),
            }),
          ),
        ]
      : []),
    ...dietary.notes.map(
      ({ name, note }): Content => ({
        text: pdfRuns(name ? `${name}: ${note}` : note),
        color: GREY_44,
      }),
    ),
    foodToAskFor.length
      ? {
          text: pdfRuns(
            t('callSheet.pdf.foodToAskFor', 'Still to ask: {names}', { names: foodToAskFor.join(', ') }),
          ),
        }
      : '',
  ]
}

export function buildDriveScheduleSection(day: CallSheetDay, paper: Paper): Content[] {
  const { drives } = day
  // Leaves early so that no table is printed with a head and no rows.
  if (!drives.length) return []
  const { t } = paper
  // Joins time and place of one end of a drive. On a Sunday sheet, a time of 00:30 that counts as
  // after midnight gives "00:30 Mon — Studio". If only one part is known it stands without the
  // dash between; if both are missing the join yields an empty string, which orDash turns into a
  // single dash.
  const stop = (time?: string, place?: string) =>
    orDash([timeWithDay(time, day, paper), place].filter(Boolean).join(' — '))
  return [
    sheetTable(
      paper,
      t('callSheet.pdf.driveSchedule', 'Drive schedule'),
      [
        { title: t('callSheet.pdf.vehicle', 'Vehicle'), width: 'auto' },
        { title: t('callSheet.pdf.driverLabel', 'Driver'), width: 'auto' },
        { title: t('callSheet.pdf.passengersLabel', 'Passengers'), width: '*' },
        { title: t('callSheet.pdf.departure', 'Departure'), width: 'auto' },
        { title: t('callSheet.pdf.arrival', 'Arrival'), width: 'auto' },
      ],
      drives.map((drive) => [
        bold(orDash(drive.vehicle)),
        orDash(drive.driver),
        orDash(drive.passengers),
        stop(drive.departureTime, drive.departureLocation),
        stop(drive.arrivalTime, drive.arrivalLocation),
      ]),
    ),
  ]
}
