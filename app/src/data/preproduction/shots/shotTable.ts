import type { Character } from '@/data/records/characters'
import type { Episode } from '@/data/records/episodes'
import type { ShotColumn } from '@/data/records/project-sections/shotList'
import type { Scene } from '@/data/records/scenes'
import type { Shot, ShotStatus } from '@/data/records/shots'
import { parseCsv, sniffCsvSeparator } from '@/shared/utils/io/parseCsv'
import { lettersIn } from '@/shared/utils/lettersIn'
import { stableId } from '@/shared/utils/stableId'
import { formatNumber, type NumberFormat } from '../numbering'
import { isInEpisode } from '../scenes'
import { findShotLens, type ShotCamera, type ShotLens } from '../shotGear'

/** Columns that spreadsheets know, by the words above them in English and German. */
const headings = {
  episode: 'episode episodeno episodenumber ep folge folgennummer folgennr',
  scene: 'scene sceneno scenenumber sc scno szene szenennummer szenennr sz sznr bild bildnr bildnummer',
  heading: 'heading slugline sceneheading ueberschrift motiv',
  number:
    'number nummer shot shotno shotnumber setup no nr einstellung einstellungsnummer einst einstnr shotid enr einstellungnr sceneshot szeneshot szeneeinstellung szeneeinst bildeinstellung bildeinst bildshot',
  text: 'text whathappens description action content subject beschreibung inhalt handlung waspassiert aktion shotdescription bildinhalt bildbeschreibung',
  size: 'size shotsize framing groesse einstellungsgroesse shotgroesse shottype eg',
  angle: 'angle cameraangle perspektive winkel',
  movement: 'movement cameramovement move bewegung kamerabewegung bew',
  camera: 'camera cam kamera',
  lens: 'lens focallength objektiv optik brennweite mm',
  cast: 'cast characters actors besetzung rollen darsteller talent personen figuren',
  minutes: 'minutes min duration time estimate esttime estimatedtime dauer zeit minuten drehzeit',
  status: 'status state stand done erledigt gedreht',
  notes:
    'notes note remarks comment notizen bemerkung bemerkungen comments kommentar kommentare anmerkung anmerkungen',
  gear: 'gear equipment grip geraet geraete zubehoer specialequipment technik',
} as const
export type ShotTableColumn = keyof typeof headings
const allColumns = Object.keys(headings) as ShotTableColumn[]
const filmColumns = allColumns.filter((column) => column !== 'episode')
/** The columns of a table that we write: in a series, scenes of different episodes have equal numbers. */
export const shotTableColumns = (isSeries: boolean): readonly ShotTableColumn[] =>
  isSeries ? allColumns : filmColumns

const plain = (text: string) =>
  text
    .toLowerCase()
    .replaceAll('ä', 'ae')
    .replaceAll('ö', 'oe')
    .replaceAll('ü', 'ue')
    .replaceAll('ß', 'ss')
    .replace(/[^a-z0-9]/g, '')
const known = new Map(
  allColumns.flatMap((column) => headings[column].split(' ').map((word) => [word, column] as const)),
)

export type ShotTableRow = Partial<Record<ShotTableColumn, string>> & { own?: Record<string, string> }

export interface ShotTable {
  rows: ShotTableRow[]
  /** Headings that nobody knows: the project may want them as columns of its own. */
  ownColumns: string[]
  isCut: boolean
  /** Shots that were copied or saved in this application, of this or another project. */
  isOwnTable: boolean
}

const maxRows = 5000
/** The film and the director often stand above the headings. */
const mostTitles = 10

