import { useWaitingMail } from '@/core/mail'
import type { ProviderPickupAppointment } from '@/data/records/project-sections/providerPickupAppointments'
import { useTranslation } from '@/i18n'
import { ageText } from '@/shared/components/ageText'
import { pickupMailId } from './pickupMailId'

interface AppointmentMailStateProps {
  projectId: string
  providerId: string
  appointment: ProviderPickupAppointment | undefined
}

/** Whether the provider knows of the appointment. What waits is not sent yet. */
export function AppointmentMailState({ projectId, providerId, appointment }: AppointmentMailStateProps) {
  const { t } = useTranslation()
  const waiting = useWaitingMail(pickupMailId(projectId, providerId))
  if (waiting?.isStuck) {
    return (
      <small className="text-warning">{t('pickups.send.stuck', 'Not sent. Use your mail program.')}</small>
    )
  }
  if (waiting) return <small className="muted">{t('pickups.send.waiting', 'Waiting to be sent')}</small>
  if (!appointment?.sentAt) return null
  return (
    <small className="muted">
      {t('pickups.send.sent', 'Sent {time}', { time: ageText(t, appointment.sentAt) })}
    </small>
  )
}
