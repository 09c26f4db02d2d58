/*
 * Edits the places of the project and what the sheet says about the place of its day. Changes go
 * three ways: the choice of place runs through setPlaceOfDay, the list of places through
 * LocationsEditor, and the texts through textsOf into the sheet's logistics. What is known about
 * the stop of the day appears as a placeholder, so a blank field still shows what will be printed.
 */
import { placeOfDay, stopOfDay, withPlacesOnSheet } from '@/data/call-sheets'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { findStop } from '@/data/location'
import { findSchedulePeriodForDate } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Select, TextArea } from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { HospitalSearch, LocationsEditor, placeOptions } from '@/shared/components/places'
import { setPlaceOfDay } from '../setPlaceOfDay'
import { type SectionProps, textsOf } from './sectionProps'

/** Where the day is shot, and what a stranger there has to know. */
export function PlacesSection(props: SectionProps) {
  const { t } = useTranslation()
  const { project, sheet, date } = props
  // The same binding serves typing and searching: HospitalSearch gets the onChange of the hospital
  // field, so a chosen hospital is stored exactly like a typed one.
  const logistics = textsOf(props, 'logistics')
  // The choice of place needs at least two entries. With none or one there is nothing to choose,
  // and the select stays away.
  const places = project.productionHub?.shootLocations ?? []
  // May be undefined, hence the optional access below. The hint about the printed fallback appears
  // for hospital and parking only where the stop has such a text.
  const stop = stopOfDay(project, date)
  // An empty text counts as none: the placeholder then falls back to the example of what to write,
  // and the hint is left out.
  const hospital = stop?.hospital
  // Only shooting periods count. On a date without one there is no period whose stop could be
  // shown or moved, so the select is hidden even when the project has several places.
  const found = findSchedulePeriodForDate(project, date, ['shooting'])
  return (
    <>
      {found && places.length > 1 && (
        <Select
          label={t('callSheet.places.ofDay', 'Place of the day')}
          hint={t(
            'callSheet.places.ofDayHint',
            'The shoot schedule follows, and with it calendar and agenda.',
          )}
          value={findStop(project, found.period)?.id ?? null}
          onChange={(locationId) => setPlaceOfDay(project.id, date, locationId, t)}
          options={placeOptions(places, t)}
        />
      )}
      <LocationsEditor
        projectId={project.id}
        alsoChange={(current) => withPlacesOnSheet(current, props.sheet.id)}
      />
      <CoEdited id={entityIds.callSheetSection(sheet.id, 'places')}>
        <div className="sheet-fields is-wide">
          <div className="hospital-field">
            <TextArea
              rows={3}
              label={t('callSheet.places.hospital', 'Nearest hospital')}
              placeholder={
                hospital || t('callSheet.places.hospitalExample', 'Name, minutes away, address, phone')
              }
              hint={
                hospital && t('callSheet.places.hospitalHint', 'Without one, that of the place is printed.')
              }
              {...logistics('hospital')}
            />
            <HospitalSearch location={placeOfDay(project, date)} onChoose={logistics('hospital').onChange} />
          </div>
          <TextArea rows={3} label={t('callSheet.places.police', 'Police')} {...logistics('policeStation')} />
          <TextArea rows={3} label={t('callSheet.places.basecamp', 'Basecamp')} {...logistics('basecamp')} />
          <TextArea
            rows={3}
            label={t('callSheet.places.parking', 'Parking')}
            placeholder={stop?.parkingDirections}
            hint={
              stop?.parkingDirections &&
              t('callSheet.places.hospitalHint', 'Without one, that of the place is printed.')
            }
            {...logistics('parking')}
          />
        </div>
      </CoEdited>
    </>
  )
}
