import { officeHeaders, reachColumns, wholePhone } from '@/data/contacts/import'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { parseHeadedCsv } from '@/shared/utils/io/parseCsv'
import { isRecord } from '@/shared/utils/plain'

/** What a column or field may be called, without blanks and signs and in lower case; the first filled one counts. */
const headings = {
  name: 'rentalhouse house verleihhaus verleih verleiher vermieter vermietung haus',
  website: 'website web url homepage webseite internet internetseite internetadresse',
  address: 'adresszeile1 addressline1 address1',
  payment_terms: 'paymentterms terms zahlungsbedingungen zahlungsziel',
}
const namesOf = (field: keyof typeof headings, shared: readonly string[] = []) => [
  ...headings[field].split(' '),
  ...shared,
]
const houseNames = namesOf('name', officeHeaders.company)
const fields = {
  contact_person: officeHeaders.contact,
  website: namesOf('website'),
  city: officeHeaders.city,
  country: officeHeaders.country,
  payment_terms: namesOf('payment_terms'),
  notes: officeHeaders.notes,
}
const parts = {
  street: namesOf('address', officeHeaders.street),
  houseNumber: officeHeaders.houseNumber,
  zip: officeHeaders.zip,
  town: officeHeaders.town,
}
const houseHeaders = ['name', ...houseNames]
const known = new Set(
  [houseHeaders, Object.values(fields), Object.values(parts), officeHeaders.person].flat(3),
)

const keyOf = (heading: string) => heading.toLowerCase().replace(/[^\p{L}\d]/gu, '')

export type HouseFields = Omit<UserRentalHouse, 'id'>

export interface HouseFile {
  houses: { row: number; fields: HouseFields }[]
  /** The rows without a name. */
  unreadable: number[]
  /** Headings of columns that say something, and that nobody has read. */
  unread?: string[]
}

function readFields(entries: readonly (readonly [heading: string, value: unknown])[]): HouseFields | null {
  const texts = new Map<string, string>()
  for (const [heading, value] of entries) {
    const text = typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
    if (text && !texts.has(keyOf(heading))) texts.set(keyOf(heading), text)
  }
  const reach = reachColumns(entries.map(([heading]) => heading))
  const firstOf = (places: readonly number[]) =>
    places.map((place) => texts.get(keyOf(entries[place]?.[0] ?? ''))).find(Boolean) ?? ''
  const find = (names: readonly string[]) => names.map((name) => texts.get(name)).find(Boolean) ?? ''
  const joined = (mark: string, ...found: string[]) => found.filter(Boolean).join(mark)
  // Beside a column for the company, "Name" is the person there.
  const company = find(houseNames)
  const name = company || find(['name'])
  if (!name) return null
  const person = joined(' ', ...officeHeaders.person.map(find)) || (company && find(['name']))
  const street = joined(' ', find(parts.street), find(parts.houseNumber))
  const zip = find(parts.zip)
  const town = zip ? joined(' ', zip, find(fields.city)) : find(parts.town)
  const city = find(fields.city) || town.replace(/^\S*\d\S*\s+/, '')
  const address = joined(', ', street, town)
  const read = {
    ...Object.fromEntries(Object.entries(fields).map(([field, names]) => [field, find(names)])),
    phone: wholePhone(firstOf(reach.phones) || find(['phonenumber'])),
    email: firstOf(reach.emails),
    address,
    city,
  }
  return {
    ...(person && { contact_person: person }),
    ...Object.fromEntries(Object.entries(read).filter(([, text]) => text)),
    name,
  }
}

/** Our own files call their list so; others hold nothing but the list. */
const listIn = (data: unknown): unknown[] => {
  if (Array.isArray(data)) return data
  const named = isRecord(data) && [data.userRentalHouses, data.rentalHouses, data.houses].find(Array.isArray)
  return named || [data]
}

/** Reads rental houses from a table whose first line names its columns, or from JSON. */
export function readHouses(text: string): HouseFile {
  const isJson = /^\uFEFF?\s*[[{]/.test(text)
  const tables = isJson
    ? []
    : parseHeadedCsv(text, {
        findHead: (lines) =>
          lines.find(({ cells }) => cells.some((cell) => houseHeaders.includes(keyOf(cell)))),
        countKnown: (head) => head.filter((cell) => known.has(keyOf(cell))).length,
      })
  const rows = isJson
    ? listIn(JSON.parse(text.replace(/^\uFEFF/, ''))).map((entry, index) => ({
        row: index + 1,
        entries: isRecord(entry) ? Object.entries(entry) : [],
      }))
    : tables.flatMap(({ head, rows: lines }) =>
        lines.map(({ line, cells }) => ({
          row: line,
          entries: head.map((heading, index) => [heading, cells[index]] as const),
        })),
      )
  const file: HouseFile = { houses: [], unreadable: [] }
  for (const { row, entries } of rows) {
    const read = readFields(entries)
    if (read) file.houses.push({ row, fields: read })
    else file.unreadable.push(row)
  }
  const unread = tables.flatMap(({ head, rows: lines }) => {
    const reach = Object.values(reachColumns(head)).flat()
    return head.filter(
      (heading, index) =>
        heading &&
        !known.has(keyOf(heading)) &&
        !reach.includes(index) &&
        lines.some(({ cells }) => cells[index]),
    )
  })
  return { ...file, ...(unread.length && { unread: [...new Set(unread)] }) }
}
