import { escapeText, toIcsFile } from '@common/calendar/writeIcs'
import type { Contact } from '@/data/records/contacts'
import { countryName } from '@/shared/utils/countries'
import { streetLine } from './address'
import { emailsOf, isCompany, phonesOf, shownRole } from './people'

/** Address books ask for both parts of a name. Only the whole one is known: the last word is the family's. */
function nameParts(name: string): string {
  const [, given = '', family = name] = /^(.*\S)\s+(\S+)$/s.exec(name.trim()) ?? []
  return [family, given, '', '', ''].map(escapeText).join(';')
}

function addressLine(contact: Contact, locale: string): string {
  const { city = '', state = '', zip = '', countryCode, country = '', address = '' } = contact
  const street = streetLine(contact)
  const isWhole = !street && !city && !zip
  const parts = isWhole
    ? [address, '', '', '', '']
    : [street, city, state, zip, countryName(countryCode, locale) || country]
  return parts.some(Boolean) ? `ADR;TYPE=WORK:;;${parts.map(escapeText).join(';')}` : ''
}

function cardOf(contact: Contact, locale: string): string[] {
  const { name, company = '' } = contact
  const isFirm = isCompany(contact)
  const organisation = isFirm ? name : company
  const role = isFirm ? '' : shownRole(contact)
  return [
    'BEGIN:VCARD',
    'VERSION:3.0',
    `N:${isFirm ? ';;;;' : nameParts(name)}`,
    `FN:${escapeText(name)}`,
    organisation && `ORG:${escapeText(organisation)}`,
    isFirm ? 'X-ABShowAs:COMPANY' : '',
    role && `TITLE:${escapeText(role)}`,
    ...phonesOf(contact).map((phone) => `TEL:${escapeText(phone)}`),
    ...emailsOf(contact).map((email) => `EMAIL;TYPE=INTERNET:${escapeText(email)}`),
    addressLine(contact, locale),
    'END:VCARD',
  ]
}

/**
 * Address cards as phones and mail programs read them. Notes, rates and diets stay out: such a file is handed on to others.
 */
export const writeVCards = (contacts: readonly Contact[], locale: string): string =>
  toIcsFile(contacts.flatMap((contact) => cardOf(contact, locale)).join('\r\n'))
