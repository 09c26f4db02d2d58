/*
 * Builds the application state that the landing pictures show. It starts from the shared samples
 * for preproduction and people, then lays owned gear, floor plan objects, working hours, a call
 * sheet and a budget over them. Dates are counted from today, so the state looks current whenever
 * it is built. The language given changes only the language of the call sheet's PDF. Records refer
 * to each other by fixed ids, such as `sheet` for the time entries and their timesheet project, so
 * both ends must change together.
 */
import type { FloorPlanNode } from '../../src/data/records/floorPlanNodes'
import type { OwnedGearItem } from '../../src/data/records/ownedGear'
import type { TimeEntry } from '../../src/data/records/timeEntries'
import type { AppState, GearItem } from '../../src/types'
import { samplePeople } from '../../test/samplePeople'
import { samplePreproduction } from '../../test/samplePreproduction'

/**
 * Serial numbers are separated by single spaces, so none may contain one. The last element
 * overrides fields of the finished item.
 */
const gear: [
  name: string,
  category: string,
  serials: string,
  value: number,
  more?: Partial<OwnedGearItem>,
][] = [
  ['RED KOMODO-X 6K', 'cameras', 'KX-2207', 9400],
  ['Sony FX3', 'cameras', '3301845', 3900, { condition: 'mint' }],
  ['SmallHD Cine 7', 'monitors', 'C7-118 C7-119 C7-204', 2300],
  ['Teradek Bolt 6 LT 750 RX', 'wireless', 'B6-4410 B6-4411', 1900],
  ['Tilta Nucleus-M', 'fiz', 'NM-0931', 1290, { condition: 'fair' }],
  ['V-Mount 98 Wh', 'batteries', 'V98-1 V98-2 V98-3 V98-4', 210],
  ['Quad fast charger, V-Mount', 'batteries', 'QC-77', 890],
  ['Top handle with timecode', 'rigging', 'TH-5', 240],
]

/**
 * The quantity is the number of serials: `C7-118 C7-119 C7-204` makes three monitors. Ids come
 * from the position, so the first item is `own-0`.
 */
const ownedGear: OwnedGearItem[] = gear.map(([label, category_override, serials, value, more], index) => ({
  id: `own-${index}`,
  label,
  category_override,
  quantity: serials.split(' ').length,
  serial_numbers: serials.split(' '),
  replacement_value: value,
  ...more,
}))

const lamp = (name: string, type: string) => ({ baseLight: { name, type }, throw: 160 })
/**
 * These have no ids yet; `landingState` adds them along with the project and the floor plan. The
 * two lights mirror each other: x is −150 and 150, rotation 135 and 360 − 135 = 225.
 */
const things: Pick<FloorPlanNode, 'type' | 'x' | 'y' | 'rotation' | 'label' | 'properties'>[] = [
  { type: 'furniture', x: -130, y: 70, rotation: 0, label: '', properties: { iconType: 'table' } },
  { type: 'actor', x: 40, y: -60, rotation: 0, label: 'Piet', properties: {} },
  { type: 'light', x: -150, y: -110, rotation: 135, label: '', properties: lamp('Soft panel', 'LED panel') },
  { type: 'light', x: 150, y: -110, rotation: 225, label: '', properties: lamp('Fresnel', 'Fresnel') },
]

/** Five long days and a short one, up to yesterday. */
function week(): TimeEntry[] {
  // Call and wrap of each day. A wrap earlier than the call, as in `13:00 00:30`, falls after
  // midnight but stays with the day on which work began. Less the 45 minutes of pause, the first
  // day comes to 10 hours and the last to 5:15.
  const times = ['07:30 18:15', '07:30 19:45', '08:00 18:45', '13:00 00:30', '14:00 01:15', '10:00 16:00']
  return times.map((time, index) => {
    const date = new Date()
    // With six entries, index 0 is six days ago and index 5 is yesterday. `setDate` changes the
    // date in place and crosses month ends by itself, hence a new date for each entry.
    date.setDate(date.getDate() - times.length + index)
    const [callTime, wrapTime] = time.split(' ')
    // The Swedish locale writes a date as year-month-day in local time, where an ISO string would
    // be in UTC and could name the neighbouring day.
    return {
      id: `day-${index}`,
      timesheetProjectId: 'sheet',
      date: date.toLocaleDateString('sv'),
      callTime,
      wrapTime,
      pauseMinutes: 45,
    }
  })
}

/** Own gear is on this job. */
const linkOwned = (item: GearItem): GearItem => {
  // An item may have more text after the label, and the first label that fits wins. Every name
  // starts with an empty string, so a missing label is replaced by a dash to keep it from matching
  // everything.
  const own = ownedGear.find(({ label }) => item.name.startsWith(label ?? '-'))
  return own ? { ...item, _ownedGearId: own.id } : item
}

/** A production in the middle of its shoot, with everything that the page about Kelvora shows. */
export function landingState(language: string): Partial<AppState> {
  const state = samplePreproduction()
  // Only the first project is kept. The fields written out below replace those of the sample, and
  // cameras on the plan get entirely new properties, not merged ones.
  const [project] = state.projects ?? []
  if (!project) throw new Error('The sample has no project')
  const people = samplePeople()
  return {
    ...state,
    contacts: people,
    ownedGear,
    floorPlanNodes: [
      ...(state.floorPlanNodes as FloorPlanNode[]).map((node) =>
        node.type === 'camera'
          ? { ...node, properties: { focalLengthMm: 35, sensorWidthMm: 36.7, visionDistance: 190 } }
          : node,
      ),
      ...things.map((thing, index) => ({
        id: `thing-${index}`,
        project_id: project.id,
        floor_plan_id: 'shed',
        ...thing,
      })),
    ],
    timesheetProjects: [
      { id: 'sheet', name: project.name, agreementId: 'tv-ffs-2025', rate: { amount: 480 }, country: 'DE' },
    ],
    timeEntries: week(),
    projects: [
      {
        ...project,
        categories: project.categories.map((category) => ({
          ...category,
          items: category.items.map(linkOwned),
        })),
        crew: people.slice(0, 8).map(({ id, name, role, phone }) => ({ id, name, role, phone })),
        productionHub: {
          shootLocations: [{ id: 'slip', name: 'Old slipway', address: 'Am Außentief 4, 25813 Husum' }],
        },
        callSheets: [
          {
            id: 'sheet',
            title: 'Kaltes Ufer 13',
            date: new Date().toLocaleDateString('sv'),
            pdfLanguage: language,
            header: { producedBy: 'Katja Wiechers', directedBy: 'Jette Lohse', weatherSnippet: '4 °C' },
            schedule: { crewCall: '07:00', lunch: '13:00', wrap: '18:30' },
            logistics: {
              basecamp: 'Am Außentief 2',
              parking: 'Deichweg',
              hospital: 'Klinik Wittsand',
              policeStation: 'Wache Hafen',
            },
          },
        ],
        budget: {
          'rental_house-kranich': 38_400,
          'rental_house-halde': 21_500,
          crew: 142_000,
          catering: 18_200,
          hotel: 26_000,
        },
        billingActuals: {
          'rental_house-kranich': 12_800,
          'rental_house-halde': 7_150,
          crew: 46_300,
          catering: 6_050,
          hotel: 9_100,
        },
      },
    ],
  }
}