/** "Duration (min)" is the duration, too. */
const keyOf = (heading: string) => known.get(plain(heading)) ?? known.get(plain(heading.replace(/\(.*/, '')))

/** "Length (sec)": its unit belongs to each figure. */
const unitOf = (heading: string) =>
  /\((h|hours?|std|stunden|s|secs?|seconds|sek|sekunden)\.?\)/i.exec(heading)?.[1] ?? ''

/** What each column holds. Where two mean the same, such as "Description" and "Subject", the later one keeps its own name. */
const keysOf = (cells: readonly string[]) => {
  const keys = cells.map(keyOf)
  return keys.map((key, index) => (keys.indexOf(key) === index ? key : undefined))
}

/** One known word may stand in any sentence; headings have at least two, or are the only column. */
const isHead = (cells: readonly string[], index: number) =>
  keysOf(cells).filter(Boolean).length >= (index ? 2 : Math.min(2, cells.length))

/** Says after which counter the new shots in the scene of each row are numbered. */
export type ShotsBefore = (rows: readonly ShotTableRow[]) => (row: ShotTableRow) => number

/**
 * Reads shots from a spreadsheet. Without headings each line is a shot: a number in front is its own, and the wordiest
 * column says what happens. New shots are numbered after those that their scene has already.
 */
export function readShotTable(
  text: string,
  shotsBefore: ShotsBefore = () => () => 0,
  format: NumberFormat = 'numeric',
): ShotTable {
  const usual = sniffCsvSeparator(text)
  // Sentences may hold more commas than the table has columns: what has headings is a table.
  const separator = [usual, ';', '\t', ','].find((one) =>
    parseCsv(text, { separator: one, maxRows: mostTitles }).some(isHead),
  )
  const cells = parseCsv(text.slice(0, 5_000_000), { separator: separator ?? usual, maxRows: maxRows + 2 })
  const place = cells.slice(0, mostTitles).findIndex(isHead)
  const hasHeadings = place >= 0
  const first = cells[place] ?? []
  const keys = keysOf(first)
  // In a text without headings, commas belong to the sentences.
  const lines = hasHeadings
    ? cells.slice(place + 1)
    : text.includes('\t')
      ? cells
      : text.split(/\r?\n/).flatMap((line) => (line.trim() ? [[line.trim()]] : []))
  const ownColumns = hasHeadings
    ? [
        ...new Set(
          first.filter((heading, index) => heading.trim() && !keys[index]).map((name) => name.trim()),
        ),
      ]
    : []
  const readBareLine = createBareReader(lines)
  const rows = lines.slice(0, maxRows).map((line): ShotTableRow => {
    if (!hasHeadings) return readBareLine(line)
    const row: ShotTableRow = { own: {} }
    for (const [index, cell] of line.entries()) {
      const value = cell.trim()
      const key = keys[index]
      const name = first[index]?.trim()
      if (!value) continue
      if (key === 'minutes')
        row[key] ||= /^[\d.,]+$/.test(value) ? `${value} ${unitOf(first[index] ?? '')}`.trim() : value
      else if (key) row[key] ||= value
      else if (name && row.own) row.own[name] ||= value
    }
    return row
  })
  const isOwnTable = filmColumns.every((column) => first.includes(column))
  if (!isOwnTable) {
    if (!keys.includes('scene')) splitNumbers(rows)
    fillDown(rows, 'episode')
    fillDown(rows, 'scene')
  }
  const found = rows.filter(({ own = {}, ...row }) => Object.keys(row).length || Object.keys(own).length)
  const numberHeading = hasHeadings ? first[keys.indexOf('number')]?.trim() : bareNumbers
  const keepsNumbers = numberHeading && !isOwnTable && hasOtherNumbers(found, shotsBefore(found), format)
  return {
    rows: keepsNumbers ? found.map((row) => withNumber(row, numberHeading)) : found,
    ownColumns: keepsNumbers ? [numberHeading, ...ownColumns] : ownColumns,
    isCut: lines.length > maxRows,
    isOwnTable,
  }
}

/** What the numbers of a list without headings are called, in any language. */
const bareNumbers = '#'

/** "3", "3A", "12A.2" and the "3." of a numbered list, but not "32mm" */
const bareNumber = /^(?!\d+ ?mm)([a-z]{0,2}\d+[a-z]{0,3}(?:\s?[./-]\s?(?:\d+[a-z]{0,2}|[a-z]{1,2}))?)\.?$/i

/** Reads the lines of a list without headings: what its columns hold shows in all of them. */
function createBareReader(lines: readonly string[][]): (line: readonly string[]) => ShotTableRow {
  const columns = [...Array(Math.max(0, ...lines.map((line) => line.length))).keys()]
  const letters = columns.map((column) => lines.reduce((sum, line) => sum + lettersIn(line[column]), 0))
  const wordiest = letters.indexOf(Math.max(...letters))
  const numberIn = (cell = '') => bareNumber.exec(cell)?.[1]
  // "12  1" and "12  2": before the numbers of shots stands that of their scene, in merged cells only beside the first.
  const scenes = lines.flatMap(([scene]) => scene || [])
  const hasScenes =
    wordiest > 1 &&
    !!lines[0]?.[0] &&
    scenes.every(numberIn) &&
    lines.every(([, number]) => numberIn(number)) &&
    new Set(scenes).size < lines.length
  return (line) => {
    const [scene, number] = hasScenes
      ? line.map(numberIn)
      : [undefined, wordiest ? numberIn(line[0]) : undefined]
    const text = line[wordiest] || line.find((cell) => lettersIn(cell) > 1) || ''
    return { ...(scene && { scene }), ...(number && { number }), text }
  }
}

const inScene = /^([a-z]{0,2}\d+[a-z]{0,3})\s?[./-]\s?(\d+[a-z]{0,2}|[a-z]{1,2})$/i

/** Without a column for scenes, a director's "4/1" or "12A.2" names scene and shot. Among "1", "1.1" and "2" it is a sub-shot. */
function splitNumbers(rows: readonly ShotTableRow[]): void {
  const numbered = rows.flatMap((row) => (row.number ? [{ row, parts: inScene.exec(row.number) }] : []))
  if (!numbered.every(({ parts }) => parts)) return
  for (const { row, parts } of numbered) {
    row.scene = parts?.[1]
    row.number = parts?.[2]
  }
}

const placeOf = ({ episode = '', scene = '' }: ShotTableRow) => `${episode}/${scene}`

/** Cells merged downwards name a scene or episode beside the first of its shots only. In our own tables a shot may have none. */
function fillDown(rows: ShotTableRow[], column: 'episode' | 'scene'): void {
  const isRepeated = (row: ShotTableRow, index: number) =>
    row[column] && row[column] === rows[index - 1]?.[column] && row.episode === rows[index - 1]?.episode
  if (rows.some(isRepeated)) return
  let current = ''
  for (const row of rows) {
    current = row[column] ?? current
    if (current && (row.text || row.number)) row[column] = current
  }
}

/** Numbers follow the order of the shots: those of a director's paper may be others, and worth a column. */
function hasOtherNumbers(
  rows: readonly ShotTableRow[],
  before: (row: ShotTableRow) => number,
  format: NumberFormat,
): boolean {
  const counts = new Map<string, number>()
  return rows.some((row) => {
    const place = placeOf(row)
    const count = (counts.get(place) ?? before(row)) + 1
    counts.set(place, count)
    return row.number && row.number.replace(/^0+(?=\d)/, '') !== formatNumber(count, format)
  })
}

const withNumber = (row: ShotTableRow, column: string): ShotTableRow =>
  row.number ? { ...row, own: { [column]: row.number, ...row.own } } : row

/** "1:30", "1 h 30" and "1.5 h" are an hour and a half, "30 s" half a minute. */
function readMinutes(text = ''): number {
  const plainText = text.trim().toLowerCase().replace(',', '.')
  const [, hours, minutes] =
    /^(\d+):(\d{2})/.exec(plainText) ?? /^([\d.]+)\s*(?:h|std|stunde)[a-z.]*\s*(\d*)/.exec(plainText) ?? []
  if (hours) return Number(hours) * 60 + Number(minutes)
  const count = Number.parseFloat(plainText) || 0
  return /^[\d.]+\s*s/.test(plainText) ? count / 60 : count
}

function readStatus(text = ''): ShotStatus | undefined {
  const word = plain(text)
  if (/^(shot|completed|done|gedreht|erledigt|x|yes|ja|ok)$/.test(word)) return 'completed'
  return /^(omitted|cut|entfaellt|gestrichen)$/.test(word) ? 'omitted' : undefined
}

export interface ShotTableContext {
  cameras: ReadonlyMap<string, ShotCamera>
  lenses: ReadonlyMap<string, ShotLens>
  characters: readonly Character[]
}

export const ownColumnId = (name: string): string => stableId(`shot column ${name.toLowerCase()}`)

const listIn = (text = '') =>
  text
    .split(/[,;/\n]/)
    .map((name) => name.trim())
    .filter(Boolean)

/** "B Cam" is "b". */
const cameraWord = (text: string) => plain(text).replace(/^(cam|camera|kamera)|(cam|camera|kamera)$/g, '')

/** The shot that a row describes, without its place. `unknownCast` are names that the project doesn't have. */
export function shotOfRow(
  row: ShotTableRow,
  { cameras, lenses, characters }: ShotTableContext,
): { fields: Partial<Shot>; unknownCast: string[] } {
  const cameraOf = (text: string) => {
    const word = cameraWord(text)
    return [...cameras.values()].find(
      ({ letter, model }) => word && [plain(letter), plain(model)].includes(word),
    )
  }
  const { camera: cameraText = '' } = row
  const isWholeCamera = !!cameraOf(cameraText)
  const camera = [cameraText, ...cameraText.split(/[+&,/]/)].map(cameraOf).find(Boolean)
  const lens = findShotLens(lenses, row.lens)
  const found = new Map(characters.map(({ id, name }) => [name.trim().toLowerCase(), id]))
  // "Marta & Ilja" may be one character.
  const names = listIn(row.cast).flatMap((name) =>
    found.has(name.toLowerCase()) ? name : name.split(/\s*[&+]\s*|\s+(?:and|und)\s+/i),
  )
  // A lens or a drone that the project doesn't have stays in sight as gear that is missing. A letter alone is none.
  const gear = [
    ...(row.lens && !lens ? [/^\d+$/.test(row.lens) ? `${row.lens} mm` : row.lens] : []),
    ...(!isWholeCamera && cameraWord(cameraText).length > 1 ? [cameraText] : []),
    ...listIn(row.gear),
  ]
  const own = Object.entries(row.own ?? {}).map(([name, value]) => [ownColumnId(name), value])
  const fields: Partial<Shot> = {
    action_description: row.text ?? '',
    shot_size: row.size,
    camera_angle: row.angle,
    movement: row.movement,
    notes: row.notes,
    expected_duration_secs: Math.round(readMinutes(row.minutes) * 60) || undefined,
    shot_status: readStatus(row.status),
    camera_gear_id: camera?.id,
    lens_gear_id: lens?.id,
    cast_ids: names.flatMap((name) => found.get(name.toLowerCase()) ?? []),
    equipment: gear.map((name) => ({ name })),
    custom_fields: Object.fromEntries(own),
  }
  return {
    fields: Object.fromEntries(
      Object.entries(fields).filter(
        ([, value]) => value !== undefined && (!Array.isArray(value) || value.length),
      ),
    ),
    unknownCast: names.filter((name) => !found.has(name.toLowerCase())),
  }
}

interface WriterContext extends ShotTableContext {
  sceneOf: (shot: Shot) => Scene | undefined
  /** Empty for films. */
  episodes: readonly Episode[]
  columns: readonly ShotColumn[]
  statusText: (status: ShotStatus | undefined) => string
  /** Writes a figure as spreadsheets in the reader's language want it. */
  figure?: (value: number) => string
}

/** A shot in the same columns for spreadsheets, so that a table comes in again as it went out. */
export const rowOfShot = (
  shot: Shot,
  { cameras, lenses, characters, sceneOf, episodes, columns, statusText, figure = String }: WriterContext,
): string[] => {
  const scene = sceneOf(shot)
  const names = new Map(characters.map(({ id, name }) => [id, name]))
  const episode = scene && episodes.find((one) => isInEpisode(scene, one))
  const cells: Record<ShotTableColumn, string | undefined> = {
    episode: episode && String(episode.number ?? episode.name),
    scene: scene?.scene_number ?? shot.scene_number,
    heading: scene?.heading,
    number: shot.shot_number,
    text: shot.action_description,
    size: shot.shot_size,
    angle: shot.camera_angle,
    movement: shot.movement,
    camera: cameras.get(shot.camera_gear_id ?? '')?.letter,
    lens: lenses.get(shot.lens_gear_id ?? '')?.name,
    cast: shot.cast_ids?.flatMap((id) => names.get(id) ?? []).join(', '),
    minutes: shot.expected_duration_secs
      ? figure(Math.round(shot.expected_duration_secs / 6) / 10)
      : undefined,
    status: statusText(shot.shot_status),
    notes: shot.notes,
    gear: shot.equipment?.map(({ name }) => name).join(', '),
  }
  return [
    ...shotTableColumns(episodes.length > 0).map((column) => cells[column] ?? ''),
    ...columns.map(({ id }) => String(shot.custom_fields?.[id] ?? '')),
  ]
}
