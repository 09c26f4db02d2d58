import type { Column, ContentColumns } from 'pdfmake/interfaces'
import { whereIs } from '@/data/location'
import { type LocationField, labelOf, locationSections, overviewFields } from '@/data/preproduction/locations'
import type { Translate } from '@/i18n'
import type { ShootLocation } from '../../records/project-sections/productionHub'
import { paperDocument } from '../paper'
import type { PdfDocument } from '../pdfDocument'

export interface ReportedLocation {
  isSet: boolean
  /** Completed by what a set shares with its master. */
  location: ShootLocation
  status: string
  master?: string
  /** Map and photos as data addresses; photos that can't be read are left out. */
  map?: string
  photos: { image: string; caption?: string }[]
  scenes: string[]
}

export interface LocationReportData {
  project: string
  locations: ReportedLocation[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    locationReport: LocationReportData
  }
}

type Block = Exclude<Parameters<typeof paperDocument>[1]['content'], string>[number]

interface Row {
  label: string
  value: string
  isLong: boolean
}

const rowsOf = (location: ShootLocation, fields: readonly LocationField[], t: Translate): Row[] =>
  fields.flatMap((field) => {
    const value = location[field.key]?.trim()
    return value ? { label: labelOf(field, t), value, isLong: field.type === 'textarea' } : []
  })

/** A longer text may go over to the next page. */
const mostLettersTogether = 700

/** Short values stand in pairs, long ones alone. */
function pairs(rows: readonly Row[]): Block[] {
  const cell = ({ label, value }: Row): Column => ({
    width: '*',
    stack: [
      { text: label, fontSize: 7, color: '#667085' },
      { text: value, fontSize: 9 },
    ],
  })
  const blocks: Block[] = []
  let waiting: Row | null = null
  const write = (...beside: (Row | null)[]) =>
    blocks.push({
      columns: beside.map((row) => (row ? cell(row) : { text: '', width: '*' })),
      columnGap: 16,
      margin: [0, 0, 0, 6],
      unbreakable: beside.every((row) => !row || row.value.length <= mostLettersTogether),
    } as ContentColumns)
  for (const row of rows) {
    if (row.isLong) {
      if (waiting) write(waiting, null)
      waiting = null
      write(row)
    } else if (waiting) {
      write(waiting, row)
      waiting = null
    } else waiting = row
  }
  if (waiting) write(waiting, null)
  return blocks
}

const photoRows = (photos: ReportedLocation['photos']): Block[] => {
  const rows: Block[] = []
  for (let index = 0; index < photos.length; index += 2) {
    rows.push({
      columns: [0, 1].map((step) => {
        const photo = photos[index + step]
        return photo
          ? {
              width: '*',
              stack: [
                { image: photo.image, fit: [249, 180] as [number, number] },
                { text: photo.caption ?? '', fontSize: 8, color: '#667085', margin: [0, 2, 0, 0] },
              ],
            }
          : { text: '', width: '*' }
      }),
      columnGap: 16,
      margin: [0, 0, 0, 8],
      unbreakable: true,
    } as Block)
  }
  return rows
}

export function buildLocationReportBlocks(
  { isSet, location, status, master, map, photos, scenes }: ReportedLocation,
  t: Translate,
): Block[] {
  const summary = [
    master && t('locations.setOf', 'Set of {name}', { name: master }),
    location.intExt,
    location.dayNight,
  ]
  const line = [summary.filter(Boolean).join(', '), status].filter(Boolean).join('   •   ')
  const overview = rowsOf(location, overviewFields, t)
  const where = whereIs(location)
  if (scenes.length)
    overview.push({ label: t('locations.scenes', 'Linked scenes'), value: scenes.join(', '), isLong: true })
  return [
    {
      text: location.name || t('locations.untitled', 'Untitled location'),
      fontSize: isSet ? 12 : 16,
      bold: true,
      margin: [0, isSet ? 10 : 0, 0, 2],
      headlineLevel: 1,
    },
    ...(line ? [{ text: line, fontSize: 9 }] : []),
    ...(where
      ? [{ text: where, fontSize: 10, margin: [0, 0, 0, 6] as [number, number, number, number] }]
      : []),
    ...(map
      ? [
          {
            image: map,
            fit: [510, 260] as [number, number],
            margin: [0, 4, 0, 8] as [number, number, number, number],
          },
        ]
      : []),
    ...photoRows(photos),
    ...pairs(overview),
    ...locationSections.flatMap((section): Block[] => {
      const rows = rowsOf(location, section.fields, t)
      return rows.length
        ? [
            { text: labelOf(section, t), bold: true, fontSize: 10, margin: [0, 8, 0, 4], headlineLevel: 2 },
            ...pairs(rows),
          ]
        : []
    }),
  ]
}

/** What a recce found out, place by place. */
const locationReport: PdfDocument<LocationReportData> = {
  build: ({ project, locations }, paper) =>
    paperDocument(paper, {
      kind: paper.t('locations.report.title', 'Location Report'),
      title: project,
      content: locations.flatMap((entry, index) => {
        const [head, ...rest] = buildLocationReportBlocks(entry, paper.t)
        // Each place begins a page; its sets follow it.
        return [
          { ...(head as object), ...(index && !entry.isSet && { pageBreak: 'before' }) } as Block,
          ...rest,
        ]
      }),
    }),
}
export default locationReport
