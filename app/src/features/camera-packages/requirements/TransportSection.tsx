/*
 * Renders two form sections, one for vehicles and one for journeys. Both hand their list to
 * `EntryList`, which draws the fields of each entry and calls `onChange` with a complete new list
 * after an edit, an addition or a deletion. A field passes only its own key to `change`, and the
 * rest of the entry is merged in there. Neither section keeps a copy, so the parent has to store
 * the new list and pass it back for an edit to show.
 */
import { memo } from 'react'
import { useProjectAccess } from '@/core/collab'
import { payloadOfClass, VEHICLE_CLASSES } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { SuggestField, TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { NumberField } from '@/shared/components/NumberField'
import { WeightField } from '@/shared/components/WeightField'
import type { ProjectVehicle, TransportLeg } from '@/types'
import { SHELVES, TRANSMISSIONS, TRAVEL_MODES } from './choices'
import { ChoiceGroup } from './controls/ChoiceGroup'
import { ChoiceSelect } from './controls/ChoiceSelect'
import { EntryList } from './controls/EntryList'
import { FormSection } from './controls/FormSection'

/**
 * Built once at module level, as the classes do not depend on the project. These are suggestions
 * for the type field, and the same type text is what `payloadOfClass` is asked about.
 */
const vehicleTypes = VEHICLE_CLASSES.map(({ type }) => type)

/**
 * The component is memoized, so it skips a render only if the parent passes the same `vehicles`
 * array and the same `onChange` function as before.
 */
interface VehiclesSectionProps {
  /**
   * Needed only to look up what the user may see in this project.
   */
  projectId: string
  /**
   * Read-only because edits replace the array: changing the plate of the second of three vehicles
   * yields a new array with a new second object, while the other two objects are reused.
   */
  vehicles: readonly ProjectVehicle[]
  /**
   * Gets the whole list, not the changed vehicle. Order is kept, and a new vehicle goes to the
   * end.
   */
  onChange: (vehicles: ProjectVehicle[]) => void
}

/** Vans and trucks, with what the load, the budget and the papers need of them. */
export const VehiclesSection = memo(function VehiclesSection({
  projectId,
  vehicles,
  onChange,
}: VehiclesSectionProps) {
  const { t } = useTranslation()
  // Decides whether the daily rate field is drawn. A rate that is already stored survives edits by
  // someone who cannot see it, because `change` merges single fields into the existing vehicle.
  const { canViewBudget } = useProjectAccess(projectId)
  const title = t('project.requirements.vehicles.title', 'Vehicles')
  // No `newEntry` is given, so a new vehicle starts with nothing but an id; that is why the text
  // fields fall back to an empty string. The usual payload is worked out from the type on each
  // render and handed over apart from `payloadKg`, so changing the type does not touch a stored
  // payload. In the transmission list the blank choice reads 'Any' in place of the default 'None'.
  return (
    <FormSection name="vehicles" title={title} summary={vehicles.map(({ type }) => type)}>
      <EntryList
        label={title}
        empty={t('project.requirements.vehicles.empty', 'No vehicles yet.')}
        addLabel={t('project.requirements.vehicles.add', 'Add vehicle')}
        entries={vehicles}
        onChange={onChange}
        deleteLabel={({ type }) =>
          t('project.requirements.vehicles.delete', 'Delete vehicle {name}', { name: type ?? '' })
        }
      >
        {(vehicle, change) => (
          <>
            <SuggestField
              label={t('project.requirements.vehicles.type', 'Type')}
              options={vehicleTypes}
              value={vehicle.type}
              onChange={(type) => change({ type })}
            />
            <TextField
              label={t('project.requirements.vehicles.plate', 'License plate')}
              value={vehicle.plate ?? ''}
              onChange={(plate) => change({ plate })}
            />
            <TextField
              label={t('project.requirements.vehicles.driver', 'Driver')}
              value={vehicle.driver ?? ''}
              onChange={(driver) => change({ driver })}
            />
            <TextField
              label={t('project.requirements.vehicles.purpose', 'Purpose')}
              value={vehicle.purpose ?? ''}
              onChange={(purpose) => change({ purpose })}
            />
            <ChoiceSelect
              label={t('project.requirements.vehicles.transmission', 'Transmission')}
              options={TRANSMISSIONS}
              none={t('project.requirements.any', 'Any')}
              value={vehicle.transmission}
              onChange={(transmission) => change({ transmission })}
            />
            <TextField
              label={t('project.requirements.vehicles.capacity', 'Capacity')}
              value={vehicle.capacity ?? ''}
              onChange={(capacity) => change({ capacity })}
            />
            <WeightField
              label={t('project.requirements.vehicles.payload', 'Payload')}
              usual={payloadOfClass(vehicle.type)}
              value={vehicle.payloadKg}
              onChange={(payloadKg) => change({ payloadKg })}
            />
            {canViewBudget && (
              <NumberField
                label={t('project.requirements.vehicles.dailyRate', 'Daily rate')}
                value={vehicle.dailyRate}
                onChange={(dailyRate) => change({ dailyRate })}
              />
            )}
            <NumberField
              label={t('project.requirements.vehicles.days', 'Days')}
              placeholder={t('project.requirements.vehicles.rentalDays', 'Rental days')}
              step={1}
              value={vehicle.days}
              onChange={(days) => change({ days })}
            />
            <ChoiceGroup
              className="is-wide"
              label={t('project.requirements.vehicles.shelves', 'Shelves')}
              options={SHELVES}
              value={vehicle.shelfs}
              onChange={(shelfs) => change({ shelfs })}
            />
          </>
        )}
      </EntryList>
    </FormSection>
  )
})

interface TravelSectionProps {
  /**
   * Undefined for a project without journeys; `EntryList` then takes an empty list and shows its
   * empty text.
   */
  legs: readonly TransportLeg[] | undefined
  /**
   * Gets the whole list. The first journey added to an undefined list arrives as an array with one
   * entry.
   */
  onChange: (legs: TransportLeg[]) => void
}

/** How the gear gets to the set and back. */
export const TravelSection = memo(function TravelSection({ legs, onChange }: TravelSectionProps) {
  const { t } = useTranslation()
  const title = t('project.requirements.travel.title', 'Transport')
  // The route doubles as the name of a journey, in the summary as well as on its delete button. A
  // new journey has only an id, so its delete label is filled with an empty name until a route is
  // typed.
  return (
    <FormSection name="travel" title={title} summary={legs?.map(({ route }) => route)}>
      <EntryList
        label={title}
        empty={t('project.requirements.travel.empty', 'No journeys yet.')}
        addLabel={t('project.requirements.travel.add', 'Add journey')}
        entries={legs}
        onChange={onChange}
        deleteLabel={({ route }) =>
          t('project.requirements.travel.delete', 'Delete journey {name}', { name: route ?? '' })
        }
      >
        {(leg, change) => (
          <>
            <ChoiceSelect
              label={t('project.requirements.travel.mode', 'By')}
              options={TRAVEL_MODES}
              value={leg.mode}
              onChange={(mode) => change({ mode })}
            />
            <TextField
              label={t('project.requirements.travel.route', 'Route')}
              value={leg.route ?? ''}
              onChange={(route) => change({ route })}
            />
            <DayField
              label={t('project.requirements.travel.date', 'Date')}
              value={leg.date ?? ''}
              onChange={(date) => change({ date })}
            />
            <TextField
              label={t('project.requirements.travel.details', 'Details')}
              value={leg.details ?? ''}
              onChange={(details) => change({ details })}
            />
          </>
        )}
      </EntryList>
    </FormSection>
  )
})
