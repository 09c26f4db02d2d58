import { useMemo } from 'react'
import { type Coordinates, coordinatesText, parseCoordinates, timeZoneAt } from '@/data/location'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { Combobox } from '../Combobox'
import { TextArea, TextField } from '../TextField'
import { ToggleSwitch } from '../ToggleSwitch'
import { AddressField } from './AddressField'
import { PlaceList } from './PlaceList'
import { SketchField } from './SketchField'
import { usePlaces } from './usePlaces'

/** Where a project shoots: address, way in, power and whatever else a call sheet tells the crew. */
export function LocationsEditor({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const { places, add, edit, remove } = usePlaces(projectId, 'shootLocations')
  return (
    <PlaceList
      places={places}
      addLabel={t('places.addLocation', 'Add location')}
      onAdd={add}
      onRemove={remove}
    >
      {(location, isNew) => (
        <LocationFields
          location={location}
          isNew={isNew}
          isOnly={places.length < 2}
          onChange={(fields) => edit(location.id, fields)}
        />
      )}
    </PlaceList>
  )
}

interface LocationFieldsProps {
  location: ShootLocation
  isNew: boolean
  isOnly: boolean
  onChange: (fields: Partial<ShootLocation>) => void
}

function LocationFields({ location, isNew, isOnly, onChange }: LocationFieldsProps) {
  const { t } = useTranslation()
  const { coordinates = '', timezone = '' } = location
  const point = parseCoordinates(coordinates)
  const field = (name: 'name' | 'parkingDirections' | 'hmuBase' | 'powerNotes') => ({
    value: location[name] ?? '',
    onChange: (value: string) => onChange({ [name]: value }),
    autoComplete: 'off',
  })
  const place = async (found: Coordinates) =>
    onChange({
      coordinates: coordinatesText(found),
      timezone: await timeZoneAt(found).catch(() => timezone),
    })
  /** What was pasted, such as a link of a map, becomes the point in it; the clocks there follow. */
  const settle = async () => {
    if (!point) return
    const text = coordinatesText(point)
    const found = await timeZoneAt(point).catch(() => '')
    if (text !== coordinates || !timezone) onChange({ coordinates: text, timezone: found || timezone })
  }
  return (
    <>
      <TextField label={t('places.name', 'Name')} autoFocus={isNew} {...field('name')} />
      <AddressField
        value={location.address ?? ''}
        onChange={(address) => onChange({ address })}
        onFound={(found) => void place(found)}
      />
      <TextField
        label={t('places.coordinates', 'Coordinates')}
        placeholder="52.52, 13.405"
        hint={t('places.coordinatesHint', 'Gives sunrise, sunset and the time zone. A map link will do.')}
        error={
          coordinates.trim() && !point
            ? t('places.coordinatesWrong', 'No point found here. Write it like 52.52, 13.405.')
            : null
        }
        value={coordinates}
        onChange={(next) => onChange({ coordinates: next })}
        onBlur={() => void settle()}
        autoComplete="off"
      />
      <TimeZoneField value={timezone} onChange={(next) => onChange({ timezone: next })} />
      <TextArea label={t('places.parking', 'Parking and way in')} rows={2} {...field('parkingDirections')} />
      <TextArea label={t('places.hmu', 'Hair, make-up and costume')} rows={2} {...field('hmuBase')} />
      <TextArea label={t('places.power', 'Power supply')} rows={2} {...field('powerNotes')} />
      <TextArea
        label={t('places.logistics', 'Logistics')}
        rows={2}
        value={location.logisticsNotes ?? ''}
        onChange={(logisticsNotes) => onChange({ logisticsNotes })}
      />
      <SketchField sketch={location.sketch} onChange={(sketch) => onChange({ sketch })} />
      {!isOnly && <MainSwitch isMain={location.isPrimary} onChange={onChange} />}
    </>
  )
}

export function MainSwitch({
  isMain = false,
  onChange,
}: {
  isMain?: boolean
  onChange: (fields: { isPrimary: boolean }) => void
}) {
  const { t } = useTranslation()
  return (
    <ToggleSwitch
      className="whole"
      label={t('places.isMain', 'Counts wherever no other place is chosen')}
      checked={isMain}
      onChange={() => onChange({ isPrimary: !isMain })}
    />
  )
}

function TimeZoneField({ value, onChange }: { value: string; onChange: (zone: string) => void }) {
  const { t } = useTranslation()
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
