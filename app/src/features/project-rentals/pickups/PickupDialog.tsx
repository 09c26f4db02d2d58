import type { ProviderPickupAppointment } from '@/data/records/project-sections/providerPickupAppointments'
import { useTranslation } from '@/i18n'
import { Button, FormDialog, TextArea, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { toLocalTime } from './appointmentTimes'
import type { Pickup } from './listPickups'
import { useProviderPickupAppointments } from './useProviderPickupAppointments'

interface PickupDialogProps {
  projectId: string
  pickup: Pickup
  onClose: () => void
}

interface Values {
  id: string
  pickupAt: string
  returnAt: string
  locationOverride: string
  notes: string
  pickupPerson: string
  returnPerson: string
}

const valuesOf = (id: string, appointment: ProviderPickupAppointment = {}): Values => ({
  id,
  pickupAt: toLocalTime(appointment.pickupAt),
  returnAt: toLocalTime(appointment.returnAt),
  locationOverride: appointment.locationOverride ?? '',
  notes: appointment.notes ?? '',
  pickupPerson: appointment.pickupPerson?.name ?? '',
  returnPerson: appointment.returnPerson?.name ?? '',
})

/** When and where the gear of one provider is picked up and brought back, and by whom. */
export function PickupDialog({ projectId, pickup, onClose }: PickupDialogProps) {
  const { t } = useTranslation()
  const { id, name, appointment } = pickup
  const { upsertAppointment, clearAppointment } = useProviderPickupAppointments(projectId)
  const form = useDraft<Values>(valuesOf(id, appointment), {
    name: `pickup:${projectId}`,
    check: ({ pickupAt, returnAt }) => ({
      returnAt:
        pickupAt && returnAt && returnAt < pickupAt && t('pickups.order', 'The return is before the pickup.'),
    }),
    save: ({ id: _, pickupPerson, returnPerson, ...changes }) => {
      const person = (who: 'pickupPerson' | 'returnPerson', typed: string | undefined) =>
        typed === undefined
          ? {}
          : { [who]: typed.trim() ? { ...appointment?.[who], name: typed.trim() } : null }
      upsertAppointment(id, {
        ...changes,
        ...person('pickupPerson', pickupPerson),
        ...person('returnPerson', returnPerson),
      })
    },
  })
  const remove = () => {
    clearAppointment(id)
    onClose()
  }
  return (
    <FormDialog title={name} form={form} onClose={onClose}>
      <div className="pickup-fields">
        <TextField type="datetime-local" label={t('pickups.pickup', 'Pickup')} {...form.field('pickupAt')} />
        <TextField type="datetime-local" label={t('pickups.return', 'Return')} {...form.field('returnAt')} />
        <TextField label={t('pickups.pickupPerson', 'Picked up by')} {...form.field('pickupPerson')} />
        <TextField label={t('pickups.returnPerson', 'Brought back by')} {...form.field('returnPerson')} />
        <TextField
          className="whole"
          label={t('pickups.place', 'Place')}
          hint={t('pickups.placeHint', 'Where it is not the address of the provider')}
          {...form.field('locationOverride')}
        />
        <TextArea className="whole" label={t('pickups.notes', 'Notes')} rows={3} {...form.field('notes')} />
        {appointment && (
          <Button variant="quiet" className="whole" onClick={remove}>
            {t('pickups.remove', 'Remove appointment')}
          </Button>
        )}
      </div>
    </FormDialog>
  )
}
