import { getLocale, translate } from '@/i18n'
import { decodeText } from '@/shared/utils/io/readTextFile'
import { nameWordsKey } from '../people'
import {
  type ImportedAddress,
  importedAddress,
  type ParsedContact,
  type ParseResult,
  parsedContact,
} from './parsedContact'

interface Property {
  name: string
  parameters: string
  value: string
}

/** "item1.EMAIL;TYPE="home,pref":ida@example.com": phones group lines, and quotes may hold colons. */
const propertyForm = /^(?:[\w-]+\.)?([A-Za-z-]+)((?:;(?:"[^"]*"|[^":;])*)*):/
const wanted = /^(?:[\w-]+\.)?(?:FN|N|NICKNAME|EMAIL|TEL|ADR|ORG|TITLE|NOTE)[;:]/i
const isQuotedPrintable = (parameters: string) => /quoted-printable/i.test(parameters)

/** The lines of a card that matter, each whole. Photos have thousands of lines, which are only passed by. */
function propertiesOf(card: string): Property[] {
  const properties: Property[] = []
  let current: Property | undefined
  for (const line of card.split(/\r?\n/)) {
    if (current && isQuotedPrintable(current.parameters) && current.value.endsWith('='))
      current.value = current.value.slice(0, -1) + line
    else if (/^[ \t]/.test(line)) {
      if (current) current.value += line.slice(1)
    } else {
      const [head = '', name = '', parameters = ''] = wanted.test(line) ? (propertyForm.exec(line) ?? []) : []
      current = name ? { name: name.toUpperCase(), parameters, value: line.slice(head.length) } : undefined
      if (current) properties.push(current)
    }
  }
  return properties
}

/** Older phones write each byte of an umlaut as "=C3". */
function decodeBytes({ value, parameters }: Property): string {
  if (!isQuotedPrintable(parameters)) return value
  const bytes: number[] = []
  const encoder = new TextEncoder()
  for (const [part, code] of value.matchAll(/=([\dA-F]{2})|[^=]+|=/gi)) {
    if (code) bytes.push(Number.parseInt(code, 16))
    else {
      for (const byte of encoder.encode(part)) bytes.push(byte)
    }
  }
  const charset = /charset="?([\w-]+)/i.exec(parameters)?.[1]
  try {
    if (charset) return new TextDecoder(charset, { fatal: true }).decode(new Uint8Array(bytes))
  } catch {
    // No charset that browsers know, or another one than the card says.
  }
  return decodeText(new Uint8Array(bytes))
}

/** Macs write an umlaut as two signs. */
const decode = (property: Property) => decodeBytes(property).normalize('NFC')

const plainText = (text: string) =>
  text.replace(/\\(.)/gs, (_, sign: string) => (sign === 'n' || sign === 'N' ? '\n' : sign)).trim()
/** The parts between semicolons that are no part of a text. */
const componentsOf = (text: string) =>
  (text.match(/(?:\\.|[^;\\])*(?:;|$)/gs) ?? []).map((part) => plainText(part.replace(/;$/, '')))
const withoutScheme = (text: string) =>
  text
    .replace(/^(?:tel|mailto):/i, '')
    .replace(/;.*$/, '')
    .trim()

/** On a shooting day the mobile number reaches people; then what they prefer. Nobody calls a fax. */
function rankOf({ parameters }: Property): number {
  // "type=pref", or numbered from 1 to 100.
  const [isPreferred, place = 1] = /\bpref(?:="?(\d+))?/i.exec(parameters) ?? []
  const rank = isPreferred ? Number(place) / 1000 : 1
  if (/\b(?:fax|pager)\b/i.test(parameters)) return 4 + rank
  return /\b(?:cell|mobile|iphone)\b/i.test(parameters) ? rank : 2 + rank
}

type Reach = { text: string; rank: number }
const inOrder = (found: readonly Reach[]) => [
  ...new Set(found.toSorted((one, other) => one.rank - other.rank).map(({ text }) => text)),
]

function readAddress(value: string): ImportedAddress | undefined {
  const [box = '', extra = '', street = '', city = '', state = '', zip = '', country = ''] =
    componentsOf(value)
  return importedAddress(
    { street: [box, extra, street].filter(Boolean).join(', '), city, state, zip, country },
    getLocale(),
  )
}

function readCard(card: string): Partial<ParsedContact> {
  const read = { name: '', role: '', company: '', notes: '' }
  const emails: Reach[] = []
  const phones: Reach[] = []
  let address: ImportedAddress | undefined
  let parts = ''
  let nickname = ''
  for (const property of propertiesOf(card)) {
    const value = decode(property)
    const text = plainText(value)
    if (!text) continue
    if (property.name === 'FN') read.name = text
    else if (property.name === 'N') {
      const [family, given] = componentsOf(value)
      parts = [given, family].filter(Boolean).join(' ')
    } else if (property.name === 'NICKNAME') nickname = text
    else if (property.name === 'EMAIL') emails.push({ text: withoutScheme(text), rank: rankOf(property) })
    else if (property.name === 'TEL') phones.push({ text: withoutScheme(text), rank: rankOf(property) })
    else if (property.name === 'ADR') address ??= readAddress(value)
    else if (property.name === 'ORG') read.company = componentsOf(value).filter(Boolean).join(', ')
    else if (property.name === 'TITLE') read.role = text
    else if (property.name === 'NOTE') read.notes = [read.notes, text].filter(Boolean).join('\n')
  }
  const reach = { emails: inOrder(emails), phones: inOrder(phones), ...(address && { address }) }
  // Offices list people as "Falk, Ida".
  const isTurned = read.name.includes(',') && nameWordsKey(read.name) === nameWordsKey(parts)
  const name = (isTurned ? parts : read.name) || parts || nickname || read.company
  // A card of an office has no person: phones write its name twice.
  if (name && !parts && name === read.company)
    return { ...read, ...reach, type: 'company', name, company: '' }
  return { ...read, ...reach, name }
}

/** Mail programs keep addresses of people whom nobody has named. */
function nameless({ emails = [], phones = [] }: Partial<ParsedContact>): string {
  const reach = emails[0] ?? phones[0]
  return reach
    ? translate('contacts.import.cardOfReach', 'vCard of {reach} has no name, skipped.', { reach })
    : translate('contacts.import.cardWithoutName', 'vCard without name found, skipped.')
}

/** Reads a card at each step, so that a page can go on in between. Tells how far it is, from 0 to 1. */
export function* parseVCardContacts(text: string): Generator<number, ParseResult> {
  const contacts: ParsedContact[] = []
  const errors: string[] = []
  const begin = /BEGIN:VCARD/gi
  let start = begin.exec(text)?.index
  while (start !== undefined) {
    const next = begin.exec(text)?.index
    const card = text.slice(start, next)
    // Photos make cards long; what ends them stands in their last lines.
    const contact = /END:VCARD/i.test(card.slice(-400)) || /END:VCARD/i.test(card) ? readCard(card) : null
    if (!contact)
      errors.push(translate('contacts.import.incompleteCard', 'Incomplete vCard entry found, skipped.'))
    else if (!contact.name) errors.push(nameless(contact))
    else {
      if (!contact.emails?.length && !contact.phones?.length) {
        errors.push(
          translate(
            'contacts.import.cardWithoutReach',
            'vCard "{name}" has no email or phone, imported with name only.',
            { name: contact.name },
          ),
        )
      }
      contacts.push(parsedContact(contact))
    }
    start = next
    yield (next ?? text.length) / text.length
  }
  return { contacts, errors }
}
