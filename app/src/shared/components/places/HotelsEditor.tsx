/*
 * Edits the hotels of a project as a list of places, each with its own text fields. `usePlaces`
 * supplies the list and `edit`, and `PlaceList` calls the function below for each hotel. The
 * switch for the main hotel appears only from the second hotel on, as there is nothing to choose
 * before.
 */
import { useTranslation } from '@/i18n'
import { TextArea, TextField } from '../TextField'
import { MainSwitch, type PlacesEditorProps } from './LocationsEditor'
import { PlaceList } from './PlaceList'
import { usePlaces } from './usePlaces'

/** The hotels in which a production sleeps. */
export function HotelsEditor({ projectId, alsoChange }: PlacesEditorProps) {
  const { t } = useTranslation()
  const { edit, ...list } = usePlaces(projectId, 'hotels', alsoChange)
  return (
    <PlaceList {...list} addLabel={t('places.addHotel', 'Add hotel')}>
      {(hotel, isNew) => {
        // Gives a field its value and its way of saving. A detail that was never entered becomes
        // an empty string, which keeps the input controlled.
        const field = (name: 'name' | 'address' | 'phone' | 'departmentRooms') => ({
          value: hotel[name] ?? '',
          // Only the changed field is passed on, under its own name.
          onChange: (value: string) => edit(hotel.id, { [name]: value }),
          autoComplete: 'off',
        })
        return (
          <>
            <TextField label={t('places.name', 'Name')} autoFocus={isNew} {...field('name')} />
            <TextField label={t('places.address', 'Address')} {...field('address')} />
            <TextField label={t('places.phone', 'Phone')} type="tel" {...field('phone')} />
            <TextArea label={t('places.rooms', 'Who sleeps where')} rows={2} {...field('departmentRooms')} />
            {list.places.length > 1 && (
              <MainSwitch isMain={hotel.isPrimary} onChange={(fields) => edit(hotel.id, fields)} />
            )}
          </>
        )
      }}
    </PlaceList>
  )
}
