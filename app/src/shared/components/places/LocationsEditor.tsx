/*
 * Edits the shoot locations of one project. The list and what can be done with it come from
 * usePlaces; everything but `edit` goes on to PlaceList, which calls back with the open place to
 * get its fields. LocationFields keeps no state of its own: each input reports just what it
 * changes as a partial location, and `edit` merges that into the stored place by its id.
 */
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { TextArea, TextField } from '../TextField'
import { ToggleSwitch } from '../ToggleSwitch'
import { OfficeDrive } from './OfficeDrive'
import { PlaceList } from './PlaceList'
import { PointFields } from './PointFields'
import { SketchField } from './SketchField'
import { type AlsoChange, usePlaces } from './usePlaces'

export interface PlacesEditorProps {
  projectId: string
  alsoChange?: AlsoChange
}

/** Where a project shoots: address, way in, power and whatever else a call sheet tells the crew. */
export function LocationsEditor({ projectId, alsoChange }: PlacesEditorProps) {
  const { t } = useTranslation()
  const { edit, ...list } = usePlaces(projectId, 'shootLocations', alsoChange)
  return (
    <PlaceList {...list} addLabel={t('places.addLocation', 'Add location')}>
      {(location, isNew) => (
        <LocationFields
          projectId={projectId}
          location={location}
          isNew={isNew}
          isOnly={list.places.length < 2}
          onChange={(fields) => edit(location.id, fields)}
        />
      )}
    </PlaceList>
  )
}

interface LocationFieldsProps {
  projectId: string
  location: ShootLocation
  isNew: boolean
  /**
   * True with fewer than two places: there is nothing to choose between then, so the switch for
   * the main place is left out.
   */
  isOnly: boolean
  onChange: (fields: Partial<ShootLocation>) => void
}

function LocationFields({ projectId, location, isNew, isOnly, onChange }: LocationFieldsProps) {
  const { t } = useTranslation()
  // Binds a text field to one key of the location. A missing value shows as an empty text, and
  // typing in the parking field sends `{ parkingDirections: '…' }` alone, so the other fields stay
  // as they are stored.
  const field = (name: 'name' | 'parkingDirections' | 'hmuBase' | 'powerNotes') => ({
    value: location[name] ?? '',
    onChange: (value: string) => onChange({ [name]: value }),
    autoComplete: 'off',
  })
  return (
    <>
      <TextField label={t('places.name', 'Name')} autoFocus={isNew} {...field('name')} />
      <PointFields location={location} onChange={onChange} />
      <OfficeDrive projectId={projectId} location={location} />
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

/**
 * Sends the opposite of the present flag. Turning it on makes `edit` in usePlaces clear the flag
 * of the other places in the same write; turning it off leaves them alone, so a list may end up
 * without a main place.
 */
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
