import { translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import { buildCsv, spreadsheetForm } from '@/shared/utils/io/buildCsv'
import { parseCsv, sniffCsvSeparator, sniffHeadSeparator } from '@/shared/utils/io/parseCsv'
import { isRecord, isSafeKey, nowIso } from '@/shared/utils/plain'
import { csvEscapeCell } from '@/shared/utils/security/csvEscape'
import { nameKey } from '@/shared/utils/shape'
import type { DeviceAttribute, LibraryItem } from '@/types'
import { splitAttributeValues } from './attributeValues'
import { isReservedName } from './deviceCategories'
import { readCategory } from './deviceLabels'

/** Cells by the header of their column. */
export type DeviceCsvRow = Record<string, string>

export interface DeviceImportResult {
  items: LibraryItem[]
  added: number
  skipped: number
  errors: string[]
  /** The rows that can't be read, as a table to mend: with their own columns, and one that says what is wrong. */
  failed?: string
  /** No column is one of names, so that no row can be read. */
  hasNoNames?: boolean
  /** Headings of columns that say something, and that nobody has read. */
  unread?: string[]
}

const maxTextLength = 2_000_000
const maxRows = 5000
const mostTitles = 10
const fields = ['name', 'brand', 'model', 'category', 'subcategory', 'details'] as const
const attributePrefix = /^attr(?:ibute)?_/
/** What the column of each field may be called; the first filled one counts. */
const headings = {
  name: ['name', 'Name', 'Device Name', 'Bezeichnung', 'Gerät', 'Gerätename', 'Device', 'Item', 'Artikel'],
  brand: ['brand', 'Brand', 'Manufacturer', 'Marke', 'Hersteller'],
  model: ['model', 'Model', 'Modell'],
  category: ['category', 'Category', 'Kategorie'],
  subcategory: ['subcategory', 'Subcategory', 'Unterkategorie'],
  details: ['details', 'Details', 'notes', 'Notes', 'Notizen', 'Bemerkung'],
} satisfies Record<(typeof fields)[number], string[]>
/** Says what was wrong with a row that is handed back: the same word in English and German. */
const problemHeading = 'Problem'
const readHeadings: readonly string[] = [...Object.values(headings).flat(), problemHeading]
const byPlainHeading = new Map(readHeadings.map((heading) => [nameKey(heading), heading]))

/** The columns by the names that are read here, "MARKE" as "Marke". Where none has names, models have them. */
function columnsOf(headers: readonly string[]): string[] {
  const columns = headers.map((header) =>
    readHeadings.includes(header) ? header : (byPlainHeading.get(nameKey(header)) ?? header),
  )
  return columns.map((column) => (!hasNames(columns) && headings.model.includes(column) ? 'name' : column))
}

const hasNames = (columns: readonly string[]) => columns.some((column) => headings.name.includes(column))

/** Spreadsheets leave "sep=;" above the headings, and people the title of their list. */
function withoutTitles(text: string): string {
  const isHead = (line: string) =>
    hasNames(columnsOf(parseCsv(line, { separator: sniffCsvSeparator(line) })[0] ?? []))
  const place = text.split('\n', mostTitles).findIndex(isHead)
  return place > 0 ? text.split('\n').slice(place).join('\n') : text
}

/**
 * What a cell stands for: "yes" is true, "1e3" a number, "a|b" a list, anything else a text. So is whatever stands in
 * quotes, and a number that begins with zeros.
 */
function readValue(cell: string): Pick<DeviceAttribute, 'type' | 'value'> {
  const text = cell.trim()
  const [, quoted] = /^"(.*)"$/s.exec(text) ?? []
  if (quoted !== undefined) return { type: 'string', value: quoted }
  if (/^(true|yes)$/i.test(text)) return { type: 'boolean', value: true }
  if (/^(false|no)$/i.test(text)) return { type: 'boolean', value: false }
  if (Number.isFinite(Number(text)) && !/^-?0\d/.test(text)) return { type: 'number', value: Number(text) }
  if (/[|,]/.test(text)) {
    const parts = text.split(/[|,]/).map((part) => part.trim())
    return { type: 'array', value: parts.filter(Boolean) }
  }
  return { type: 'string', value: text }
}

function readAttributes(row: DeviceCsvRow): DeviceAttribute[] {
  return Object.entries(row).flatMap(([header, cell]) => {
    const name = header.replace(attributePrefix, '')
    if (name === header || !name || !cell.trim() || !isSafeKey(name)) return []
    const displayName = name.replace(/_/g, ' ').replace(/[A-Z]/g, ' $&').trim()
    return { id: `attr-${name}`, name, displayName, ...readValue(cell), category: 'General' }
  })
}

/** A custom device from one line of a file; null when it has no name. */
export function parseDeviceCsvRow(row: DeviceCsvRow): LibraryItem | null {
  const read = (field: keyof typeof headings) =>
    headings[field].map((heading) => row[heading]).find((cell) => cell?.trim()) ?? ''
  const name = read('name').trim()
  if (!name) return null
  const subcategory = read('subcategory')
  return {
    id: generateId(),
    name,
    brand: read('brand'),
    model: read('model'),
    category: read('category') || 'accessories',
    ...(subcategory && { subcategory }),
    details: read('details'),
    dateAdded: nowIso(),
    isStock: false,
    isCustom: true,
    attributes: readAttributes(row),
  }
}

const groupedDigits = /^-?[1-9]\d{0,2}(\.\d{3})+$/
const germanYes = /^(wahr|ja)$/i
const germanNo = /^(falsch|nein)$/i

/**
 * A cell of a spreadsheet that writes "1.200", "23,5" and "WAHR", as German ones do. In a file without a comma anywhere, a
 * point may as well stand before decimals.
 */
function readGermanCell(cell: string, hasCommas: boolean): string {
  const value = cell.trim()
  const isNumber = /^-?[\d.]+,\d+$/.test(value) || (hasCommas && groupedDigits.test(value))
  if (isNumber) return value.replaceAll('.', '').replace(',', '.')
  if (germanYes.test(value)) return 'true'
  return germanNo.test(value) ? 'false' : cell
}

/** New custom devices from a file; a device whose name is known already is left out. */
export function importDevicesFromCsv(
  file: string,
  existingDevices: readonly Pick<LibraryItem, 'name'>[],
): DeviceImportResult {
  const text = withoutTitles(file)
  const separator = sniffHeadSeparator(text)
  const [headers = [], ...lines] = parseCsv(text.slice(0, maxTextLength), { separator, maxRows: maxRows + 2 })
  const columns = columnsOf(headers)
  const isGerman = separator === ';'
  const hasCommas = isGerman && /;-?[\d.]+,\d+(;|\r?$)/m.test(text)
  const cellOf = (header: string, cell = '') =>
    isGerman && attributePrefix.test(header) ? readGermanCell(cell, hasCommas) : cell
  const known = new Set(existingDevices.map(({ name }) => nameKey(name)))
  const result: DeviceImportResult = { items: [], added: 0, skipped: 0, errors: [] }
  const failed: string[][] = []
  for (const [index, cells] of lines.slice(0, maxRows).entries()) {
    const device = parseDeviceCsvRow(
      Object.fromEntries(columns.map((header, column) => [header, cellOf(header, cells[column])])),
    )
    if (device && !isReservedName(device.name) && !known.has(nameKey(device.name))) {
      known.add(nameKey(device.name))
      result.items.push({ ...device, ...readCategory(translate, device.category ?? '') })
      continue
    }
    result.skipped += 1
    const row = index + 1
    const problem = !device
      ? translate('library.import.noName', 'Row {row}: Missing device name', { row })
      : isReservedName(device.name) &&
        translate('library.import.badName', 'Row {row}: "{name}" cannot be a name', {
          row,
          name: device.name,
        })
    if (!problem) continue
    result.errors.push(problem)
    // The row that said what "1.200" means may not be handed back.
    const isGrouped = (cell: string) => hasCommas && groupedDigits.test(cell)
    const given = headers.map((header, column) => {
      const cell = cells[column] ?? ''
      return attributePrefix.test(header) && isGrouped(cell) ? cell.replaceAll('.', '') : cell
    })
    failed.push([...given, problem])
  }
  if (lines.length > maxRows || text.length > maxTextLength) {
    result.errors.push(
      translate('library.import.tooLong', 'The file is too long: only its first {count} rows were read', {
        count: result.items.length + result.skipped,
      }),
    )
  }
  const unread = headers.filter(
    (header, column) =>
      header &&
      !readHeadings.includes(columns[column] ?? '') &&
      !attributePrefix.test(header) &&
      lines.some((cells) => cells[column]),
  )
  // Rows that were handed back before have that column already.
  const place = headers.indexOf(problemHeading)
  const written = [...headers, problemHeading].filter((_, column) => column !== place)
  const rows = failed.map((cells) => cells.filter((_, column) => column !== place))
  return {
    ...result,
    added: result.items.length,
    ...(!hasNames(columns) && { hasNoNames: true }),
    ...(failed.length && { failed: buildCsv(written, rows, { separator }) }),
    ...(unread.length && { unread }),
  }
}

/** The cell of an attribute; undefined for ports and mounts, whose parts no cell can hold. */
function writeValue(value: unknown): string | undefined {
  if (value === null || value === undefined) return ''
  if (isRecord(value) || (Array.isArray(value) && value.some((part) => typeof part === 'object')))
    return undefined
  if (Array.isArray(value)) return value.join('|')
  if (typeof value !== 'string' || !value) return String(value)
  // A text that would come back as something else, such as "12 V, 2 A", or "Ja" and "192.168.100.200" from a German table
  const isMistaken = [value, readGermanCell(value, true)].some((cell) => readValue(cell).value !== value)
  // Spreadsheets make 7 of "007" when somebody opens and saves the table.
  return isMistaken || Number.isFinite(Number(value)) ? `"${value}"` : value
}

export function exportDevicesToCsv(devices: readonly LibraryItem[], locale?: string): string {
  if (devices.length === 0) return ''
  const { separator, figure } = spreadsheetForm(locale)
  const attributes = devices.map(
    (device) =>
      new Map(
        Object.entries(splitAttributeValues(device.attributes).values).flatMap(([name, value]) => {
          const cell = typeof value === 'number' ? figure(value) : writeValue(value)
          return cell === undefined ? [] : [[name, cell] as const]
        }),
      ),
  )
  const names = [...new Set(attributes.flatMap((cells) => [...cells.keys()]))]
  const rows = devices.map((device, index) => [
    ...fields.map((field) => device[field] ?? ''),
    ...names.map((name) => attributes[index]?.get(name) ?? ''),
  ])
  return [[...fields, ...names.map((name) => `attr_${name}`)], ...rows]
    .map((row) => row.map((cell) => csvEscapeCell(cell, { separator })).join(separator))
    .join('\n')
}
