import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { parseCsvLines, sniffHeadSeparator } from '@/shared/utils/io/parseCsv'
import { isRecord } from '@/shared/utils/plain'

/** What a column or field may be called, without blanks and signs and in lower case; the first filled one counts. */
const headings = {
  name: 'name rentalhouse house company companyname verleihhaus verleih verleiher vermieter haus firma firmenname unternehmen',
  contact_person:
    'contactperson contact person ansprechpartner ansprechpartnerin ansprechperson kontaktperson kontakt',
  phone: 'phone phonenumber telephone tel mobile telefon telefonnummer mobil handy',
  email: 'email emailaddress mail emailadresse',
  website: 'website web url homepage webseite internet',
  address: 'address street adresse anschrift straße strasse',
  postcode: 'postcode postalcode zip zipcode plz postleitzahl',
  city: 'city town ort stadt',
  country: 'country land staat',
  payment_terms: 'paymentterms terms zahlungsbedingungen zahlungsziel',
  notes: 'notes note comment notizen notiz bemerkungen bemerkung kommentar',
}
const fields = Object.entries(headings).map(([field, names]) => [field, names.split(' ')] as const)

const keyOf = (heading: string) => heading.toLowerCase().replace(/[^\p{L}\d]/gu, '')

export type HouseFields = Omit<UserRentalHouse, 'id'>

export interface HouseFile {
  houses: { row: number; fields: HouseFields }[]
  /** The rows without a name. */
  unreadable: number[]
}

function readFields(entries: readonly (readonly [heading: string, value: unknown])[]): HouseFields | null {
  const texts = new Map<string, string>()
  for (const [heading, value] of entries) {
    const text = typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
    if (text && !texts.has(keyOf(heading))) texts.set(keyOf(heading), text)
  }
  const { postcode, ...read } = Object.fromEntries(
    fields.flatMap(([field, names]) => {
      const name = names.find((known) => texts.has(known))
      return name ? [[field, texts.get(name)]] : []
    }),
  ) as Partial<Record<keyof typeof headings, string>>
  if (!read.name) return null
  const town = postcode && [postcode, read.city].filter(Boolean).join(' ')
  return {
    ...read,
    name: read.name,
    ...(town && { address: [read.address, town].filter(Boolean).join(', ') }),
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
  const [head, ...lines] = isJson ? [] : parseCsvLines(text, { separator: sniffHeadSeparator(text) })
  const rows = isJson
    ? listIn(JSON.parse(text.replace(/^\uFEFF/, ''))).map((entry, index) => ({
        row: index + 1,
        entries: isRecord(entry) ? Object.entries(entry) : [],
      }))
    : lines.map(({ line, cells }) => ({
        row: line,
        entries: (head?.cells ?? []).map((heading, index) => [heading, cells[index]] as const),
      }))
  const file: HouseFile = { houses: [], unreadable: [] }
  for (const { row, entries } of rows) {
    const read = readFields(entries)
    if (read) file.houses.push({ row, fields: read })
    else file.unreadable.push(row)
  }
  return file
}
