import { useRecord } from '@/core/records'
import { noteLateDays } from '@/core/rental-houses'
import type { ProviderPickupAppointment } from '@/data/records/project-sections/providerPickupAppointments'
import type { HandoverPerson } from '@/data/records/rentalTransactions'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { type Pickup, toLocalTime } from '@/data/rental'
import { lateKeyOf } from '@/data/rental-houses'
import { useTranslation } from '@/i18n'
import { Button, FormDialog, TextArea, TextField } from '@/shared/components'
import { MomentField } from '@/shared/components/DayField'
import { NumberField } from '@/shared/components/NumberField'
import { PersonFields } from '@/shared/components/PersonFields'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { OrderHistory } from './HouseOrder'
import { useProviderPickupAppointments } from './useProviderPickupAppointments'

interface PickupDialogProps {
  project: Project
  pickup: Pickup
  onClose: () => void
}

interface Values {
  id: string
  pickupAt: string
  returnAt: string
  locationOverride: string
  notes: string
  pickupPerson: HandoverPerson | null
  returnPerson: HandoverPerson | null
  lateDays: number | null
}

const valuesOf = (
  id: string,
  appointment: ProviderPickupAppointment = {},
  lateDays: number | undefined,
): Values => ({
  id,
  pickupAt: toLocalTime(appointment.pickupAt),
  returnAt: toLocalTime(appointment.returnAt),
  locationOverride: appointment.locationOverride ?? '',
  notes: appointment.notes ?? '',
  pickupPerson: appointment.pickupPerson ?? null,
  returnPerson: appointment.returnPerson ?? null,
  lateDays: lateDays ?? null,
})

/** When and where the gear of one provider is picked up and brought back, and by whom. */
export function PickupDialog({ project, pickup, onClose }: PickupDialogProps) {
  const { t } = useTranslation()
  const { id: projectId } = project
  const { id, name, appointment } = pickup
  const { upsertAppointment, clearAppointment } = useProviderPickupAppointments(projectId)
  /** A house can be rated only by whoever has written it down. */
  const house = useRecord(userRentalHouses, id)
  const form = useDraft<Values>(valuesOf(id, appointment, house?.late_days?.[lateKeyOf(projectId)]), {
    name: `pickup-appointment:${projectId}`,
    check: ({ pickupAt, returnAt }) => ({
      returnAt:
        pickupAt && returnAt && returnAt < pickupAt && t('pickups.order', 'The return is before the pickup.'),
    }),
    save: ({ id: _, lateDays, ...changes }) => {
      if (lateDays !== undefined) noteLateDays(id, projectId, lateDays)
      if (Object.keys(changes).length) upsertAppointment(id, { ...changes, name })
    },
  })
  const remove = () => {
    clearAppointment(id)
    onClose()
  }
  return (
    <FormDialog title={name} form={form} onClose={onClose}>
      <div className="pickup-fields">
        <OrderHistory {...{ project, pickup }} />
        <MomentField label={t('pickups.pickup', 'Pickup')} {...form.field('pickupAt')} />
        <MomentField label={t('pickups.return', 'Return')} {...form.field('returnAt')} />
        <PersonFields
          label={t('pickups.pickupPerson', 'Picked up by')}
          projectId={projectId}
          person={form.values.pickupPerson}
          onChange={(pickupPerson) => form.set({ pickupPerson })}
        />
        <PersonFields
          label={t('pickups.returnPerson', 'Brought back by')}
          projectId={projectId}
          person={form.values.returnPerson}
          onChange={(returnPerson) => form.set({ returnPerson })}
        />
        <TextField
          className="whole"
          label={t('pickups.place', 'Place')}
          hint={t('pickups.placeHint', 'Where it is not the address of the provider')}
          {...form.field('locationOverride')}
        />
        {house && form.values.pickupAt && form.values.pickupAt <= toLocalTime(nowIso()) && (
          <NumberField
            label={t('pickups.late', 'Came late by')}
            unit={t('pickups.days', 'days')}
            value={form.values.lateDays}
            onChange={(lateDays) => form.set({ lateDays })}
            step={1}
          />
        )}
        <TextArea className="whole" label={t('pickups.notes', 'Notes')} rows={3} {...form.field('notes')} />
        {appointment && (
          <Button data-edits variant="quiet" className="whole" onClick={remove}>
            {t('pickups.remove', 'Remove appointment')}
          </Button>
        )}
      </div>
    </FormDialog>
  )
}
