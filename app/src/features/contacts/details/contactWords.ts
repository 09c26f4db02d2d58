import { streetLine } from '@/data/contacts'
import { dietaryLabel } from '@/data/dietary'
import type { Contact } from '@/data/records/contacts'
import type { Translate } from '@/i18n'
import { countryName } from '@/shared/utils/countries'
import { normalizeDietaryProfile } from '@/shared/utils/dietaryProfile'
import { placeLine } from '@/shared/utils/placeLine'

/** An address by its lines. */
export const addressOf = (contact: Contact, locale: string): string[] => {
  const { street, zip, city, state, countryCode, country, address } = contact
  if (city && !street && !zip) return [] // The slate above has the city already.
  const lines = [
    streetLine(contact),
    placeLine({ postalCode: zip, city, countryCode }),
    [state, countryName(countryCode, locale) || country].filter(Boolean).join(', '),
  ].filter(Boolean)
  return lines.length ? lines : (address?.split('\n') ?? [])
}

/** What somebody eats and doesn't eat. */
export const foodOf = (contact: Contact, t: Translate): string => {
  const { diets = [], allergies = [], notes = '' } = normalizeDietaryProfile(contact.dietary) ?? {}
  const avoided = allergies.map((key) => dietaryLabel(key, 'allergy', t)).join(', ')
  return [
    ...diets.map((key) => dietaryLabel(key, 'diet', t)),
    avoided && t('contacts.without', 'without: {things}', { things: avoided }),
    notes,
  ]
    .filter(Boolean)
    .join(', ')
}
