/*
 * Finds the words for the field in which a search matched. The names of the kind itself come
 * first, then the shared table, then a plain "Name", so an unknown field still gets a label. The
 * table holds translation keys with their English text and not finished words, because the
 * language is known only through the t of each call.
 */
import type { SearchKind } from '@/core/search'
import type { Translate } from '@/i18n'

/** Names of fields that most kinds have. */
const names: Readonly<Record<string, readonly [key: string, english: string]>> = {
  name: ['search.matchField.name', 'Name'],
  label: ['search.matchField.label', 'Name'],
  details: ['search.matchField.details', 'Details'],
  amount: ['search.matchField.amount', 'Amount'],
  notes: ['search.matchField.notes', 'Notes'],
  category: ['search.matchField.category', 'Category'],
  client: ['search.matchField.client', 'Client'],
  location: ['search.matchField.location', 'Location'],
  contact: ['search.matchField.contact', 'Contact'],
  resolution: ['search.matchField.resolution', 'Resolution'],
  aspectRatio: ['search.matchField.aspectRatio', 'Aspect ratio'],
  codec: ['search.matchField.codec', 'Codec'],
  framerate: ['search.matchField.framerate', 'Frame rate'],
  role: ['search.matchField.role', 'Role'],
  department: ['search.matchField.department', 'Department'],
  phone: ['search.matchField.phone', 'Phone'],
  email: ['search.matchField.email', 'Email'],
  company: ['search.matchField.company', 'Company'],
  city: ['search.matchField.city', 'City'],
  country: ['search.matchField.country', 'Country'],
  aliases: ['search.matchField.aliases', 'Also called'],
  brand: ['search.matchField.brand', 'Brand'],
  device_name: ['search.matchField.device_name', 'Device'],
  device_brand: ['search.matchField.device_brand', 'Brand'],
  device_category: ['search.matchField.device_category', 'Category'],
  device_subcategory: ['search.matchField.device_subcategory', 'Category'],
  serial_number: ['search.matchField.serial_number', 'Serial number'],
  asset_tag: ['search.matchField.asset_tag', 'Asset tag'],
  tags: ['search.matchField.tags', 'Tags'],
  cards: ['search.matchField.cards', 'Cards'],
  drives: ['search.matchField.drives', 'Drives'],
  renter_name: ['search.matchField.renter_name', 'Renter'],
  reference: ['search.matchField.reference', 'Reference'],
  gear: ['search.matchField.gear', 'Gear'],
  eventType: ['search.matchField.eventType', 'Event'],
}

/** How a field is called on the screen; a kind may name further ones. */
export function matchFieldName(t: Translate, { fieldNames }: SearchKind, field: string): string {
  // A kind can leave out fieldNames altogether or name only some fields; both end in undefined
  // here, and the shared table is asked next. A kind can also replace a shared name this way.
  const own = fieldNames?.(t)[field]
  if (own) return own
  // The check for an own key keeps inherited ones out: for a field called "constructor",
  // names[field] alone would find a function, and taking that apart as a pair would throw. With
  // it, such a field becomes "Name", while "asset_tag" becomes "Asset tag".
  const [key, english] = (Object.hasOwn(names, field) && names[field]) || ['search.matchField.name', 'Name']
  return t(key, english)
}
