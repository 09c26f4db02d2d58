import { updateProject } from '@/core/projects'
import type { ProviderPickupAppointment } from '@/data/records/project-sections/providerPickupAppointments'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'

/** An appointment that was given up meanwhile stays away. Nobody can undo that it was sent. */
export const markAppointmentSent = (
  projectId: string,
  providerId: string,
  sentVia: NonNullable<ProviderPickupAppointment['sentVia']>,
) =>
  updateProject(
    projectId,
    (project): Project => {
      const { providerPickupAppointments: all } = project
      const appointment = all?.[providerId]
      if (!appointment) return project
      return {
        ...project,
        providerPickupAppointments: { ...all, [providerId]: { ...appointment, sentAt: nowIso(), sentVia } },
      }
    },
    { skipHistory: true },
  )
