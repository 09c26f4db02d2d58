/*
 * Describes the text fields of a place as data: which exist, how they are grouped, how large their
 * input is and whether a set takes them over from its master. Each entry carries a translation key
 * together with an English text, and labelOf hands both to the translate function. The small
 * builders derive the translation keys from the field key or section id, so renaming either one
 * also changes which translation is looked up.
 */
import type { LocationStatus } from '@/data/location'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import type { Translate } from '@/i18n'

/** The texts that people write about a place. */
export type LocationTextKey = {
  /**
   * Maps each property to its own name if it holds text, otherwise to never, which vanishes from
   * the union. The -? matters: without it, optional properties would add undefined to the
   * resulting keys.
   */
  [Key in keyof ShootLocation]-?: ShootLocation[Key] extends string | undefined ? Key : never
}[keyof ShootLocation]

export interface LocationField {
  /**
   * Serves twice: as the property to read on the ShootLocation and as the last part of labelKey.
   */
  key: LocationTextKey
  labelKey: string
  label: string
  type: 'text' | 'textarea'
  /** A set shares it with its master until it has one of its own. */
  isInherited: boolean
}

export interface LocationSection {
  id: string
  labelKey: string
  label: string
  fields: readonly LocationField[]
}

/**
 * Takes its arguments in two steps, so that the four builders below fix input type and inheritance
 * once. For example, line('keyHolder', 'Keys') gives labelKey 'locations.fields.keyHolder', type
 * 'text' and isInherited true.
 */
const field =
  (type: LocationField['type'], isInherited: boolean) =>
  (key: LocationTextKey, label: string): LocationField => ({
    key,
    labelKey: `locations.fields.${key}`,
    label,
    type,
    isInherited,
  })
/**
 * The plain builders mark a field as shared with the master; the two named "own" mark it as
 * belonging to the single place.
 */
const line = field('text', true)
const text = field('textarea', true)
const ownLine = field('text', false)
const ownText = field('textarea', false)

const section = (id: string, label: string, fields: LocationField[]): LocationSection => ({
  id,
  labelKey: `locations.sections.${id}`,
  label,
  fields,
})

/** What the head of a place says besides its name, master and status. */
export const overviewFields: readonly LocationField[] = [
  ownLine('intExt', 'INT/EXT'),
  ownLine('dayNight', 'DAY/NIGHT'),
  ownLine('availableDates', 'Available'),
  ownLine('dimensions', 'Dimensions'),
]

/**
 * The fields under environment and notes are a place's own, while those of the other sections are
 * inherited. Choosing another builder for a field changes that, not just its look.
 */
export const locationSections: readonly LocationSection[] = [
  section('access', 'Access and directions', [
    text('accessNotes', 'Way in'),
    text('loadInNotes', 'Load-in'),
    line('keyHolder', 'Keys'),
  ]),
  section('logistics', 'Logistics and parking', [
    text('parkingDirections', 'Parking'),
    text('logisticsNotes', 'Logistics'),
  ]),
  section('departments', 'Departments', [
    line('hmuBase', 'Hair and make-up'),
    line('wardrobe', 'Wardrobe'),
    line('holding', 'Holding'),
    line('videoVillage', 'Video village'),
    line('productionOffice', 'Production office'),
    line('equipmentArea', 'Equipment'),
    line('restrooms', 'Restrooms'),
    line('cateringArea', 'Catering'),
  ]),
  section('technical', 'Technical and power', [
    text('powerNotes', 'Power supply'),
    line('generatorNotes', 'Generator'),
    line('networkNotes', 'Phone and internet'),
  ]),
  section('environment', 'Environment and constraints', [
    ownText('soundNotes', 'Noise'),
    ownText('lightNotes', 'Light and sun'),
    ownText('constraints', 'Constraints and permits'),
  ]),
  section('contacts', 'Contacts', [
    line('contactName', 'Contact'),
    line('contactPhone', 'Phone'),
    line('contactEmail', 'E-mail'),
    text('contactNotes', 'About the contact'),
  ]),
  section('safety', 'Safety', [line('hospital', 'Nearest hospital'), text('safetyNotes', 'Safety')]),
  section('costs', 'Costs', [
    line('locationFee', 'Location fee'),
    line('deposit', 'Deposit'),
    line('insurance', 'Insurance'),
  ]),
  section('notes', 'Notes', [ownText('notes', 'Notes')]),
]

export const labelOf = ({ labelKey, label }: { labelKey: string; label: string }, t: Translate): string =>
  t(labelKey, label)

export function locationStatusLabel(status: LocationStatus, t: Translate): string {
  // All five labels are translated on each call, before one is picked. A new LocationStatus needs
  // an entry here too.
  const labels = {
    scouting: t('locations.status.scouting', 'Scouting'),
    option: t('locations.status.option', 'Option'),
    confirmed: t('locations.status.confirmed', 'Confirmed'),
    backup: t('locations.status.backup', 'Backup'),
    rejected: t('locations.status.rejected', 'Rejected'),
  }
  return labels[status]
}
