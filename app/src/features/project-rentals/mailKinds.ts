import type { MailKinds } from '@/core/mail'
import { getRecord } from '@/core/records'
import { whenSaved } from '@/core/state'
import { projects } from '@/data/records/projects'
import { markAppointmentSent } from './pickups/markAppointmentSent'
import { readPickupMailId } from './pickups/pickupMailId'

export const mailKinds: MailKinds = {
  rental: {
    isObsolete({ documentId }) {
      const about = readPickupMailId(documentId)
      return !!about && !getRecord(projects, about.projectId)?.providerPickupAppointments?.[about.providerId]
    },
    async noteSent({ documentId }) {
      const about = readPickupMailId(documentId)
      if (!about) return
      markAppointmentSent(about.projectId, about.providerId, 'server')
      await whenSaved()
    },
  },
}
