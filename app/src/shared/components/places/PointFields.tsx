/*
 * Edits address, coordinates and time zone of a place and keeps them in step. A point comes from
 * the address or is typed or pasted into its own field, and its zone is looked up from it. While
 * somebody types, just the raw text is stored; the focus handlers note what was there before, and
 * the blur handlers do the rest.
 */
import { useMemo, useRef } from 'react'
import { type Coordinates, coordinatesText, parseCoordinates, timeZoneAt } from '@/data/location'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { Combobox } from '../Combobox'
import { TextField } from '../TextField'
import { AddressField } from './AddressField'
import { usePointOfAddress } from './usePointOfAddress'

interface PointFieldsProps {
  location: ShootLocation
  onChange: (fields: Partial<ShootLocation>) => void
}

/** Where a place is, and what its clocks say. */
export function PointFields({ location, onChange }: PointFieldsProps) {
  const { t } = useTranslation()
  const { coordinates = '', timezone = '' } = location
  const point = parseCoordinates(coordinates)
  // Writes point and zone in one change, after the zone is known. If its lookup fails, the present
  // zone stays and the point is still taken.
  const place = async (found: Coordinates) =>
    onChange({
      coordinates: coordinatesText(found),
      timezone: await timeZoneAt(found).catch(() => timezone),
    })
  const pointOfAddress = usePointOfAddress(location, place)
  // The coordinates at the last focus. `coordinates` follows each keystroke, so on blur it no
  // longer tells where the place was.
  const before = useRef(coordinates)
  /** What was pasted, such as a link of a map, becomes the point in it; the clocks there follow. */
  const settle = async () => {
    // Empty or unreadable text stays as typed.
    if (!point) return
    const text = coordinatesText(point)
    const known = parseCoordinates(before.current)
    // Compares the normalised texts: '52.52,13.405' and '52.52, 13.405' are the same point. If
    // there was no readable point before, the place counts as moved.
    const isElsewhere = !known || coordinatesText(known) !== text
    // Looks the zone up only after a move or where none is set, so a zone chosen by hand outlasts
    // a mere visit to the field. A failed lookup gives an empty text, and the present zone is kept
    // below.
    const found = isElsewhere || !timezone ? await timeZoneAt(point).catch(() => '') : ''
    if (text !== coordinates || (found && found !== timezone))
      onChange({ coordinates: text, timezone: found || timezone })
  }
  // Unreadable coordinates go first; the warning about the other address can show only when they
  // are blank or readable.
  const error =
    coordinates.trim() && !point
      ? t('places.coordinatesWrong', 'No point found here. Write it like 52.52, 13.405.')
      : pointOfAddress.isOfOther &&
        t(
          'places.pointOfOther',
          'This is still the point of the address before, and maps lead there. Enter the new one, or clear it.',
        )
  return (
    <>
      <AddressField
        value={location.address ?? ''}
        onChange={(address) => onChange({ address })}
        onFocus={pointOfAddress.remember}
        onBlur={() => void pointOfAddress.follow()}
        onFound={(found) => void place(found)}
      />
      <TextField
        label={t('places.coordinates', 'Coordinates')}
        placeholder="52.52, 13.405"
        hint={t('places.coordinatesHint', 'Gives sunrise, sunset and the time zone. A map link will do.')}
        error={error}
        value={coordinates}
        onChange={(next) => onChange({ coordinates: next })}
        onFocus={() => {
          before.current = coordinates
        }}
        onBlur={() => void settle()}
        autoComplete="off"
      />
      <TimeZoneField value={timezone} onChange={(next) => onChange({ timezone: next })} />
    </>
  )
}

function TimeZoneField({ value, onChange }: { value: string; onChange: (zone: string) => void }) {
  const { t } = useTranslation()
  // The stored zone is added in case this browser doesn't list it, and the Set drops it where it
  // does. 'America/Los_Angeles' is shown as 'America/Los Angeles', while its value keeps the
  // underscore.
  const options = useMemo(
    () =>
      [...new Set([...Intl.supportedValuesOf('timeZone'), ...(value ? [value] : [])])].map((zone) => ({
        value: zone,
        label: zone.replaceAll('_', ' '),
      })),
    [value],
  )
  return (
    <Combobox
      label={t('places.timezone', 'Time zone')}
      placeholder={t('places.timezoneOfDevice', 'As on this device')}
      value={value || null}
      onChange={(zone) => onChange(zone ?? '')}
      options={options}
    />
  )
}
